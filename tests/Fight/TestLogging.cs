using System.Runtime.CompilerServices;
using Core.Logging;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace Fight.Tests;

internal sealed class TestLogging : ILoggerProvider
{
    public ILogger GetLogger(Type type) => NullLogger.Instance;

    [ModuleInitializer]
    internal static void Install() => LogManager.Initialize(new TestLogging());
}
