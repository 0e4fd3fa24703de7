using Core.Logging;

namespace Engine;

/// <summary>The log of the engine. Errors must never get lost, so they are written to the console if no logging is set up.</summary>
internal static class EngineLog
{
    public static void Info(Type source, string message)
    {
        if (LogManager.IsInitialized)
            LogManager.GetLogger(source).Info(message);
    }

    public static void Error(Type source, string message, Exception? exception = null)
    {
        if (LogManager.IsInitialized)
            LogManager.GetLogger(source).Error(message, exception);
        else
            Console.Error.WriteLine($"{message} {exception}");
    }
}
