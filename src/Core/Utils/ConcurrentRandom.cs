namespace Core.Utils;

public static class ConcurrentRandom
{
    /// <summary>For any thread. The runtime keeps a generator for each.</summary>
    public static Random Instance => Random.Shared;
}
