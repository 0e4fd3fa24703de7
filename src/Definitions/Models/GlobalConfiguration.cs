namespace Game.Common.Definitions.Models;

/// <summary>The fixed tick rate of all matches.</summary>
public static class GlobalConfiguration
{
    public static FpsConfig Shared { get; } = new();
}

public class FpsConfig
{
    public int ServerFps = 10;
    public int TickDurationMs = 100;

    public float TickSeconds => TickDurationMs / 1000f;
}
