namespace ContentBuilder;

/// <summary>Something in the content that its author has to mend: a line for each fault.</summary>
public sealed class ContentException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>Gathers faults, so that an author sees all of them at once.</summary>
internal sealed class Faults
{
    private readonly List<string> _lines = [];

    public void Add(string place, string fault) => _lines.Add($"{place}: {fault}");

    public void Require(bool isSound, string place, string fault)
    {
        if (!isSound)
            Add(place, fault);
    }

    public void ThrowIfAny()
    {
        if (_lines.Count > 0)
            throw new ContentException(string.Join('\n', _lines.Distinct()));
    }
}
