using System.Runtime.CompilerServices;
using ContentBuilder;
using Core.Logging;
using Game.Common.Definitions;
using Game.Server.Definitions;
using GameServer.Matches;
using GameServer.Serving;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace GameServer.Tests;

/// <summary>The content as it is. All tests of the process share its definitions, so that none replaces them while others play.</summary>
internal static class TestContent
{
    private static readonly Lazy<(HostTable Host, ServedFiles Files)> Content = new(static () =>
    {
        var folder = Directory.CreateTempSubdirectory("kroble-content").FullName;
        var content = ContentCompiler.CompileTo(ContentCompiler.FindFolder(AppContext.BaseDirectory), folder);
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        var files = new ServedFiles(folder);
        Directory.Delete(folder, recursive: true);
        return (content.Host, files);
    });

    public static HostTable Host => Content.Value.Host;

    /// <summary>What clients download, without pictures and sounds.</summary>
    public static ServedFiles Files => Content.Value.Files;

    public static MatchFactory Load() => new(Host);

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
