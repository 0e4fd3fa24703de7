using Core.Logging;

namespace Engine;

/// <summary>Errors that the engine catches. They must never be lost, so they go to the console when no logging is set up.</summary>
internal static class EngineLog
{
    public static void Error(Type source, string message, Exception? exception = null)
    {
        if (LogManager.IsInitialized)
            LogManager.GetLogger(source).Error(message, exception);
        else
            Console.Error.WriteLine($"{message} {exception}");
    }
}
