using System.Globalization;
using System.Text.RegularExpressions;

namespace ContentBuilder.Sounds;

/// <summary>One line of a sound file: words, then key=value pairs, then bars between vertical lines.</summary>
internal sealed partial class SoundLine
{
    private const int MaxCount = 1000;

    // Each value has the line that defines it, for messages: it may be inherited.
    private readonly Dictionary<string, (string Text, SoundLine Line)> _values = [];
    private readonly HashSet<string> _read = [];
    private readonly string _fileAndLine;

    private SoundLine(string text, string fileAndLine)
    {
        (Source, _fileAndLine) = (text, fileAndLine);
        var sections = text.Split('|');
        Bars = [.. sections.Skip(1).Select(static bar => bar.Trim()).Where(static bar => bar.Length > 0)];
        foreach (var word in Split(sections[0]))
        {
            var equals = word.IndexOf('=');
            if (equals < 0)
            {
                Words.Add(word);
                continue;
            }
            if (!_values.TryAdd(word[..equals], (word[(equals + 1)..], this)))
                throw Error($"{word[..equals]} is defined twice");
        }
        if (Words.Count == 0)
            throw Error("the line must start with a name");
    }

    /// <summary>The text of the line, without comments.</summary>
    public string Source { get; }

    public List<string> Words { get; } = [];

    public string[] Bars { get; }

    /// <summary>The keys that this line defines itself, and that haven't been read yet.</summary>
    public IEnumerable<string> Unread => _values.Where(value => value.Value.Line == this).Select(static value => value.Key).Except(_read);

    /// <summary>The values that have been read so far, including inherited ones.</summary>
    public string UsedValues => string.Join(' ', _values.Where(value => _read.Contains(value.Key)).Select(static value => $"{value.Key}={value.Value.Text}"));

    public static string[] Split(string text) => text.Split([' ', '\t'], StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// Reads blocks of a line without indentation and the indented lines below it. A line that starts with a vertical line continues the previous
    /// one.
    /// </summary>
    /// <param name="text">The content of the file.</param>
    /// <param name="file">The name of the file, for messages.</param>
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
                throw line.Error("an indented line must follow one without indentation");
        }
        return blocks;
    }

    public bool Has(string key) => _values.ContainsKey(key);

    public string GetText(string key, string otherwise)
    {
        _read.Add(key);
        return _values.TryGetValue(key, out var value) ? value.Text : otherwise;
    }

    public double GetNumber(string key, double otherwise) => Has(key) ? GetDefiningLine(key).ReadNumber(GetText(key, "")) : otherwise;

    public int GetCount(string key, int otherwise) => GetNumber(key, otherwise) is >= 1 and <= MaxCount and var count
        ? (int)count
        : throw GetDefiningLine(key).Error($"{key} must be from 1 to {MaxCount}");

    public Curve? GetCurve(string key) => Has(key) ? new Curve(GetText(key, ""), GetDefiningLine(key)) : null;

    /// <summary>Returns two numbers, as in vib=5/.3</summary>
    public (double First, double Second) GetPair(string key) => GetText(key, "0/0").Split('/') is [var first, var second]
        ? (GetDefiningLine(key).ReadNumber(first), GetDefiningLine(key).ReadNumber(second))
        : throw GetDefiningLine(key).Error($"{key} needs two numbers, separated by a slash");

    /// <summary>Returns names with their numbers, as in buses=Music:.3,Effects:.5</summary>
    public Dictionary<string, float> GetNumbers(string key)
    {
        var numbers = new Dictionary<string, float>();
        foreach (var entry in GetText(key, "").Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            if (entry.Split(':') is not [var name, var number] || !numbers.TryAdd(name, (float)GetDefiningLine(key).ReadNumber(number)))
                throw GetDefiningLine(key).Error($"'{entry}' of {key} is not a name with a number");
        }
        return numbers;
    }

    /// <summary>Returns a number, or the frequency of a note.</summary>
    public double ReadNumber(string text) =>
        Pitch.ReadKey(text) is { } key ? Pitch.GetHertz(key)
        : double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && double.IsFinite(number) ? number
        : throw Error($"'{text}' is neither a number nor a note");

    /// <summary>Adds the values of another line that this one doesn't define.</summary>
    public void Inherit(SoundLine? defaults)
    {
        foreach (var (key, value) in defaults?._values ?? [])
            _values.TryAdd(key, value);
    }

    /// <summary>Reports unknown keys, because misspelled ones must not be ignored.</summary>
    public void Finish()
    {
        if (Unread.Any())
            throw Error($"unknown: {string.Join(", ", Unread)}");
    }

    /// <summary>Calls a function, and reports invalid times and pitches with the place of this line.</summary>
    public T ReportErrors<T>(Func<T> function)
    {
        try
        {
            return function();
        }
        catch (Exception exception) when (exception is ArithmeticException or ArgumentException or OutOfMemoryException)
        {
            throw Error("it has an invalid time or pitch");
        }
    }

    public ContentException Error(string message) => new($"{_fileAndLine}: {message}");

    private SoundLine GetDefiningLine(string key) => _values.TryGetValue(key, out var value) ? value.Line : this;

    // A comment follows a space, unlike the sharp of a note.
    [GeneratedRegex(@"(^|\s)#(\s.*)?$")]
    private static partial Regex Comment();
}

internal sealed record SoundBlock(SoundLine Head, List<SoundLine> Lines)
{
    public string Name => Head.Words[0];
}
