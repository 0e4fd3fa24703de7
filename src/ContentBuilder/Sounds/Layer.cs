/*
 * Turns one line of sound settings into audio samples. The constructor reads the settings once,
 * and playing doesn't change them, so a layer can be played again for other notes. Effects call
 * GetEvents and instruments call the public Play; both end in the private Play, which fills an
 * array from the source, then filters it in Color and applies the envelope in Shape. If the source
 * is an instrument, Play calls Instruments.Play, which plays that instrument's own layers, and
 * skips Shape. Random values come from the caller's dice, so changing the number or order of draws
 * changes the sound.
 */
namespace ContentBuilder.Sounds;

/// <summary>The parameters of a note or effect.</summary>
/// <param name="Hertz">The frequency of the note, or 0 for effects without notes.</param>
/// <param name="Length">In seconds.</param>
/// <param name="Force">The velocity, from 0 to about 1.3.</param>
/// <param name="Bend">A factor for all pitches.</param>
/// <param name="From">The frequency of the previous note if the pitch slides over from there, or 0.</param>
internal readonly record struct Tone(double Hertz, double Length = 0, double Force = 1, double Bend = 1, double From = 0);

/// <summary>A sound source with its filters and its envelope. All sounds and instruments consist of layers.</summary>
internal sealed class Layer
{
    public const int Rate = 44_100;

    // In samples, for values that change during a sound.
    private const int UpdateInterval = 8;

    // The exponent of a decay to -60 dB, which counts as silence.
    private const double Silence = 6.9;

    // In seconds. Longer than any music, but still created within seconds.
    private const double MaxSeconds = 600;

    private readonly string _source;
    /// <summary>
    /// Kept for the error in Play, because the constructor has no instruments to check the source
    /// name against.
    /// </summary>
    private readonly SoundLine _line;
    private readonly List<Curve> _pitches;
    private readonly double _start;
    private readonly double _step;
    private readonly double _volume;
    private readonly double _attack;
    private readonly double _hold;
    private readonly double _decay;
    private readonly double _release;
    private readonly double _glide;
    private readonly double _resonance;
    private readonly double _repeatDuration;
    /// <summary>
    /// In semitones up or down, and without effect unless the layer repeats by "times".
    /// </summary>
    private readonly double _scatter;
    private readonly double _tilt;
    private readonly double _stretch;
    private readonly double _bright;
    /// <summary>
    /// The modulator's frequency as a multiple of the pitch; 0 turns modulation off.
    /// </summary>
    private readonly double _ratio;
    private readonly bool _isHeld;
    private readonly int _times;
    private readonly int _partials;
    private readonly Curve? _low;
    private readonly Curve? _high;
    private readonly Curve? _band;
    private readonly Curve? _index;
    private readonly (double Rate, double Depth) _vibrato;
    private readonly (double Rate, double Depth) _tremolo;

    public Layer(SoundLine line)
    {
        _line = line;
        _source = line.Words[0];
        // The words after the source are pitches. Without any, "x1" stands for the played note, so
        // the list is never empty and Play can take its first element.
        _pitches = [.. line.Words.Skip(1).DefaultIfEmpty("x1").Select(word => new Curve(word, line))];
        _start = line.GetNumber("at", 0);
        _step = line.GetNumber("step", 0);
        _volume = line.GetNumber("vol", 1);
        _isHeld = line.GetText("h", "") == "note";
        _attack = line.GetNumber("a", .001);
        // With h=note the hold isn't known yet: Play takes it from the length of each tone.
        _hold = _isHeld ? 0 : line.GetNumber("h", 0);
        _decay = line.GetNumber("d", .2);
        _release = line.GetNumber("r", 0);
        _glide = line.GetNumber("glide", 0);
        _low = line.GetCurve("low");
        _high = line.GetCurve("high");
        _band = line.GetCurve("band");
        _resonance = line.GetNumber("q", .7);
        _times = line.GetCount("times", 1);
        _repeatDuration = line.GetNumber("within", 0);
        _scatter = line.GetNumber("scatter", 0);
        _partials = line.GetCount("parts", 8);
        _tilt = line.GetNumber("tilt", 1.5);
        _stretch = line.GetNumber("stretch", 0);
        _bright = line.GetNumber("bright", 3000);
        _ratio = line.GetNumber("fm", 0);
        _index = line.GetCurve("index");
        _vibrato = line.GetPair("vib");
        _tremolo = line.GetPair("trem");
        line.Finish();
        if ((_attack + _hold + _decay) * _times > MaxSeconds)
            throw line.Error("it lasts longer than ten minutes");
    }

