using System.Runtime.CompilerServices;
using ContentBuilder;
using Core.Logging;
using Game.Common.Definitions;
using Game.Server.Definitions;
using GameServer.Matches;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace GameServer.Tests;

/// <summary>The content as it is. All tests of the process share its definitions, so that none replaces them while others play.</summary>
internal static class TestContent
{
    private static readonly Lazy<HostTable> Table = new(static () =>
    {
        var content = ContentCompiler.Compile(ContentCompiler.FindFolder(AppContext.BaseDirectory));
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        return content.Host;
    });

    public static HostTable Host => Table.Value;

    public static MatchFactory Load() => new(Table.Value);

    [ModuleInitializer]
    internal static void Install()
    {
        LogManager.Initialize(new NoLogging());
        // Whole matches are played on the threads of the pool, while other tests wait there for answers of their servers.
        ThreadPool.SetMinThreads(64, 64);
    }

    private sealed class NoLogging : ILoggerProvider
    {
        public ILogger GetLogger(Type type) => NullLogger.Instance;
    }
}
