namespace Engine.Graphics;

/// <summary>Logs each drawing error once instead of in every frame.</summary>
internal static class GraphicsLog
{
    private static readonly HashSet<string> Logged = [];

    public static void ErrorOnce(string message)
    {
        lock (Logged)
        {
            if (!Logged.Add(message))
                return;
        }
        EngineLog.Error(typeof(GraphicsLog), message);
    }
}
