namespace Engine.Sound;

/// <summary>
/// Reduces the volume of peaks that are too loud for the sound card. It looks 2 ms ahead, so that the volume is already down when a peak comes,
/// and restores it slowly afterwards. This keeps the changes inaudible.
/// </summary>
internal sealed class Limiter
{
    /// <summary>The number of frames to look ahead, by which the output is delayed.</summary>
    public const int Ahead = 96;

    /// <summary>The maximum level: 1.5 dB below full scale, because the signal between two samples can be higher than both.</summary>
    public const float Ceiling = 0.84f;

    // The share of the reduction that is undone in each frame. This makes a third in 0.1 s.
    private const float Release = 1f / 12_000;

    private readonly float[] _frames = new float[Ahead * 2];
    private readonly float[] _levels = new float[Ahead];
    private double _sum = Ahead;
    private float _level = 1f;
    private int _held;
    private int _at;

    public Limiter() => Array.Fill(_levels, 1f);

    /// <param name="output">Interleaved left and right samples.</param>
    public void Process(Span<float> output)
    {
        for (var i = 0; i < output.Length; i += 2)
        {
            var peak = Math.Max(Math.Abs(output[i]), Math.Abs(output[i + 1]));
            var wanted = peak > Ceiling ? Ceiling / peak : 1f;
            if (wanted <= _level)
                (_level, _held) = (wanted, Ahead);
            else if (_held > 0)
                _held--;
            else
                _level = Math.Min(wanted, _level + (1f - _level) * Release);

            // The average of the levels reaches its minimum exactly when the peak is output.
            _sum += _level - _levels[_at];
            _levels[_at] = _level;
            var gain = (float)(_sum / Ahead);
            var (left, right) = (_frames[_at * 2], _frames[_at * 2 + 1]);
            (_frames[_at * 2], _frames[_at * 2 + 1]) = (output[i], output[i + 1]);
            output[i] = Math.Clamp(left * gain, -1f, 1f);
            output[i + 1] = Math.Clamp(right * gain, -1f, 1f);
            _at = (_at + 1) % Ahead;
        }
    }
}
