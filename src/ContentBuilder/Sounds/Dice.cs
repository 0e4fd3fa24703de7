namespace ContentBuilder.Sounds;

/// <summary>Random numbers that are the same in every build.</summary>
internal sealed class Dice(string seed)
{
    private ulong _state = seed.Aggregate(14695981039346656037, static (hash, letter) => (hash ^ letter) * 1099511628211) | 1;

    /// <summary>Returns a number from -1 to 1.</summary>
    public double Next()
    {
        _state ^= _state << 13;
        _state ^= _state >> 7;
        _state ^= _state << 17;
        return (_state >> 11) / (double)(1UL << 52) - 1;
    }
}
