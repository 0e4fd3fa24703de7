using Microsoft.Extensions.Logging;

namespace Core.Logging;

/// <summary>Logs a test message at each level, to check where they arrive.</summary>
public sealed class LogTest(ILogger logger)
{
    public void TestError() => logger.Error("This is test ERROR message");

    public void TestCritical() => logger.Fatal("This is test CRITICAL message");

    public void TestTrace() => logger.Trace("This is test TRACE message");

    public void TestDebug() => logger.Debug("This is test DEBUG message");

    public void TestInfo() => logger.Info("This is test INFO message");

    public void TestWarning() => logger.Warn("This is test WARNING message");
}