    /// <summary>Converts seconds into samples. Limited, because a mistyped time would keep the builder busy for hours.</summary>
    public static int CountSamples(double seconds) =>
        seconds <= MaxSeconds ? (int)(seconds * Rate) : throw new ArgumentOutOfRangeException(nameof(seconds), seconds, "Longer than ten minutes");

    /// <summary>Returns the events of this layer in a sound effect: one for each pitch, or many at random times.</summary>
    public IEnumerable<(double Start, float[] Samples)> GetEvents(Instruments instruments, double note, double bend, Dice dice)
    {
        // With two pitches and times=5, the events use pitches 0, 1, 0, 1, 0. With three pitches
        // and no "times", each is played once.
        var count = Math.Max(_times, _pitches.Count);
        for (var i = 0; i < count; i++)
        {
            // A factor of 0 cancels the random force and scatter of a layer that doesn't repeat,
            // but the dice are still drawn.
            var chance = _times > 1 ? 1 : 0;
            // Each event gets an equal slot of "within" and moves by at most half a slot. For
            // within=1 and four events, the second starts between .125 and .375 s. The first can
            // fall before 0, hence the limit below.
            var start = _start + i * _step + _repeatDuration * (i + .5 * dice.Next()) / count;
            // From .5 to 1 for repeated events, otherwise 1.
            var force = 1 - chance * (.25 + .25 * dice.Next());
            var tone = new Tone(note, 0, force, Math.Pow(2, (bend + chance * _scatter * dice.Next()) / 12));
            yield return (Math.Max(0, start), Play(instruments, _pitches[i % _pitches.Count], tone, dice));
        }
    }

    /// <summary>
    /// Instruments use the first pitch alone, and ignore the settings for start, step and
    /// repetition.
    /// </summary>
    public float[] Play(Instruments instruments, Tone tone, Dice dice) => Play(instruments, _pitches[0], tone, dice);

    /// <summary>
    /// The fade that follows depends on the note: d=.2 lasts .2 s at 523 Hz, .1 s from 2092 Hz up,
    /// and .4 s from about 131 Hz down.
    /// </summary>
    private float[] Play(Instruments instruments, Curve pitch, Tone tone, Dice dice)
    {
        // High notes decay faster than low ones, as those of short bars and strings do.
        var fade = tone.Hertz > 0 && !_isHeld ? _decay * Math.Clamp(Math.Sqrt(523 / tone.Hertz), .5, 2) : _decay;
        var hold = _isHeld ? tone.Length : _hold;
        // Curve sections without a time are spread over this length. It stops at half the fade,
        // about -30 dB, so that a sweep ends while it can still be heard.
        var audible = _attack + hold + fade / 2;

        // A glide starts at the previous note, or 2% low without one, and reaches the pitch
        // exponentially: from 440 to 880 Hz it passes 622 Hz halfway. Vibrato depth is in
        // semitones and grows during the first quarter of a second.
        double GetHertz(double time) => pitch.GetValue(time, audible, tone.Hertz) * tone.Bend
            * (time < _glide ? Math.Pow(tone.From > 0 ? tone.From / tone.Hertz : .98, 1 - time / _glide) : 1)
            * (_vibrato.Depth > 0 ? Math.Pow(2, _vibrato.Depth * Math.Min(1, time * 4) * Math.Sin(Math.Tau * _vibrato.Rate * time) / 12) : 1);

        var seconds = _attack + hold + fade;
        // A release cuts the array short: d=1 with a note of .3 s and r=.1 gives .4 s. Without
        // one, the layer rings on after the note ends.
        if (_release > 0 && tone.Length > 0)
            seconds = Math.Min(seconds, tone.Length + _release);
        var samples = new float[(int)(seconds * Rate)];
        switch (_source)
        {
            case "sine":
                PlaySine(samples, GetHertz, audible);
                break;
            case "reed":
                PlayReed(samples, GetHertz);
                break;
            // Strings and plucks take the pitch at time 0, so a pitch curve or vibrato doesn't
            // move them.
            case "string":
                PlayString(samples, GetHertz(0), fade);
                break;
            case "pluck":
                PlayPluck(samples, GetHertz(0), _bright * (.5 + .5 * tone.Force), dice);
                break;
            case "noise":
                foreach (ref var sample in samples.AsSpan())
                    sample = (float)dice.Next();
                break;
            case "dust":
                PlayDust(samples, GetHertz, dice);
                break;
            // Each instrument is played for measuring as soon as it is defined, when later ones
            // don't exist yet. So it can contain only earlier ones, and no cycle can form.
            default:
                // An instrument, which has an envelope of its own.
                if (!instruments.Has(_source))
                    throw _line.Error($"no source or instrument is called '{_source}'");
                // The pitch already includes bend and glide, so neither is passed on. The hold
                // becomes the length of the inner note.
                samples = instruments.Play(_source, new Tone(GetHertz(0), hold, tone.Force), dice);
                foreach (ref var sample in samples.AsSpan())
                    sample *= (float)_volume;
                // The inner layers have already applied the force to their volume and low-pass
                // filters, so it is 1 here.
                Color(samples, tone.Hertz, audible, 1);
                return samples;
        }
        Color(samples, tone.Hertz, audible, .6 + .4 * tone.Force);
        Shape(samples, hold, fade, tone.Length, _volume * tone.Force);
        return samples;
    }

