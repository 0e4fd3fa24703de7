using ContentBuilder.Sounds;
using Engine.Sound;

namespace Visual.Matches;

/// <summary>
/// Takes down all that sounds from now on, and tells what can be measured: how loud it is, how often each sound comes, and how far it stands out.
/// There must be no sound card.
/// </summary>
public sealed class SoundMix : IDisposable
{
    private const float BlockSeconds = 0.1f;

    private readonly Dictionary<SoundInstance, Trace> _traces = [];
    private readonly List<Trace> _heard = [];
    private readonly List<double[]> _blocks = [];
    private readonly List<float> _left = [];
    private readonly List<float> _right = [];
    private readonly Limiter _limiter = new();
    private float[] _sum = [];
    private float[] _part = [];
    private int _frame;
    private int _pressed;
    private int _most;

    public SoundMix() => SoundSystem.Pass = Hear;

    /// <summary>Seconds since it began.</summary>
    public float Time { get; private set; }

    /// <returns>Lines to read.</returns>
    public IEnumerable<string> Write(string file)
    {
        float[][] channels = [[.. _left], [.. _right]];
        Audition.Write(file, channels);
        return Describe(channels);
    }

    public void Dispose() => SoundSystem.Pass = SoundSystem.Mixer.Skip;

    /// <summary>The next part of all that sounds.</summary>
    private void Hear(float seconds)
    {
        if (Time >= _blocks.Count * BlockSeconds)
            _blocks.Add(new double[Trace.Bands]);
        var length = (int)(Layer.Rate * seconds + 0.5f) * 2;
        if (length != _sum.Length)
            (_sum, _part) = (new float[length], new float[length]);
        Array.Clear(_sum);
        var voices = 0;
        foreach (var sound in SoundSystem.Heard)
        {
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
        _most = Math.Max(_most, voices);
        _pressed += _sum.Max(Math.Abs) > Limiter.Ceiling ? 1 : 0;
        _limiter.Process(_sum);
        for (var i = 0; i < _sum.Length; i += 2)
        {
            _left.Add(_sum[i]);
            _right.Add(_sum[i + 1]);
        }
        _frame++;
        Time += seconds;
    }

    private IEnumerable<string> Describe(float[][] channels)
    {
        yield return $"{Meter.GetLoudness(channels, isMusic: true):0.0} LUFS, at most {_most} voices, pressed in {100f * _pressed / _frame:0.0}% of the frames";
        yield return "heard  in a second  level  over the rest (a tenth is below)";
        var sounds = from trace in _heard
                     where trace.Level > Trace.Silence
                     group trace by trace.Name into sound
                     orderby sound.Count() descending
                     select sound.ToArray();
        foreach (var sound in sounds)
        {
            var most = sound.Max(first => sound.Count(other => other.Start >= first.Start && other.Start < first.Start + 1f));
            var levels = sound.Select(static trace => trace.Level).Order().ToArray();
            var margins = sound.Select(trace => trace.GetMargin(_blocks)).Order().ToArray();
            yield return $"{sound.Length,5}{most,13}{levels[levels.Length / 2],7:0} dB{margins[margins.Length / 2],9:0} dB ({margins[margins.Length / 10]:0})   {sound[0].Name}";
        }
    }

    /// <summary>How one sound was heard, at its loudest. It stands out if it does so among the low, the middle or the high tones.</summary>
    private sealed class Trace(string name, float start)
    {
        public const int Bands = 3;
        public const double Silence = -60;

        private readonly Filter _low = new Filter(Pass.Low).Tune(350);
        private readonly Filter _high = new Filter(Pass.High).Tune(1400);
        private readonly double[] _powers = new double[Bands];
        private double[] _loudest = new double[Bands];
        private int _loudestBlock;
        private int _block;

        public string Name => name;

        public float Start => start;

        public double Level => ToDecibels(_loudest.Sum());

        /// <param name="part">Left and right by turns.</param>
        /// <param name="block">Where it belongs.</param>
        /// <param name="all">What all sounds have there.</param>
        public void Add(float[] part, int block, double[] all)
        {
            if (block != _block)
                Array.Clear(_powers);
            _block = block;
            for (var i = 0; i < part.Length; i += 2)
            {
                var sample = (part[i] + part[i + 1]) / 2;
                var (low, high) = (_low.Next(sample), _high.Next(sample));
                Add(0, low);
                Add(1, sample - low - high);
                Add(2, high);
            }
            if (_powers.Sum() > _loudest.Sum())
                (_loudest, _loudestBlock) = ([.. _powers], block);

            void Add(int band, double value)
            {
                var power = value * value / (Layer.Rate * BlockSeconds);
                _powers[band] += power;
                all[band] += power;
            }
        }

        public double GetMargin(List<double[]> blocks) =>
            _loudest.Zip(blocks[_loudestBlock], static (own, all) => ToDecibels(own) - ToDecibels(Math.Max(all - own, 0))).Max();

        private static double ToDecibels(double power) => 10 * Math.Log10(power + 1e-8);
    }
}
