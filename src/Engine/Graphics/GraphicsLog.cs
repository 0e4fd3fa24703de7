namespace Engine.Graphics;

/// <summary>What can't be drawn is replaced by something visible and told once, not in every frame.</summary>
internal static class GraphicsLog
{
    private static readonly HashSet<string> Told = [];

    public static void ErrorOnce(string message)
    {
        lock (Told)
        {
            if (!Told.Add(message))
                return;
        }
        EngineLog.Error(typeof(GraphicsLog), message);
    }
}
