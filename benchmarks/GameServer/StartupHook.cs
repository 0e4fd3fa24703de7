using Benchmarks.GameServer;

/// <summary>The hook that the runtime calls when a program starts. The name is required.</summary>
internal static class StartupHook
{
    public static void Initialize() => ServerWatch.Begin();
}
