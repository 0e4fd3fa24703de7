/*
 * Parses clips and their tracks line by line into source records, and collects mistakes instead of
 * stopping at the first one. The reading helpers throw FormatException, which the parse loop turns
 * into a fault with file and line before it goes on. A clip line sets the current clip, and the
 * track lines after it are added to that clip, so order matters. Several helpers keep no state and
 * also serve the reader of effects, which shares the syntax of words, attributes and keys.
 */
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Formats.Skeletons;

namespace ContentBuilder.Figures;

/// <summary>
/// Reads animation clips from a text file:
/// <code>
/// clip idle length=1.6 loop=true mix=0.12
///   head turn="0:0 0.8:4 1.6:0" move="0:0,0 0.8:0,3 1.6:0,0"
///   eyes|eyes_shut show="0:eyes 1.4:eyes_shut 1.5:eyes"
///   wheel turn="0:0 1.6:-360" ease=linear
/// clip rest same=idle
/// </code>
/// </summary>
internal sealed partial class ClipFile
{
    private static readonly string[] ClipAttributes = ["length", "loop", "mix", "aim", "steps", "same"];

    /// <summary>
    /// Belongs to the caller, who must check it after parsing, because mistakes in the text don't
    /// make the parser throw.
    /// </summary>
    private readonly Faults _faults;
    private readonly Dictionary<string, ClipSource> _clips = [];

    private ClipFile(string name, Faults faults) => (Name, _faults) = (name, faults);

    /// <summary>The name of the file, for messages.</summary>
    public string Name { get; }

    /// <summary>
    /// After faults this may contain placeholders of infinite length, so it is only meaningful if
    /// none were added.
    /// </summary>
    public IReadOnlyCollection<ClipSource> Clips => _clips.Values;

    public static ClipFile Parse(string name, string text, Faults faults)
    {
        var file = new ClipFile(name, faults);
        var number = 0;
        ClipSource? clip = null;
        foreach (var line in text.Split('\n'))
        {
            number++;
            // A comment starts at the first "//", even inside quotes. Trimming the end also
            // removes the "\r" of Windows line breaks.
            var content = line.Split("//")[0].TrimEnd();
            if (content.Length == 0)
                continue;
            var fileAndLine = $"{name}, line {number}";
            try
            {
                var words = SplitWords(content);
                if (words[0] == "clip")
                {
                    // Even if this line has a mistake, the following tracks belong to it, and are checked, too.
                    clip = new ClipSource(words.ElementAtOrDefault(1) ?? "") { Length = float.PositiveInfinity };
                    // If this throws, the assignment doesn't happen and the placeholder stays
                    // current. Its infinite length lets the tracks below pass the check against
                    // the clip's end, so one mistake isn't reported again for each of them.
                    clip = file.AddClip(words, fileAndLine);
                }
                else if (clip is null)
                    faults.Add(fileAndLine, "a clip must come first");
                else if (clip.IsCopy)
                    faults.Add(fileAndLine, "a clip with \"same\" can't have tracks of its own");
                else
                    clip.Tracks.AddRange(ReadTracks(words, fileAndLine, clip));
            }
            catch (FormatException exception)
            {
                // After a faulty track line the clip is usually registered already, and adding it
                // again does nothing. After a faulty clip line this registers the placeholder, so
                // a later "same" finds it.
                faults.Add(fileAndLine, exception.Message);
                // Clips that refer to this one must not cause further errors.
                if (clip is not null)
                    file._clips.TryAdd(clip.Name, clip);
            }
        }
        return file;
    }

    /// <summary>Splits a line at spaces outside of quotes.</summary>
    internal static string[] SplitWords(string line) => Word().Matches(line) is { Count: > 0 } words
        ? [.. words.Select(static match => match.Value)]
        : throw new FormatException($"\"{line.Trim()}\" has no words outside of quotes");

    /// <summary>
    /// Splits at the first "=", so turn="0:0 0.8:4" gives the name turn and the value without
    /// quotes. Callers own the dictionary and can remove what they have handled, which leaves only
    /// the names still to be checked.
    /// </summary>
    internal static Dictionary<string, string> ReadAttributes(IEnumerable<string> words)
    {
        var attributes = new Dictionary<string, string>();
        foreach (var word in words)
        {
            var equals = word.IndexOf('=');
            if (equals < 0 || !attributes.TryAdd(word[..equals], word[(equals + 1)..].Trim('"')))
                throw new FormatException($"\"{word}\" must be written as name=value, and only once");
        }
        return attributes;
    }

