using System.Text;
using ContentBuilder.Assets;
using Engine.Sound;

namespace ContentBuilder.Sounds;

/// <summary>A file of "content/sounds", whose sounds are loaded together.</summary>
internal sealed class BankText
{
    private readonly Dictionary<string, SoundEvent> _events = [];
    private readonly Dictionary<string, SoundLine> _heads = [];
    private readonly List<Recording> _recordings = [];
    private readonly SoundFolder _folder;
    private readonly SoundLine? _defaults;

    /// <param name="folder">The folder of all banks.</param>
    /// <param name="name">The name of the bank.</param>
    /// <param name="around">The banks that are including this one.</param>
    private BankText(SoundFolder folder, string name, string[] around)
    {
        _folder = folder;
        var blocks = SoundLine.ReadBlocks(File.ReadAllText(folder.GetPath(name)), $"{name}.txt");
        for (var i = 0; i < blocks.Count; i++)
        {
            var block = blocks[i];
            switch (block.Name)
            {
                case "*":
                    _defaults = block.Head;
                    break;
                case "include":
                    foreach (var other in block.Head.Words.Skip(1))
                        Include(other, block.Head, [.. around, name]);
                    break;
                case "part":
                    throw block.Head.Error("a part must follow a song, which needs bpm=");
                default:
                    var parts = blocks.Skip(i + 1).TakeWhile(static next => next.Name == "part").ToArray();
                    i += parts.Length;
                    Add(block, parts);
                    break;
            }
        }
    }

    /// <summary>The sound events that the game can request.</summary>
    public IReadOnlyDictionary<string, SoundEvent> Events => _events;

    public IReadOnlyList<Recording> Recordings => _recordings;

    public static BankText Read(SoundFolder folder, string name) => new(folder, name, []);

    /// <summary>Returns the files of a bank, including those that it includes.</summary>
    public static IEnumerable<string> FindFiles(SoundFolder folder, string name)
    {
        var files = new List<string> { folder.GetPath(name) };
        for (var i = 0; i < files.Count; i++)
        {
            var included = from line in File.ReadLines(files[i])
                           where line.StartsWith("include", StringComparison.Ordinal)
                           from other in SoundLine.Split(line).Skip(1)
                           select folder.GetPath(other);
            files.AddRange(included.Distinct().Except(files).Where(File.Exists).ToArray());
        }
        return files;
    }

    /// <summary>Creates the file that the engine reads.</summary>
    public byte[] Compile(BuildCache cache) => SoundBank.Write(
        _events, _recordings.SelectOnAllCores(recording => KeyValuePair.Create(recording.File, recording.Make(cache, _folder))));

    private void Include(string name, SoundLine line, string[] around)
    {
        if (!File.Exists(_folder.GetPath(name)))
            throw line.Error($"there is no {name}.txt");
        if (around.Contains(name))
            throw line.Error($"{name}.txt includes itself");
        var other = new BankText(_folder, name, around);
        foreach (var (key, soundEvent) in other._events)
            (_events[key], _heads[key]) = (soundEvent, other._heads[key]);
        _recordings.AddRange(other._recordings.Where(recording => _recordings.All(existing => existing.File != recording.File)));
    }

    private void Add(SoundBlock block, SoundBlock[] parts)
    {
        var head = block.Head;
        SoundEvent? model = null;
        if (head.Has("like"))
        {
            var name = head.GetText("like", "");
            if (!_events.TryGetValue(name, out model))
                throw head.Error($"there is no {name} before it");
            head.Inherit(_heads[name]);
        }
        head.Inherit(_defaults);
        var bus = head.GetText("bus", "");
        _folder.Inherit(head, bus);
        if (!_heads.TryAdd(block.Name, head))
            throw head.Error($"{block.Name} is defined twice");

        var sound = model is not null ? (model.Samples, model.Layers, model.Loop)
            : head.Has("bpm") ? AddSong(block, parts)
            : block.Lines.Count > 0 ? AddEffect(block)
            : ([], new Dictionary<string, string>(), SoundLoop.None);
        _events[block.Name] = new SoundEvent
        {
            Samples = sound.Samples,
            Layers = sound.Layers,
            Loop = sound.Loop,
            RunWithin = (float)head.GetNumber("next", 0),
            Rest = (float)head.GetNumber("rest", 0),
            Bus = bus,
            Volume = (float)head.GetNumber("vol", 1),
            Pitch = (float)Math.Pow(2, head.GetNumber("pitch", 0) / 12),
            PitchSpread = (float)head.GetNumber("spread", 0),
            IsSpatial = head.GetNumber("far", 0) > 0,
            Near = (float)head.GetNumber("near", 1),
            Far = (float)head.GetNumber("far", 0),
            FadeIn = (float)head.GetNumber("fadein", 0),
            FadeOut = (float)head.GetNumber("fadeout", .1),
            Buses = head.GetNumbers("buses"),
            Moods = head.GetText("moods", "").Split(',', StringSplitOptions.RemoveEmptyEntries),
            Lasts = (float)head.GetNumber("lasts", 0),
            StateParameter = head.GetText("state", ""),
            States = GetStates(head, model),
        };
        head.Finish();
    }

