namespace Core.Rx;

/// <summary>The value of streams that carry no data.</summary>
public readonly record struct Unit
{
    public static Unit Default => default;

    public override string ToString() => "()";
}
