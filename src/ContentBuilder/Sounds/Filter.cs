namespace ContentBuilder.Sounds;

internal enum Pass
{
    Low,
    High,
    Band,
    Shelf,
}

/// <summary>A state variable filter, which stays stable while its frequency changes.</summary>
internal sealed class Filter(Pass pass, double q = .7)
{
    private double _first;
    private double _second;
    private double _frequency;
    private double _damping;
    private double _share;
    private double _lift;

    /// <param name="hertz">The cutoff or centre frequency.</param>
    /// <param name="gain">The gain above the frequency, in decibels, for a shelf.</param>
    public Filter Tune(double hertz, double gain = 0)
    {
        _lift = Math.Pow(10, gain / 40);
        _frequency = Math.Tan(Math.PI * Math.Clamp(hertz, 10, 18_000) / Layer.Rate) * Math.Sqrt(_lift);
        _damping = 1 / q;
        _share = 1 / (1 + _frequency * (_frequency + _damping));
        return this;
    }

    public double Next(double value)
    {
        var middle = _share * (_first + _frequency * (value - _second));
        var low = _second + _frequency * middle;
        (_first, _second) = (2 * middle - _first, 2 * low - _second);
        return pass switch
        {
            Pass.Low => low,
            Pass.High => value - _damping * middle - low,
            Pass.Band => _damping * middle,
            _ => _lift * _lift * value + _damping * (1 - _lift) * _lift * middle + (1 - _lift * _lift) * low,
        };
    }
}
