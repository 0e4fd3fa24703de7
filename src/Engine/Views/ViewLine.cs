namespace Engine.Views;

/// <summary>A line of a view file, with the lines that are indented below it.</summary>
internal sealed record ViewLine(string File, int Number, int Indent, string Kind, string Name, List<ViewAttribute> Attributes)
{
    public List<ViewLine> Children { get; } = [];

    public ViewException Error(string message, Exception? inner = null) => new(File, Number, message, inner);
}

/// <summary>An attribute of a line: "Color=red", "Text &lt;- Title", "Click -> CloseHandler" or "Text &lt;-> UserName".</summary>
/// <param name="Key">The property, event or keyword on the left.</param>
/// <param name="Link">The kind of connection between key and value.</param>
/// <param name="Value">The right side as it is written.</param>
internal readonly record struct ViewAttribute(ViewLine Line, string Key, ViewLink Link, string Value);

internal enum ViewLink
{
    /// <summary>The key has this value.</summary>
    Is,

    /// <summary>The key follows a property of the view-model.</summary>
    Reads,

    /// <summary>The event calls a method.</summary>
    Calls,

    /// <summary>The key and a property of the view-model follow each other.</summary>
    Shares,
}