    /// <summary>Reads pairs such as 4=Weapons/Water/Shot: the event that is heard while the parameter has this value.</summary>
    /// <param name="head">The line that defines the sound.</param>
    /// <param name="model">The sound that it copies, if any. Its pairs for the same parameter apply unless the line overrides them.</param>
    private Dictionary<int, string> GetStates(SoundLine head, SoundEvent? model)
    {
        if (!head.Has("state"))
            return [];
        var states = model?.StateParameter == head.GetText("state", "") ? model.States.ToDictionary() : [];
        foreach (var key in head.Unread.Where(static key => int.TryParse(key, out _)).ToArray())
        {
            var name = head.GetText(key, "");
            states[int.Parse(key)] = _events.ContainsKey(name) ? name : throw head.Error($"there is no {name} before it");
        }
        return states;
    }

    private (IReadOnlyList<string> Samples, IReadOnlyDictionary<string, string> Layers, SoundLoop Loop) AddEffect(SoundBlock block)
    {
        var effect = new Effect(block);
        var loudness = block.Head.GetNumber("loud", -18);
        var source = GetSource([block], loudness);
        var files = new List<string>();
        for (var i = 0; i < effect.Takes; i++)
        {
            var take = i;
            files.Add(effect.Takes > 1 ? $"{block.Name}.{i + 1}.qoa" : $"{block.Name}.qoa");
            _recordings.Add(new Recording(
                files[i], $"take {i}\n{source}", loudness, IsMusic: false, effect.Loop > 0, instruments => effect.Play(instruments, take), block.Head));
        }
        return (files, new Dictionary<string, string>(), effect.Loop > 0 ? SoundLoop.Forever : SoundLoop.None);
    }

    private (IReadOnlyList<string> Samples, IReadOnlyDictionary<string, string> Layers, SoundLoop Loop) AddSong(SoundBlock block, SoundBlock[] parts)
    {
        var loudness = block.Head.GetNumber("loud", -24);
        var room = block.Head.GetNumber("room", .15);
        foreach (var line in parts.SelectMany(static part => part.Lines))
        {
            if (line.Words[0] != "chords" && !_folder.InstrumentNames.Contains(line.Words[0].TrimStart('+')))
                throw line.Error($"no instrument is called '{line.Words[0].TrimStart('+')}'");
        }
        var song = new Song(block.Head, parts);
        if (song.Notes.All(static note => note.IsTense))
            throw block.Head.Error("the song has no notes outside of the tense layer");
        var source = GetSource([block, .. parts], loudness);
        var file = $"{block.Name}.qoa";
        var layers = new Dictionary<string, string>();
        foreach (var notes in song.Notes.GroupBy(static note => note.IsTense))
        {
            if (notes.Key)
                layers.Add("Tense", $"{block.Name}.tense.qoa");
            // The tense layer is softer than the music, which it accompanies.
            _recordings.Add(new Recording(
                notes.Key ? layers["Tense"] : file,
                $"tense {notes.Key}\n{source}",
                notes.Key ? loudness - 3 : loudness,
                IsMusic: true,
                IsLoop: true,
                instruments => Studio.Play(notes, song.Seconds, room, instruments),
                block.Head));
        }
        return ([file], layers, SoundLoop.Forever);
    }

    /// <summary>Returns the lines and inherited values that define a sound, and its loudness. Other changes don't invalidate the cached sound.</summary>
    private static string GetSource(IEnumerable<SoundBlock> blocks, double loudness)
    {
        var source = new StringBuilder().Append(loudness).Append('\n');
        foreach (var block in blocks)
        {
            source.Append(block.Head.Source).Append('\n').Append(block.Head.UsedValues).Append('\n');
            foreach (var line in block.Lines)
                source.Append(line.Source).Append('\n');
        }
        return source.ToString();
    }
}

/// <summary>A sound to compile.</summary>
/// <param name="File">Its file name in the bank.</param>
/// <param name="Source">The lines and inherited values that define it, which are part of its key in the cache.</param>
/// <param name="Loudness">The target loudness, in LUFS.</param>
/// <param name="IsMusic">Whether the loudness is that of the whole sound, not of its loudest part.</param>
/// <param name="IsLoop">Whether it repeats without a seam.</param>
/// <param name="Play">Creates the channels, at any loudness.</param>
/// <param name="Head">The line that defines it, for messages.</param>
internal sealed record Recording(
    string File, string Source, double Loudness, bool IsMusic, bool IsLoop, Func<Instruments, float[][]> Play, SoundLine Head)
{
    private const double MaxPeak = .96;

    public byte[] Make(BuildCache cache, SoundFolder folder) => folder.MakeOnce(Source, () =>
        cache.GetOrCreate("sound", Encoding.UTF8.GetBytes($"{Source}{folder.InstrumentText}"), () => Make(folder.Instruments), SoundFolder.Code));

    private byte[] Make(Instruments instruments)
    {
        var channels = Head.ReportErrors(() => Play(instruments));
        if (!Array.Exists(channels, static channel => Array.Exists(channel, static sample => sample != 0f)))
            throw Head.Error("the sound is silent");
        Studio.Normalize(channels, Loudness, IsMusic, IsLoop);
        var samples = new short[channels[0].Length * channels.Length];
        // Compression changes sharp clicks a little, and may make them too loud.
        for (var scale = (double)short.MaxValue; ; scale *= .96)
        {
            for (var i = 0; i < samples.Length; i++)
                samples[i] = (short)Math.Round(Math.Clamp(channels[i % channels.Length][i / channels.Length], -1, 1) * scale);
            var packed = Qoa.Write(samples, channels.Length, Layer.Rate);
            if (Qoa.Read(packed).Max(static channel => channel.Max(Math.Abs)) < MaxPeak)
                return packed;
        }
    }
}
