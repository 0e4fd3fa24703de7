using Benchmarks.GameServer;

/// <summary>The runtime finds it by this name.</summary>
internal static class StartupHook
{
    public static void Initialize() => ServerWatch.Begin();
}
