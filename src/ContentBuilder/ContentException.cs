namespace ContentBuilder;

/// <summary>Mistakes in the content that its author has to fix, one per line.</summary>
public sealed class ContentException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>Collects mistakes, so that authors see them together instead of one after another.</summary>
internal sealed class Faults
{
    // A single mistake can cause an error in every line of a file. Without a limit, the first errors would scroll out of sight.
    private const int MaxLines = 40;

    private readonly List<string> _lines = [];

    public bool HasAny => _lines.Count > 0;

    public void Add(string source, string fault) => _lines.Add($"{source}: {fault}");

    public void Require(bool isSound, string source, string fault)
    {
        if (!isSound)
            Add(source, fault);
    }

    public void ThrowIfAny()
    {
        string[] lines = [.. _lines.Distinct()];
        if (lines.Length > MaxLines)
            lines = [.. lines.Take(MaxLines), $"and {lines.Length - MaxLines} more"];
        if (lines.Length > 0)
            throw new ContentException(string.Join('\n', lines));
    }
}
