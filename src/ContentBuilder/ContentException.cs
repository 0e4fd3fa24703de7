namespace ContentBuilder;

/// <summary>Something in the content that its author has to mend: a line for each fault.</summary>
public sealed class ContentException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>Gathers faults, so that an author sees all of them at once.</summary>
internal sealed class Faults
{
    // One forgotten word can break every line of a file, and the first of them would be out of sight.
    private const int MostLines = 40;

    private readonly List<string> _lines = [];

    public bool HasAny => _lines.Count > 0;

    public void Add(string place, string fault) => _lines.Add($"{place}: {fault}");

    public void Require(bool isSound, string place, string fault)
    {
        if (!isSound)
            Add(place, fault);
    }

    public void ThrowIfAny()
    {
        string[] lines = [.. _lines.Distinct()];
        if (lines.Length > MostLines)
            lines = [.. lines.Take(MostLines), $"and {lines.Length - MostLines} more"];
        if (lines.Length > 0)
            throw new ContentException(string.Join('\n', lines));
    }
}
