namespace Game.Common.Protocol;

/// <summary>A value that travels as one value of another type and is made from it by its constructor.</summary>
public interface IProtoCustomContract<out T>
{
    T Serialize();
}
