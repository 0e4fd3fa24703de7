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

/// <summary>The content of the game. All tests share its definitions, so that none replaces them while others are running.</summary>
internal static class TestContent
{
    private static readonly Lazy<(HostTable Rules, ServedFiles Files)> Content = new(static () =>
    {
        var folder = Directory.CreateTempSubdirectory("kroble-content").FullName;
        var content = ContentCompiler.CompileTo(ContentCompiler.FindFolder(AppContext.BaseDirectory), folder);
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        var files = new ServedFiles(folder);
        Directory.Delete(folder, recursive: true);
        return (content.Host, files);
    });

    public static HostTable Rules => Content.Value.Rules;

    /// <summary>The files for clients, without pictures and sounds.</summary>
    public static ServedFiles Files => Content.Value.Files;

    public static MatchFactory Load() => new(Rules);

    [ModuleInitializer]
    internal static void Install()
    {
        LogManager.Initialize(new NoLogging());
        // Whole matches run on pool threads, while other tests block some of them until the server replies.
        ThreadPool.SetMinThreads(64, 64);
    }

    private sealed class NoLogging : ILoggerProvider
    {
        public ILogger GetLogger(Type type) => NullLogger.Instance;
    }
}