    /// <summary>
    /// Runs lazily while the caller adds the tracks, so its exceptions appear there, and tracks
    /// yielded before a mistake stay in the clip.
    /// </summary>
    private static IEnumerable<TrackSource> ReadTracks(string[] words, string fileAndLine, ClipSource clip)
    {
        var attributes = ReadAttributes(words[1..]);
        var ease = attributes.Remove("ease", out var name) ? ReadName<Ease>(name) : Ease.Smooth;
        // In "red:eyes|eyes_shut" the skin red applies to both bones. Without a colon the index is
        // -1, so the bones start at 0 and the skin is null.
        var colon = words[0].IndexOf(':');
        var skin = colon < 0 ? null : words[0][..colon];
        var bones = words[0][(colon + 1)..].Split('|');
        // One "show" becomes a fade track for each bone. With "0:eyes 1.4:eyes_shut 1.5:eyes",
        // eyes gets 1, 0, 1 and eyes_shut gets 0, 1, 0. The keys switch in steps, whatever "ease"
        // says.
        if (attributes.Remove("show", out var shown))
        {
            foreach (var bone in bones)
                yield return new TrackSource(bone, skin, TrackChannel.Fade, Ease.Step, ReadShown(shown, bone, bones), fileAndLine) { Choice = bones };
        }
        foreach (var (channel, text) in attributes)
        {
            var keys = ReadKeys(text);
            // Keys are in order, so checking the last one is enough. In a clip of 1.6 s a key at
            // 1.6 passes and one at 1.7 doesn't.
            if (keys[^1].Time > clip.Length + 0.0001f)
                throw new FormatException($"the clip ends at {clip.Length}");
            // The bones share one key array, so changing it in place would affect all of them.
            foreach (var bone in bones)
                yield return new TrackSource(bone, skin, ReadName<TrackChannel>(channel), ease, keys, fileAndLine);
        }
    }

    /// <summary>
    /// Case is ignored. Enum.TryParse also accepts numbers, so text that starts with a digit is
    /// refused. Empty text already fails to parse, before its first character is read.
    /// </summary>
    internal static T ReadName<T>(string name)
        where T : struct, Enum =>
        Enum.TryParse<T>(name, ignoreCase: true, out var value) && !char.IsDigit(name[0])
            ? value
            : throw new FormatException($"\"{name}\" is not one of {string.Join(", ", Enum.GetNames<T>()).ToLowerInvariant()}");

    private static Key[] ReadShown(string text, string bone, string[] bones) => ReadKeys(text, value => bones.Contains(value)
        ? new Vector2(value == bone ? 1f : 0f)
        : throw new FormatException($"\"{value}\" isn't one of those before \"show\""));

    /// <summary>
    /// Returns at least one key, in order of time, so callers can read the last one without a
    /// check. Each key is split at its first colon, and the optional reader turns the rest into a
    /// value.
    /// </summary>
    internal static Key[] ReadKeys(string text, Func<string, Vector2>? read = null)
    {
        read ??= ReadValue;
        Key[] keys = [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(key => key.IndexOf(':') is > 0 and var colon
            ? new Key(ReadNumber(key[..colon]), read(key[(colon + 1)..]))
            : throw new FormatException($"\"{key}\" lacks its time"))];
        if (keys.Length == 0)
            throw new FormatException("a track needs keys");
        // Equal times are allowed, which lets a value jump at one moment.
        for (var i = 1; i < keys.Length; i++)
        {
            if (keys[i].Time < keys[i - 1].Time)
                throw new FormatException($"{keys[i].Time} must not come after {keys[i - 1].Time}");
        }
        return keys;
    }

    internal static bool ReadFlag(string text) =>
        text is "true" or "false" ? text == "true" : throw new FormatException($"\"{text}\" is neither true nor false");

    /// <summary>
    /// A single number fills both axes: "4" gives (4, 4), and "0,3" gives (0, 3).
    /// </summary>
    private static Vector2 ReadValue(string text)
    {
        var comma = text.IndexOf(',');
        return comma < 0 ? new Vector2(ReadNumber(text)) : new Vector2(ReadNumber(text[..comma]), ReadNumber(text[(comma + 1)..]));
    }

