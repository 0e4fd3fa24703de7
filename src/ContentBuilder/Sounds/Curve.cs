namespace ContentBuilder.Sounds;

/// <summary>
/// A value that may change over time: 900, C5, 900>300, 900>300/.08>500/.2 (the seconds of each section), x2 (times the note that is played).
/// </summary>
internal sealed class Curve
{
    private readonly (double Value, double Seconds)[] _points;
    private readonly bool _isRelative;

    public Curve(string text, SoundLine line)
    {
        _isRelative = text.StartsWith('x');
        _points =
        [
            .. text.Split('>').Select(point => point.Split('/')).Select(point =>
                (line.ReadNumber(point[0].TrimStart('x')), point.Length > 1 ? line.ReadNumber(point[1]) : -1)),
        ];
    }

    public bool IsStill => _points.Length == 1;

    /// <param name="length">The length of the sound in seconds. Sections without a time get this length, divided by the number of sections.</param>
    /// <param name="note">The frequency of the note that is played, in hertz.</param>
    public double GetValue(double time, double length, double note)
    {
        var factor = _isRelative ? note : 1;
        for (var i = 1; i < _points.Length; i++)
        {
            var duration = _points[i].Seconds >= 0 ? _points[i].Seconds : length / (_points.Length - 1);
            var (from, to) = (_points[i - 1].Value, _points[i].Value);
            // The change is exponential, because that is how pitches are heard.
            if (time < duration)
                return factor * (from > 0 && to > 0 ? from * Math.Pow(to / from, time / duration) : from + (to - from) * time / duration);
            time -= duration;
        }
        return factor * _points[^1].Value;
    }
}