    private void PlaySine(float[] samples, Func<double, double> getHertz, double audible)
    {
        double phase = 0, second = 0, now = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            // The pitch is computed anew every 8 samples, about .18 ms, to save time.
            if (i % UpdateInterval == 0)
                now = getHertz((double)i / Rate);
            // The index is in radians and defaults to 1. Its curve gets 1 as the note, so "x2"
            // means just 2 here.
            var bent = _ratio > 0 ? (_index?.GetValue((double)i / Rate, audible, 1) ?? 1) * Math.Sin(Math.Tau * second) : 0;
            samples[i] = now < 16_000 ? MathF.Sin((float)(Math.Tau * phase + bent)) : 0;
            // Phases count turns and are accumulated, so the wave doesn't jump when the pitch
            // changes.
            phase = (phase + now / Rate) % 1;
            second = (second + now * _ratio / Rate) % 1;
        }
    }

    /// <summary>Creates a sawtooth wave without aliasing (polyBLEP), for growls. It needs a filter.</summary>
    private static void PlayReed(float[] samples, Func<double, double> getHertz)
    {
        // Half a turn is where the sawtooth crosses 0, so it starts without a click.
        double phase = .5, phaseStep = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            if (i % UpdateInterval == 0)
                phaseStep = getHertz((double)i / Rate) / Rate;
            // The distance to the jump in samples. Within one sample on either side, a parabola
            // rounds the corner: at 441 Hz and phase .995, "before" is -.5 and the value .99
            // becomes .74.
            var (after, before) = (phase / phaseStep, (phase - 1) / phaseStep);
            var round = after < 1 ? 2 * after - after * after - 1 : before > -1 ? before * before + 2 * before + 1 : 0;
            samples[i] = (float)(2 * phase - 1 - round);
            phase = (phase + phaseStep) % 1;
        }
    }

    /// <summary>Creates a struck string from its partials. High ones are softer and decay faster.</summary>
    private void PlayString(float[] samples, double hertz, double fade)
    {
        for (var n = 1; n <= _partials; n++)
        {
            // Stretch moves high partials above exact multiples, as stiffness does in real
            // strings.
            var pitch = hertz * n * Math.Sqrt(1 + _stretch * n * n);
            if (pitch > 9000)
                break;
            // Turning the point (x, y) by a fixed angle per sample replaces a sine call for each.
            // It starts with y = 0, which avoids a click.
            var (sin, cos) = Math.SinCos(Math.Tau * pitch / Rate);
            // This comes on top of the fade in Shape: partial 1 gets no extra decay, and while
            // that fade runs, partial 8 decays about 4.3 times as fast as partial 1.
            var shrink = Math.Exp(-Silence * (Math.Pow(n, .7) - 1) / fade / Rate);
            double x = Math.Pow(n, -_tilt), y = 0;
            for (var i = 0; i < samples.Length; i++)
            {
                samples[i] += (float)y;
                (x, y) = ((x * cos - y * sin) * shrink, (x * sin + y * cos) * shrink);
            }
        }
    }

    /// <summary>Creates a plucked string with the Karplus-Strong algorithm: noise circulates in a delay line, which smooths it.</summary>
    private static void PlayPluck(float[] samples, double hertz, double bright, Dice dice)
    {
        // The averaging in the loop delays by half a sample, which is subtracted here to keep the
        // pitch true. At 441 Hz the delay is 99.5 samples, in a line of 100.
        var length = Rate / hertz - .5;
        var line = new double[CountSamples(length / Rate) + 1];
        double soft = 0, last = 0, share = Math.Min(1, Math.Tau * bright / Rate);
        // Goes round twice, so that the noise kept is from after the smoothing filter has settled.
        for (var i = 0; i < 2 * line.Length; i++)
            line[i % line.Length] = soft += share * (dice.Next() - soft);
        // A constant offset would circulate without being smoothed away, so it is removed. The
        // noise is then scaled to an effective level of .4, whatever its brightness.
        var middle = line.Average();
        var power = Math.Sqrt(line.Average(value => (value - middle) * (value - middle)));
        foreach (ref var value in line.AsSpan())
            value = (value - middle) / power * .4;
        for (int i = 0, at = 0; i < samples.Length; i++)
        {
            var next = (at + 1) % line.Length;
            // Mixes the two oldest values by the fraction of the length, because a delay of whole
            // samples would be out of tune at high notes.
            var now = line[next] + length % 1 * (line[at] - line[next]);
            samples[i] = (float)now;
            line[at] = .5 * (now + last);
            (last, at) = (now, next);
        }
    }

    /// <summary>Creates single clicks, for crumbs, sand or fizz. Their number per second is the pitch.</summary>
    private static void PlayDust(float[] samples, Func<double, double> getHertz, Dice dice)
    {
        for (var i = 0; i < samples.Length; i++)
        {
            // The chance of a click per sample: at 441 Hz, 1 in 100.
            if (Math.Abs(dice.Next()) < getHertz((double)i / Rate) / Rate)
                samples[i] = (float)(dice.Next() * 4);
        }
    }

    private void Color(float[] samples, double note, double audible, double force)
    {
        // The filters run in this order on the same array, each on the result of the one before.
        // They are new for each call, so no sound leaks into the next.
        foreach (var (curve, pass) in new[] { (_low, Pass.Low), (_high, Pass.High), (_band, Pass.Band) })
        {
            if (curve is null)
                continue;
            var filter = new Filter(pass, pass == Pass.High ? .7 : _resonance);
            for (var i = 0; i < samples.Length; i++)
            {
                // The first sample must tune the filter, which has no frequency before. Force
                // scales only the low-pass cutoff, so softer notes are duller.
                if (i == 0 || (i % UpdateInterval == 0 && !curve.IsStill))
                    filter.Tune(curve.GetValue((double)i / Rate, audible, note) * (pass == Pass.Low ? force : 1));
                samples[i] = (float)filter.Next(samples[i]);
            }
        }
    }

    private void Shape(float[] samples, double hold, double fade, double length, double gain)
    {
        // The last 10 ms (441 samples) fade linearly, because a cut-off wave would click. Shorter
        // sounds fade over their whole length.
        var end = Math.Min(samples.Length, .01 * Rate);
        var fading = 1.0;
        // The factor per sample that reaches -60 dB after the fade time.
        var decay = Math.Exp(-Silence / fade / Rate);
        var leaving = 1.0;
        var release = _release > 0 && length > 0 ? Math.Exp(-Silence / _release / Rate) : 1;
        for (var i = 0; i < samples.Length; i++)
        {
            var time = (double)i / Rate;
            if (time > _attack + hold)
                fading *= decay;
            // Release multiplies with the fade, so a note that ends while fading drops faster.
            // Effects have length 0 and a factor of 1, which changes nothing.
            if (time > length)
                leaving *= release;
            var level = gain * fading * leaving * Math.Min(1, (samples.Length - i) / end);
            if (time < _attack)
                level *= .5 - .5 * Math.Cos(Math.PI * time / _attack);
            // Tremolo only lowers the level: a depth of .4 moves it between .6 and 1, starting at
            // .6.
            if (_tremolo.Depth > 0)
                level *= 1 - _tremolo.Depth * (.5 + .5 * Math.Cos(Math.Tau * _tremolo.Rate * time));
            samples[i] *= (float)level;
        }
    }
}
