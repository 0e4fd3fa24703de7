using System.Globalization;
using System.Text.RegularExpressions;

namespace ContentBuilder.Sounds;

/// <summary>One line of a sound text: words, then key=value pairs, then bars between strokes.</summary>
internal sealed partial class SoundLine
{
    private const int MostOfAnything = 1000;

    // What was taken over is told where it stands.
    private readonly Dictionary<string, (string Text, SoundLine Line)> _values = [];
    private readonly HashSet<string> _unread = [];
    private readonly string _place;

    private SoundLine(string text, string place)
    {
        (Source, _place) = (text, place);
        var parts = text.Split('|');
        Bars = [.. parts.Skip(1).Select(static bar => bar.Trim()).Where(static bar => bar.Length > 0)];
        foreach (var word in Split(parts[0]))
        {
            var equals = word.IndexOf('=');
            if (equals < 0)
            {
                Words.Add(word);
                continue;
            }
            if (!_values.TryAdd(word[..equals], (word[(equals + 1)..], this)))
                throw Error($"{word[..equals]} stands here twice");
            _unread.Add(word[..equals]);
        }
        if (Words.Count == 0)
            throw Error("a name is missing at its beginning");
    }

    /// <summary>As it is written, but for comments.</summary>
    public string Source { get; }

    public List<string> Words { get; } = [];

    public string[] Bars { get; }

    /// <summary>The pairs that nobody has asked for yet.</summary>
    public IEnumerable<string> Unread => _unread;

    public static string[] Split(string text) => text.Split([' ', '\t'], StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Reads blocks: a line at the margin, and the indented ones that belong to it. A line of bars continues the one before.</summary>
    /// <param name="text">The whole file.</param>
    /// <param name="file">Named in what is said about faults.</param>
    public static List<SoundBlock> ReadBlocks(string text, string file)
    {
        var lines = new List<(string Text, int Number)>();
        foreach (var (index, raw) in text.Split('\n').Index())
        {
            var line = Comment().Replace(raw.TrimEnd('\r'), "").TrimEnd();
            if (line.TrimStart().StartsWith('|') && lines.Count > 0)
                lines[^1] = ($"{lines[^1].Text} {line.Trim()}", lines[^1].Number);
            else if (line.Length > 0)
                lines.Add((line, index + 1));
        }
        var blocks = new List<SoundBlock>();
        foreach (var (content, number) in lines)
        {
            var line = new SoundLine(content, $"{file}, line {number}");
            if (!char.IsWhiteSpace(content[0]))
                blocks.Add(new SoundBlock(line, []));
            else if (blocks.Count > 0)
                blocks[^1].Lines.Add(line);
            else
                throw line.Error("this belongs to nothing: a name stands at the margin");
        }
        return blocks;
    }

    public bool Has(string key) => _values.ContainsKey(key);

    public string GetText(string key, string otherwise)
    {
        _unread.Remove(key);
        return _values.TryGetValue(key, out var value) ? value.Text : otherwise;
    }

    public double GetNumber(string key, double otherwise) => Has(key) ? LineOf(key).ReadNumber(GetText(key, "")) : otherwise;

    public int GetCount(string key, int otherwise) => GetNumber(key, otherwise) is >= 1 and <= MostOfAnything and var count
        ? (int)count
        : throw LineOf(key).Error($"{key} must be from 1 to {MostOfAnything}");

    public Curve? GetCurve(string key) => Has(key) ? new Curve(GetText(key, ""), LineOf(key)) : null;

    /// <summary>Two numbers, as in vib=5/.3</summary>
    public (double First, double Second) GetPair(string key) => GetText(key, "0/0").Split('/') is [var first, var second]
        ? (LineOf(key).ReadNumber(first), LineOf(key).ReadNumber(second))
        : throw LineOf(key).Error($"{key} needs two numbers with a stroke between them");

    /// <summary>Names with their numbers, as in buses=Music:.3,Effects:.5</summary>
    public Dictionary<string, float> GetNumbers(string key)
    {
        var numbers = new Dictionary<string, float>();
        foreach (var entry in GetText(key, "").Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            if (entry.Split(':') is not [var name, var number] || !numbers.TryAdd(name, (float)LineOf(key).ReadNumber(number)))
                throw LineOf(key).Error($"'{entry}' of {key} is no name with a number");
        }
        return numbers;
    }

    /// <summary>A number, or the hertz of a note.</summary>
    public double ReadNumber(string text) =>
        Pitch.ReadKey(text) is { } key ? Pitch.GetHertz(key)
        : double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && double.IsFinite(number) ? number
        : throw Error($"'{text}' is neither a number nor a note");

    /// <summary>Takes over what the line itself doesn't say.</summary>
    public void Inherit(SoundLine? defaults)
    {
        foreach (var (key, value) in defaults?._values ?? [])
            _values.TryAdd(key, value);
    }

    /// <summary>A misspelt key is a fault, and no silent default.</summary>
    public void Finish()
    {
        if (_unread.Count > 0)
            throw Error($"nobody knows {string.Join(", ", _unread)}");
    }

    /// <summary>What no machine can play is told with its place.</summary>
    public T Play<T>(Func<T> play)
    {
        try
        {
            return play();
        }
        catch (Exception exception) when (exception is ArithmeticException or ArgumentException or OutOfMemoryException)
        {
            throw Error("a time or a pitch in it can't be played");
        }
    }

    public ContentException Error(string message) => new($"{_place}: {message}");

    private SoundLine LineOf(string key) => _values.TryGetValue(key, out var value) ? value.Line : this;

    // A sharp follows a letter, and a comment doesn't.
    [GeneratedRegex(@"(^|\s)#(\s.*)?$")]
    private static partial Regex Comment();
}

internal sealed record SoundBlock(SoundLine Head, List<SoundLine> Lines)
{
    public string Name => Head.Words[0];
}
