using ContentBuilder.Assets;

namespace ContentBuilder.Sounds;

/// <summary>A sound effect. It can have several takes, which differ slightly, or one for each note of a run.</summary>
internal sealed class Effect
{
    private readonly double _room;
    private readonly double _end;
    private readonly double _vary;
    private readonly double[] _run;
    private readonly Layer[] _layers;
    private readonly string _name;

    public Effect(SoundBlock block)
    {
        var head = block.Head;
        _name = block.Name;
        Loop = head.GetNumber("loop", 0);
        _room = head.GetNumber("room", 0);
        _end = head.GetNumber("end", .5);
        _vary = head.GetNumber("vary", 0);
        _run = [.. head.GetText("run", "").Split(',', StringSplitOptions.RemoveEmptyEntries).Select(head.ReadNumber)];
        if (_run.Length > 0 && head.Unread.Contains("takes"))
            throw head.Error("a sound with run= has one take for each note, so takes= has no effect");
        // The bank's default doesn't apply to runs.
        Takes = _run.Length > 0 ? _run.Length : head.GetCount("takes", 1);
        _layers = [.. block.Lines.Select(static line => new Layer(line))];
    }

    /// <summary>The length of a loop in seconds, or 0 if it doesn't repeat.</summary>
    public double Loop { get; }

    public int Takes { get; }

    /// <summary>Creates one take. It is mono, because the game decides where the sound comes from.</summary>
    public float[][] Play(Instruments instruments, int take)
    {
        var dice = new Dice(_name + take);
        var bend = _vary * (take % 2 == 1 ? 1 : -1) * ((take + 1) / 2);
        var note = _run.Length > 0 ? _run[take] : 0;
        var events = _layers.SelectMany(layer => layer.GetEvents(instruments, note, bend, dice)).ToList();
        var isLoop = Loop > 0;
        var seconds = isLoop
            ? Loop
            : events.Max(static played => played.Start + (double)played.Samples.Length / Layer.Rate) + (_room > 0 ? .25 : 0);
        var sum = new float[Layer.CountSamples(seconds)];
        foreach (var (start, samples) in events)
            Studio.Add(sum, samples, start, 1, isLoop);
        if (_room > 0)
            Reverb.Add([sum], _room / 2, .35, isLoop);
        return [isLoop ? sum : Trim(sum, _end)];
    }

    /// <summary>Limits the length of a sound, fades out its second half, and removes the inaudible end.</summary>
    private static float[] Trim(float[] samples, double seconds)
    {
        var end = Math.Min(samples.Length, (int)(seconds * Layer.Rate));
        for (var i = end / 2; i < end; i++)
            samples[i] *= (float)(.5 + .5 * Math.Cos(Math.PI * (2.0 * i / end - 1)));
        var limit = samples.Max(Math.Abs) * .002;
        return samples[..(Array.FindLastIndex(samples, end - 1, sample => Math.Abs(sample) > limit) + 1)];
    }
}

/// <summary>Mixes notes, and normalizes the loudness of sounds.</summary>
internal static class Studio
{
    // -1 dB.
    private const double Ceiling = .88;

    /// <summary>Mixes notes into a stereo loop. Notes at its end continue at its beginning.</summary>
    public static float[][] Play(IEnumerable<Note> notes, double seconds, double room, Instruments instruments)
    {
        float[][] sides = [new float[Layer.CountSamples(seconds)], new float[Layer.CountSamples(seconds)]];
        // Equal notes are only computed three times, with small differences.
        var takes = notes.Select(static (note, number) => (Note: note, Name: GetName(note, number % 3))).ToArray();
        var played = takes.DistinctBy(static take => take.Name).ToArray()
            .SelectOnAllCores(take => KeyValuePair.Create(take.Name, Play(take.Note, take.Name, instruments)))
            .ToDictionary();
        foreach (var (note, name) in takes)
        {
            var (samples, angle) = (played[name], (note.Pan + 1) * Math.PI / 4);
            Add(sides[0], samples, note.Start, note.Volume * Math.Cos(angle) * 1.4, isLoop: true);
            Add(sides[1], samples, note.Start, note.Volume * Math.Sin(angle) * 1.4, isLoop: true);
        }
        Reverb.Add(sides, room, 1.1, isLoop: true);
        return sides;
    }

    private static string GetName(Note note, int take) =>
        $"{note.Instrument} {note.Key} {note.Before} {RoundLength(note)} {RoundForce(note)} {take}";

    private static float[] Play(Note note, string name, Instruments instruments)
    {
        var from = note.Before > 0 ? Pitch.GetHertz(note.Before) : 0;
        var tone = new Tone(Pitch.GetHertz(note.Key), Math.Max(.03, RoundLength(note)), RoundForce(note), 1, from);
        return instruments.Play(note.Instrument, tone, new Dice(name));
    }

    private static double RoundLength(Note note) => Math.Round(note.Length * 20) / 20;

    private static double RoundForce(Note note) => Math.Round(note.Force * 8) / 8;

    public static void Add(float[] sum, float[] samples, double start, double volume, bool isLoop)
    {
        var (from, factor) = ((int)(start * Layer.Rate) % sum.Length, (float)volume);
        var rest = samples.AsSpan();
        do
        {
            var target = sum.AsSpan(from, Math.Min(rest.Length, sum.Length - from));
            for (var i = 0; i < target.Length; i++)
                target[i] += rest[i] * factor;
            rest = rest[target.Length..];
            from = 0;
        }
        while (isLoop && rest.Length > 0);
    }

    /// <summary>Changes the loudness to a target in LUFS, as far as that is possible without audible distortion. Peaks stay below -1 dB.</summary>
    public static void Normalize(float[][] channels, double target, bool isMusic, bool isLoop)
    {
        channels.SelectOnAllCores(channel =>
        {
            // Removes inaudible frequencies below 35 Hz. A loop passes the filter twice, so that the filter has no transient at its start.
            var rumble = new Filter(Pass.High).Tune(35);
            if (isLoop)
            {
                foreach (var sample in channel)
                    rumble.Next(sample);
            }
            foreach (ref var sample in channel.AsSpan())
                sample = (float)rumble.Next(sample);
            return channel;
        });
        var gain = 0d;
        for (var round = 0; round < 4 && Math.Abs(gain - 1) > .005; round++)
        {
            // Peaks may be reduced by 8 dB in the first round, and by 3 dB in each further one. More would sound flat.
            var maxGain = round == 0 ? 2.2 / channels.Max(static channel => channel.Max(Math.Abs)) : 1.4;
            gain = Math.Min(maxGain, Math.Pow(10, (target - Meter.GetLoudness(channels, isMusic)) / 20));
            channels.SelectOnAllCores(channel => Limit(channel, gain));
        }
    }

    /// <summary>Amplifies a channel and limits its peaks, with a fast attack and a slow release.</summary>
    private static float[] Limit(float[] samples, double gain)
    {
        if (samples.Max(Math.Abs) * gain <= Ceiling)
        {
            foreach (ref var sample in samples.AsSpan())
                sample = (float)(sample * gain);
            return samples;
        }
        var levels = new double[samples.Length];
        var now = 1.0;
        for (var i = 0; i < samples.Length; i++)
            levels[i] = now = Math.Min(Ceiling / Math.Max(Ceiling, Math.Abs(samples[i] * gain)), now + (1 - now) * .0008);
        for (var i = samples.Length - 1; i >= 0; i--)
        {
            now = Math.Min(levels[i], now + (1 - now) * .02);
            samples[i] = (float)(samples[i] * gain * now);
        }
        return samples;
    }
}
