namespace Core.Utils;

public static class ConcurrentRandom
{
    /// <summary>A thread-safe random number generator.</summary>
    public static Random Instance => Random.Shared;
}
