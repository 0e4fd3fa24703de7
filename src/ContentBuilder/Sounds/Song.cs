using System.Text.RegularExpressions;

namespace ContentBuilder.Sounds;

/// <summary>A note as it is played.</summary>
/// <param name="IsTense">Whether it belongs to the layer that is added at the end of a match.</param>
/// <param name="Key">The MIDI key.</param>
/// <param name="Before">The key of the previous note of the track, or 0 after a rest or several notes at once.</param>
/// <param name="Start">In seconds.</param>
/// <param name="Length">In seconds.</param>
/// <param name="Force">From 0 to about 1.3.</param>
/// <param name="Volume">The volume of its track.</param>
/// <param name="Pan">From -1, left, to 1, right.</param>
internal sealed record Note(
    string Instrument, bool IsTense, int Key, int Before, double Start, double Length, double Force, double Volume, double Pan);

/// <summary>Reads music from text. It consists of parts, each with its chords and tracks.</summary>
internal sealed partial class Song
{
    private static readonly Dictionary<string, int[]> Kinds = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["7"] = [0, 4, 7, 10],
        ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["6"] = [0, 4, 7, 9],
        ["add9"] = [0, 2, 4, 7],
        ["sus4"] = [0, 5, 7],
        ["sus2"] = [0, 2, 7],
        ["7sus4"] = [0, 5, 7, 10],
        ["dim"] = [0, 3, 6],
    };

    private readonly List<Note> _notes = [];
    private readonly Dictionary<char, List<SoundLine>> _parts = [];
    private readonly Dice _dice;
    private readonly double _beat;
    private readonly double _swing;
    private readonly double _beats;

    /// <param name="head">The line with its name, tempo and form.</param>
    /// <param name="parts">Blocks such as "part A".</param>
    public Song(SoundLine head, IEnumerable<SoundBlock> parts)
    {
        _beat = 60 / head.GetNumber("bpm", 100);
        _swing = head.GetNumber("swing", .5);
        _beats = head.GetNumber("beats", 4);
        _dice = new Dice(head.Words[0]);
        foreach (var part in parts)
            AddPart(part);
        double bar = 0;
        foreach (var name in head.GetText("form", "A"))
        {
            if (!_parts.TryGetValue(name, out var lines))
                throw head.Error($"there is no part {name}");
            var chords = lines.FindAll(static line => line.Words[0] == "chords") is [{ Bars.Length: > 0 } line]
                ? line.Bars.Select(text => ReadChords(text, head)).ToArray()
                : throw head.Error($"part {name} needs one line of chords");
            foreach (var played in lines.Where(static line => line.Words[0] != "chords"))
                Play(played, chords, bar);
            bar += chords.Length * _beats;
        }
        Seconds = bar * _beat;
    }

    public IReadOnlyList<Note> Notes => _notes;

    public double Seconds { get; }

    private void AddPart(SoundBlock part)
    {
        if (part.Head.Words is not [_, [var name]])
            throw part.Head.Error("the name of a part must be a single letter");
        // A part can be based on an earlier one. It then takes over the tracks whose role (the last word) it doesn't have itself.
        List<SoundLine> other = [];
        if (part.Head.Has("like") && !_parts.TryGetValue(part.Head.GetText("like", "").FirstOrDefault(), out other!))
            throw part.Head.Error("like must name an earlier part");
        part.Head.Finish();
        _parts[name] = [.. part.Lines, .. other.Where(line => part.Lines.All(ownLine => ownLine.Words[^1] != line.Words[^1]))];
    }

    /// <summary>Adds the notes of a track. The words of a bar share its time equally.</summary>
    private void Play(SoundLine line, Chord[][] chords, double first)
    {
        var volume = line.GetNumber("vol", 1);
        var pan = line.GetNumber("pan", 0);
        var roll = line.GetNumber("roll", .008);
        var from = Pitch.ReadKey(line.GetText("from", "C4")) ?? throw line.Error("from must be a note");
        line.Finish();
        if (line.Bars.Length == 0 || chords.Length % line.Bars.Length != 0)
            throw line.Error($"{line.Bars.Length} bars don't fit {chords.Length} chords");
        var isTense = line.Words[0][0] == '+';
        var instrument = line.Words[0].TrimStart('+');
        // The notes that are sounding at the moment.
        List<int> open = [];
        for (var i = 0; i < chords.Length; i++)
        {
            var words = SoundLine.Split(line.Bars[i % line.Bars.Length]);
            for (var j = 0; j < words.Length; j++)
            {
                var (at, end) = (first + i * _beats + j * _beats / words.Length, first + i * _beats + (j + 1) * _beats / words.Length);
                if (words[j] == "-")
                {
                    foreach (var k in open)
                        _notes[k] = _notes[k] with { Length = GetTime(end) - _notes[k].Start };
                    continue;
                }
                var before = open.Count == 1 ? _notes[open[0]].Key : 0;
                open = [];
                if (words[j] == ".")
                    continue;
                var force = at % _beats < .01 ? 1 : at % 1 < .01 ? .92 : .82;
                force *= words[j][^1] switch { '!' => 1.3, '?' => .6, _ => 1 } * (1 + .05 * _dice.Next());
                foreach (var word in words[j].TrimEnd('!', '?').Split('+'))
                {
                    var key = ReadKey(word, chords[i][j * chords[i].Length / words.Length], from, line);
                    // Humans never play exactly in time.
                    var start = Math.Max(0, GetTime(at) + open.Count * roll + (at > 0 ? .004 * _dice.Next() : 0));
                    open.Add(_notes.Count);
                    _notes.Add(new Note(instrument, isTense, key, before, start, GetTime(end) - start, force, volume, pan));
                }
            }
        }
    }

    /// <summary>Converts beats into seconds. With swing, the second half of each beat starts later.</summary>
    private double GetTime(double at)
    {
        var whole = Math.Floor(at + 1e-9);
        var rest = Math.Max(0, at - whole);
        return _beat * (whole + (rest < .5 ? rest * 2 * _swing : _swing + (rest - .5) * 2 * (1 - _swing)));
    }

    private static Chord[] ReadChords(string bar, SoundLine head) =>
    [
        .. SoundLine.Split(bar).Select(text =>
        {
            var match = ChordName().Match(text);
            if (!match.Success || !Kinds.TryGetValue(match.Groups[2].Value, out var kind))
                throw head.Error($"'{text}' is not a chord");
            var root = Pitch.ReadClass(match.Groups[1].Value)!.Value;
            return new Chord(root, Pitch.ReadClass(match.Groups[4].Value) ?? root, kind);
        }),
    ];

    /// <summary>
    /// Returns the key for a word: the name of a note, R or V (bass or fifth of the chord), 1 2 3 (its notes, upwards from the track's lowest one),
    /// or x (a drum).
    /// </summary>
    private static int ReadKey(string word, Chord chord, int from, SoundLine line)
    {
        int GetAbove(int note) => from + ((note - from) % 12 + 12) % 12;

        if (Pitch.ReadKey(word) is { } key)
            return key;
        if (word == "x")
            return 60;
        if (word == "R")
            return GetAbove(chord.Bass);
        if (word == "V")
            return GetAbove(chord.Root + chord.Kind.First(static step => step >= 6));
        if (!int.TryParse(word, out var count) || count < 1)
            throw line.Error($"'{word}' is not a note");
        var notes = chord.Kind.Select(step => GetAbove(chord.Root + step)).Order().ToList();
        return notes[(count - 1) % notes.Count] + 12 * ((count - 1) / notes.Count);
    }

    [GeneratedRegex("^([A-G][#b]?)([^/]*)(/([A-G][#b]?))?$")]
    private static partial Regex ChordName();

    private sealed record Chord(int Root, int Bass, int[] Kind);
}
