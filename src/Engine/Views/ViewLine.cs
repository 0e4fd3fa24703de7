namespace Engine.Views;

/// <summary>A line of a view file with those that are indented below it.</summary>
internal sealed record ViewLine(string File, int Number, int Indent, string Kind, string Name, List<ViewAttribute> Attributes)
{
    public List<ViewLine> Children { get; } = [];

    public ViewException Error(string message, Exception? inner = null) => new(File, Number, message, inner);
}

/// <summary>What a line says about its node: "Color=red", "Text &lt;- Title", "Click -> CloseHandler", "Text &lt;-> UserName".</summary>
/// <param name="Line">Where it stands.</param>
/// <param name="Key">What it is about.</param>
/// <param name="Link">How the key meets the value.</param>
/// <param name="Value">As it is written.</param>
internal readonly record struct ViewAttribute(ViewLine Line, string Key, ViewLink Link, string Value);

internal enum ViewLink
{
    /// <summary>It is the value.</summary>
    Is,

    /// <summary>It follows a property of the view-model.</summary>
    Reads,

    /// <summary>It calls a method.</summary>
    Calls,

    /// <summary>Each follows the other.</summary>
    Shares,
}
