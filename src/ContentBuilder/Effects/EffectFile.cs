using System.Numerics;
using ContentBuilder.Figures;
using Formats.Skeletons;

namespace ContentBuilder.Effects;

/// <summary>
/// Reads effects from a text file. They consist of pictures from a sheet and their animation. Further indented lines animate a part of the picture
/// above.
/// <code>
/// template hit
///   impact_1 for=0.05
///   impact_2 at=0.05 for=0.1 scale="0:0.8 0.1:1.1"
/// effect crumbsimpact like=hit from=weapon_crumb_blaster
/// effect lullabypuddle from=perk_lullaby end=0.3
///   area scale="0:0 0.15:1.05 0.2:1"
///     danger_area turn="0:0 18:-360" ease=linear loop=true
/// </code>
/// </summary>
internal sealed class EffectFile
{
    private const string Template = "template";
    private const string Effect = "effect";
    private const float DefaultEnd = 0.15f;

    private readonly Dictionary<string, EffectSource> _templates = [];

    private EffectFile()
    {
    }

    public List<EffectSource> Effects { get; } = [];

    public static EffectFile Read(string path)
    {
        var file = new EffectFile();
        var faults = new Faults();
        var number = 0;
        EffectSource? current = null;
        foreach (var line in File.ReadLines(path))
        {
            number++;
            var text = line.Split("//")[0].TrimEnd().Replace("\t", "  ", StringComparison.Ordinal);
            if (text.Length == 0)
                continue;
            var fileAndLine = $"{Path.GetFileName(path)}, line {number}";
            try
            {
                var words = ClipFile.SplitWords(text);
                if (text[0] != ' ')
                {
                    // Even if this line has a mistake, the following lines belong to it.
                    current = new EffectSource(words.ElementAtOrDefault(1) ?? "", "", 0f, fileAndLine);
                    current = file.Begin(words, fileAndLine);
                }
                else if (current is null)
                    throw new FormatException("an effect must come first");
                else if (text.StartsWith("    ", StringComparison.Ordinal))
                    AddPart(current, words, fileAndLine);
                else
                    current.Pictures.Add(ReadPicture(words, fileAndLine));
            }
            catch (FormatException exception)
            {
                faults.Add(fileAndLine, exception.Message);
                // Effects that are based on this one must not cause further errors.
                if (text[0] != ' ' && current is not null)
                    file._templates.TryAdd(current.Name, current);
            }
        }
        faults.ThrowIfAny();
        return file;
    }

    private static ShownPicture ReadPicture(string[] words, string fileAndLine)
    {
        var attributes = ClipFile.ReadAttributes(words[1..]);
        var at = TakeNumber(attributes, "at") ?? 0f;
        var time = TakeNumber(attributes, "for");
        if (at < 0f || time <= 0f)
            throw new FormatException("\"at\" can't be negative, and \"for\" must be above 0");
        // The part's name is without the sheet.
        var partName = words[0][(words[0].IndexOf('/') + 1)..];
        return new ShownPicture(words[0], at, at + time, fileAndLine) { Tracks = { ReadTracks(partName, attributes, at, fileAndLine) } };
    }

    private static void AddPart(EffectSource effect, string[] words, string fileAndLine)
    {
        if (effect.Pictures is not [.., var picture])
            throw new FormatException("a picture must come first");
        picture.Tracks.Add(ReadTracks(words[0], ClipFile.ReadAttributes(words[1..]), picture.Begin, fileAndLine));
    }

    private static PartTracks ReadTracks(string partName, Dictionary<string, string> attributes, float begin, string fileAndLine)
    {
        var ease = attributes.Remove("ease", out var name) ? ClipFile.ReadName<Ease>(name) : Ease.Smooth;
        var isLoop = attributes.Remove("loop", out var loop) && ClipFile.ReadFlag(loop);
        var tracks = new PartTracks(
            partName,
            isLoop,
            ease,
            fileAndLine,
            [
                .. attributes.Select(pair => (
                    ClipFile.ReadName<TrackChannel>(pair.Key),
                    Array.ConvertAll(ClipFile.ReadKeys(pair.Value), key => isLoop ? key : key with { Time = key.Time + begin }))),
            ]);
        return isLoop && tracks.Length <= 0f ? throw new FormatException("a loop must be longer than 0 s") : tracks;
    }

    private static Vector2 ReadSize(string text)
    {
        var numbers = text.Split(',');
        return new Vector2(ClipFile.ReadNumber(numbers[0]), ClipFile.ReadNumber(numbers[^1]));
    }

    private static float? TakeNumber(Dictionary<string, string> attributes, string name) =>
        attributes.Remove(name, out var text) ? ClipFile.ReadNumber(text) : null;

    private EffectSource Begin(string[] words, string fileAndLine)
    {
        if (words is not [Template or Effect, var name, ..])
            throw new FormatException("lines begin with \"effect\" or \"template\" and a name");
        var attributes = ClipFile.ReadAttributes(words[2..]);
        var like = attributes.Remove("like", out var template)
            ? _templates.GetValueOrDefault(template) ?? throw new FormatException($"there is no template \"{template}\" above")
            : null;
        var sheet = attributes.Remove("from", out var from) ? from : like?.Sheet ?? "common";
        // The game requests effects in lower case.
        var effect = new EffectSource(name.ToLowerInvariant(), sheet, TakeNumber(attributes, "end") ?? like?.End ?? DefaultEnd, fileAndLine)
        {
            Size = attributes.Remove("size", out var size) ? ReadSize(size) : Vector2.One,
        };
        if (like is not null)
            effect.Pictures.AddRange(like.Pictures.Select(static picture => picture with { IsOptional = true, Tracks = [.. picture.Tracks] }));
        if (attributes.Count > 0)
            throw new FormatException($"effects have no \"{attributes.Keys.First()}\"");
        if (words[0] == Effect)
            Effects.Add(effect);
        else if (!_templates.TryAdd(name, effect))
            throw new FormatException($"there is a template \"{name}\" already");
        return effect;
    }
}

/// <param name="Name">The end of its resource id.</param>
/// <param name="Sheet">The drawing that contains its pictures.</param>
/// <param name="End">How long it fades out when it is stopped, in seconds.</param>
/// <param name="FileAndLine">Where it is defined, for messages.</param>
internal sealed record EffectSource(string Name, string Sheet, float End, string FileAndLine)
{
    public List<ShownPicture> Pictures { get; } = [];

    /// <summary>The scale of the whole effect, in addition to that of the drawing.</summary>
    public Vector2 Size { get; init; } = Vector2.One;
}

/// <param name="Name">The name in the sheet, or "sheet/name" for another sheet.</param>
/// <param name="Begin">In seconds since the start of the effect.</param>
/// <param name="End">In seconds since the start of the effect, or null if it stays until the effect is stopped.</param>
/// <param name="FileAndLine">Where it is defined, for messages.</param>
internal sealed record ShownPicture(string Name, float Begin, float? End, string FileAndLine)
{
    /// <summary>Whether it is left out if the sheet doesn't contain it.</summary>
    public bool IsOptional { get; init; }

    public List<PartTracks> Tracks { get; init; } = [];
}

/// <summary>The animation of a part of a picture, which plays once or in a loop.</summary>
internal sealed record PartTracks(string Part, bool IsLoop, Ease Ease, string FileAndLine, (TrackChannel Channel, Key[] Keys)[] Channels)
{
    /// <summary>The time of the last key, in seconds since the start of the effect or loop.</summary>
    public float Length => Channels.Select(static channel => channel.Keys[^1].Time).DefaultIfEmpty().Max();
}
