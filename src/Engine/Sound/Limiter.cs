namespace Engine.Sound;

/// <summary>
/// Holds down what would be too loud for the sound card. It looks two milliseconds ahead, so that it is turned down before the peak comes and
/// nobody hears it happen; then it lets go slowly.
/// </summary>
internal sealed class Limiter
{
    /// <summary>In frames; what is heard is late by as much.</summary>
    public const int Ahead = 96;

    /// <summary>1.5 dB below full, since a sound card rounds between the samples.</summary>
    public const float Ceiling = 0.84f;

    // A third of the way back in 0.1 seconds.
    private const float Release = 1f / 12_000;

    private readonly float[] _frames = new float[Ahead * 2];
    private readonly float[] _levels = new float[Ahead];
    private double _sum = Ahead;
    private float _level = 1f;
    private int _held;
    private int _at;

    public Limiter() => Array.Fill(_levels, 1f);

    /// <param name="output">Left and right by turns.</param>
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

            // The mean of the levels is at its lowest exactly when the peak comes out.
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
