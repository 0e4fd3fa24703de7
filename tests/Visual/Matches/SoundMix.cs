/*
 * Takes the place of the mixer's pass and mixes each part of the playing sounds itself. Hear adds
 * up the voices of each sound, feeds them to that sound's Trace, and stores the limited sum as the
 * recording. Meanwhile the blocks collect the power of all sounds per tenth of a second and band,
 * with which a trace is compared at the end. Write therefore belongs after the last part. Only one
 * recording can run at a time, because the pass is shared.
 */
using ContentBuilder.Sounds;
using Engine.Sound;

namespace Visual.Matches;

/// <summary>
/// Records all sounds during its lifetime and measures them: how loud they are, how often each is played, and how far it stands out. Only works
/// without a sound card.
/// </summary>
public sealed class SoundMix : IDisposable
{
    private const float BlockSeconds = 0.1f;

    private readonly Dictionary<SoundInstance, Trace> _traces = [];
    /// <summary>
    /// The same traces as in the dictionary, in the order in which the sounds were first heard.
    /// They stay after a sound has ended.
    /// </summary>
    private readonly List<Trace> _heard = [];
    private readonly List<double[]> _blocks = [];
    private readonly List<float> _left = [];
    private readonly List<float> _right = [];
    private readonly Limiter _limiter = new();
    private float[] _sum = [];
    private float[] _part = [];
    private int _partCount;
    private int _limitedParts;
    private int _maxVoices;

    public SoundMix() => SoundSystem.Pass = Hear;

    /// <summary>The recorded time, in seconds.</summary>
    public float Time { get; private set; }

    /// <returns>The measurements as text.</returns>
    public IEnumerable<string> Write(string file)
    {
        float[][] channels = [[.. _left], [.. _right]];
        Audition.Write(file, channels);
        return Describe(channels);
    }

    /// <summary>
    /// Only stops the recording. The collected data stays, so the lines from Write can still be
    /// read afterwards.
    /// </summary>
    public void Dispose() => SoundSystem.Pass = SoundSystem.Mixer.Skip;

    /// <summary>Records the next part of all sounds.</summary>
    private void Hear(float seconds)
    {
        // Adds at most one block per call, so a part should not be longer than a block.
        if (Time >= _blocks.Count * BlockSeconds)
            _blocks.Add(new double[Trace.Bands]);
        // Rounds to whole frames before doubling, so that left and right stay paired.
        var length = (int)(Layer.Rate * seconds + 0.5f) * 2;
        if (length != _sum.Length)
            (_sum, _part) = (new float[length], new float[length]);
        Array.Clear(_sum);
        var voices = 0;
        foreach (var sound in SoundSystem.PlayingSounds)
        {
            // Cleared for each sound, or its trace would also measure the one before.
            Array.Clear(_part);
            foreach (var voice in sound.Voices)
            {
                voice.Play(_part, _part.Length / 2, Layer.Rate);
                voices += voice is { Left: 0f, Right: 0f } ? 0 : 1;
            }
            if (!_traces.TryGetValue(sound, out var trace))
                _heard.Add(_traces[sound] = trace = new Trace(sound.Event.Name, Time));
            trace.Add(_part, _blocks.Count - 1, _blocks[^1]);
            for (var i = 0; i < _sum.Length; i++)
                _sum[i] += _part[i];
        }
        _maxVoices = Math.Max(_maxVoices, voices);
        // Has to look at the sum before the limiter changes it in place.
        _limitedParts += _sum.Max(Math.Abs) > Limiter.Ceiling ? 1 : 0;
        _limiter.Process(_sum);
        for (var i = 0; i < _sum.Length; i += 2)
        {
            _left.Add(_sum[i]);
            _right.Add(_sum[i + 1]);
        }
        _partCount++;
        Time += seconds;
    }