    /// <summary>
    /// Uses the decimal point on every machine. Infinity and NaN are refused, so later comparisons
    /// of times and lengths behave as expected.
    /// </summary>
    internal static float ReadNumber(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number
            : throw new FormatException($"\"{text}\" is not a number");

    private ClipSource AddClip(string[] words, string fileAndLine)
    {
        if (words.Length < 2)
            throw new FormatException("a clip needs a name");
        var attributes = ReadAttributes(words[2..]);
        foreach (var unknown in attributes.Keys.Except(ClipAttributes))
            throw new FormatException($"clips have no \"{unknown}\"");
        ClipSource? clip;
        if (attributes.TryGetValue("same", out var same))
        {
            clip = _clips.GetValueOrDefault(same) ?? throw new FormatException($"there is no clip \"{same}\" before this one");
            if (attributes.Count > 1)
                throw new FormatException("a clip with \"same\" can't have other attributes");
            // The copy is shallow: both names hold the same track list. Parse refuses tracks below
            // a copy, which would otherwise change the earlier clip, too.
            clip = clip with { Name = words[1], IsCopy = true };
        }
        else
        {
            clip = new ClipSource(words[1])
            {
                Length = ReadNumber(attributes.GetValueOrDefault("length") ?? throw new FormatException("a clip needs a length")),
                IsLoop = IsTrue("loop", false),
                IsAiming = IsTrue("aim", true),
                HasSteps = IsTrue("steps", false),
                Mix = ReadNumber(attributes.GetValueOrDefault("mix") ?? "0"),
            };
        }
        if (clip.Length <= 0f)
            throw new FormatException("a clip must be longer than 0 s");
        // Reported rather than thrown, so the clip is still returned and its tracks are checked.
        // The first definition keeps the name.
        if (!_clips.TryAdd(clip.Name, clip))
            _faults.Add(fileAndLine, $"the clip \"{clip.Name}\" is defined twice");
        return clip;

        bool IsTrue(string name, bool usual) => attributes.TryGetValue(name, out var value) ? ReadFlag(value) : usual;
    }

    /// <summary>
    /// Matches text without spaces or quotes and an optional quoted part right after it, so
    /// move="0:0,0 0.8:0,3" stays one word. If the closing quote is missing, the value falls apart
    /// into words, and those without "=" are refused as attributes.
    /// </summary>
    [GeneratedRegex("""[^\s"]+("[^"]*")?""")]
    private static partial Regex Word();
}

internal sealed record ClipSource(string Name)
{
    public float Length { get; init; }

    public bool IsLoop { get; init; }

    /// <summary>
    /// True for clips from a file unless they say aim=false, although a record created directly
    /// starts with false.
    /// </summary>
    public bool IsAiming { get; init; }

    public bool HasSteps { get; init; }

    public float Mix { get; init; }

    /// <summary>Whether this is another name for an earlier clip, with which it shares its tracks.</summary>
    public bool IsCopy { get; init; }

    /// <summary>
    /// Filled after the clip has been registered, as its track lines are read.
    /// </summary>
    public List<TrackSource> Tracks { get; init; } = [];
}

/// <param name="Bone">The name of the bones to move. If a skin is given, only those with this skin move.</param>
internal sealed record TrackSource(string Bone, string? Skin, TrackChannel Channel, Ease Ease, Key[] Keys, string FileAndLine)
{
    /// <summary>Bones of which one is visible at a time. The track is skipped if the drawing lacks any of them.</summary>
    public string[] Choice { get; init; } = [];
}

/// <summary>
/// The time counts in seconds from the start of the clip. Effects that don't loop add the start of
/// their picture to it.
/// </summary>
internal readonly record struct Key(float Time, Vector2 Value);

/// <summary>
/// Files refer to these by name, so renaming one changes the format. Tracks without "ease" use
/// Smooth, except those from "show".
/// </summary>
internal enum Ease
{
    /// <summary>Passes through keys smoothly, and stops where the direction changes.</summary>
    Smooth,

    /// <summary>Moves at a constant speed between two keys, as wheels do.</summary>
    Linear,

    /// <summary>Moves as in gravity: accelerates downwards, and slows down upwards. Rotation, scale and opacity always accelerate.</summary>
    Fall,

    /// <summary>Keeps its value until the next key.</summary>
    Step,
}