    /// <summary>
    /// Runs only while the caller reads the lines, unlike the writing of the file.
    /// </summary>
    private IEnumerable<string> Describe(float[][] channels)
    {
        yield return $"{Meter.GetLoudness(channels, isMusic: true):0.0} LUFS, at most {_maxVoices} voices, "
            + $"limited in {100f * _limitedParts / _partCount:0.0}% of the time";
        yield return "count    max per s  level dB   margin dB (lowest tenth)";
        var sounds = from trace in _heard
                     where trace.Level > Trace.Silence
                     group trace by trace.Name into sound
                     orderby sound.Count() descending
                     select sound.ToArray();
        foreach (var sound in sounds)
        {
            // Tries a window of one second from each start. Starts at 0, 0.4, 0.9 and 1.2 give 3.
            var most = sound.Max(first => sound.Count(other => other.Start >= first.Start && other.Start < first.Start + 1f));
            var levels = sound.Select(static trace => trace.Level).Order().ToArray();
            var margins = sound.Select(trace => trace.GetMargin(_blocks)).Order().ToArray();
            // Shows medians, and the margin a tenth of the way up from the lowest: of 20 plays,
            // indices 10 and 2. Below ten plays, that is the lowest margin itself.
            yield return $"{sound.Length,5}{most,13}{levels[levels.Length / 2],7:0} dB"
                + $"{margins[margins.Length / 2],9:0} dB ({margins[margins.Length / 10]:0})   {sound[0].Name}";
        }
    }

    /// <summary>Measures one sound in its loudest tenth of a second, among the low, the middle or the high frequencies, wherever it stands out most.</summary>
    private sealed class Trace(string name, float start)
    {
        public const int Bands = 3;
        public const double Silence = -60;

        /// <summary>
        /// The filters carry state from part to part, so each trace needs its own and must get its
        /// samples in order.
        /// </summary>
        private readonly Filter _low = new Filter(Pass.Low).Tune(350);
        private readonly Filter _high = new Filter(Pass.High).Tune(1400);
        private readonly double[] _powers = new double[Bands];
        private double[] _loudest = new double[Bands];
        private int _loudestBlock;
        private int _block;

        public string Name => name;

        public float Start => start;

        public double Level => ToDecibels(_loudest.Sum());

        /// <param name="samples">Interleaved left and right samples.</param>
        /// <param name="block">The index of the block to which the part belongs.</param>
        /// <param name="all">The power of all sounds in this block.</param>
        public void Add(float[] samples, int block, double[] all)
        {
            // A new block starts from zero, while later parts of the same block add to it.
            if (block != _block)
                Array.Clear(_powers);
            _block = block;
            for (var i = 0; i < samples.Length; i += 2)
            {
                var sample = (samples[i] + samples[i + 1]) / 2;
                var (low, high) = (_low.Next(sample), _high.Next(sample));
                Add(0, low);
                // The middle is what the other two leave, so the three bands add up to the sample
                // again.
                Add(1, sample - low - high);
                Add(2, high);
            }
            // Copies the powers, because the array is cleared for the next block.
            if (_powers.Sum() > _loudest.Sum())
                (_loudest, _loudestBlock) = ([.. _powers], block);

            void Add(int band, double value)
            {
                // Divides by the frames in a block, which makes the sum a mean square: a steady
                // 0.1 over a whole block gives 0.01, or -20 dB.
                var power = value * value / (Layer.Rate * BlockSeconds);
                _powers[band] += power;
                all[band] += power;
            }
        }

        /// <summary>
        /// Compares with the other sounds only, by taking the own power out of the total. With 0.01
        /// of 0.011, the rest is 0.001 and the margin 10 dB. Rounding could push the rest below
        /// zero, hence the Max.
        /// </summary>
        public double GetMargin(List<double[]> blocks) =>
            _loudest.Zip(blocks[_loudestBlock], static (own, all) => ToDecibels(own) - ToDecibels(Math.Max(all - own, 0))).Max();

        /// <summary>
        /// The small addend keeps silence at -80 dB instead of minus infinity.
        /// </summary>
        private static double ToDecibels(double power) => 10 * Math.Log10(power + 1e-8);
    }
}
