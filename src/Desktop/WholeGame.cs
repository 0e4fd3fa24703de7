using System.Diagnostics;
using Client.App;
using Client.Platform;
using Client.Server;
using ContentBuilder;
using ContentBuilder.Assets;
using Core.Client.UI;
using Core.Client.Vellum.UI.Extensions;
using Core.Logging;
using Core.Rx.IoC;
using Engine.Hosting;
using Engine.Storage;
using Engine.Views;
using Game.Common.Entities.Room;
using Game.Server.Definitions;
using GameServer.Matches;
using GameServer.Serving;
using Lobby.App;
using Screens.Resources;

namespace Desktop;

/// <summary>The game for players. It starts a local server, unless the options name another one.</summary>
internal static class WholeGame
{
    /// <param name="isOver">Returns whether to quit the game. Checked before each frame after the launch, for programs that play it.</param>
    public static void Play(Options options, IRxFacade rxFacade, LogConfiguration logging, Predicate<GameClient>? isOver = null)
    {
        using var instanceLock = InstanceLock.TryTake(options.Server ?? (options.Mode is null ? "server" : "trial"));
        // A second window only shows a message, and its short record must not replace the one that speeds up the next start.
        KnownMethods.Prepare(instanceLock is null ? "message" : "start");
        var (source, compiled) = (ContentCompiler.FindFolder(AppContext.BaseDirectory), Path.Combine(AppContext.BaseDirectory, "content"));
        var compilerLock = CompilerLock.TakeAsync(compiled).GetAwaiter().GetResult();
        // The server starts in parallel, as far as it can without the content.
        using var server = instanceLock is not null && options.Server is null ? new ServerProcess(options.Mode, options.Character) : null;
        var addressSearch = options.Server is { } address ? GameConfig.FindAsync(address) : null;
        // Opening a window takes almost half a second. Everything that doesn't need it is loaded in parallel.
        var progress = 0f;
        var making = Task.Run(() => Make(source, compiled, compilerLock, options, done => progress = done));
        var building = Task.Run(() => Build(source, compiled, options, rxFacade, logging, path => making.GetAwaiter().GetResult().Assets.Restore(path)));
        using var game = new GameHost(new HostOptions { Title = "Kroble Arena" });
        var (preferences, built) = building.GetAwaiter().GetResult();
        // Disposed after the client, which may still store values when it is disposed.
        using var remembered = preferences;
        using var client = built;
        DrawingScreen.ShowWhile(game, making, client, Path.Combine(compiled, AssetCompiler.Folder), () => progress);
        // The player has closed the window. The next start compiles the rest.
        if (!making.IsCompleted)
            return;
        var (made, rules) = making.GetAwaiter().GetResult();
        using var assets = made;
        WindowIcon.Show();
        client.ShowLoading();
        var clock = Stopwatch.StartNew();
        var config = instanceLock is null ? LeadToOtherWindow(game, client, IsTimeUp)
            : addressSearch is not null ? WaitFor(addressSearch, game, IsTimeUp)
            : WaitFor(server!, game, client, IsTimeUp);
        if (config is not null)
        {
            client.Get<IVellumAppAdapter>().LaunchLink = options.Link;
            client.Launch(config);
            Run(game, client, rules, () => IsTimeUp() || isOver?.Invoke(client) == true);
        }
        if (options.Picture is null)
            return;
        Screenshot.Take(options.Picture);
        game.Step(0f);

        bool IsTimeUp() => clock.Elapsed > options.EndAfter;
    }

    /// <returns>Null, because the player uses the other window.</returns>
    private static GameConfig? LeadToOtherWindow(GameHost game, GameClient client, Func<bool> isTimeUp)
    {
        LogManager.GetLogger(typeof(WholeGame)).Info("The game is already running in another window");
        client.Get<IUIManager>().SystemMessage("GAME_OPEN_TITLE", "GAME_OPEN_MESSAGE").WithButton("BUTTON_OKAY_TEXT", GameWindow.Close, isHighlighted: true);
        game.Run(isTimeUp);
        return null;
    }

    /// <summary>Waits for the address of a server. Finding it by name may take seconds.</summary>
    private static GameConfig? WaitFor(Task<GameConfig> addressSearch, GameHost game, Func<bool> isTimeUp)
    {
        game.Run(() => addressSearch.IsCompleted || isTimeUp());
        return addressSearch.IsCompleted ? addressSearch.Result : null;
    }

    /// <returns>The address of the server, or null if the player has closed the window or the time is up.</returns>
    private static GameConfig? WaitFor(ServerProcess server, GameHost game, GameClient client, Func<bool> isTimeUp)
    {
        var isFailureShown = false;
        game.Run(() =>
        {
            if (server.HasFailed && !isFailureShown)
            {
                isFailureShown = true;
                ShowServerFailure(client.Get<IUIManager>(), server.Reason, () =>
                {
                    isFailureShown = false;
                    server.TryAgain();
                });
            }
            return server.Config is not null || isTimeUp();
        });
        return server.Config;
    }

    private static void Run(GameHost game, GameClient client, HostTable rules, Func<bool> isTimeUp)
    {
        Task? rehearsal = null;
        game.Run(() =>
        {
            if (client.RoomController.Room is { Type: not RoomTypeCode.Meta })
                KnownMethods.Prepare("match");
            // The rehearsal starts when the lobby has appeared. A match that was started directly needs everything at once anyway.
            if (rehearsal is null && client.RoomController.Room is { } room && (room.Type != RoomTypeCode.Meta || !client.Get<IGamePreloader>().IsVisible))
            {
                LogManager.GetLogger(typeof(WholeGame)).Info(
                    $"{room.Type} shown after {(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds:0.00} s");
                // Compile what the first clicks in the lobby need before the rehearsal takes all processors.
                KnownMethods.Prepare("lobby");
                rehearsal = Rehearsal.Begin(rules);
            }
            return isTimeUp();
        });
    }

    private static (GameAssets Assets, HostTable Rules) Make(
        string source, string compiled, IDisposable compilerLock, Options options, Action<float> onProgress)
    {
        using (compilerLock)
        {
            var content = ContentCompiler.CompileTo(source, compiled);
            // Mistakes are reported here, before the server fails because of them or the game continues without its settings.
            ServerSettings.Read(source);
            ScriptableConfigHolder.Check(Path.Combine(source, "settings.json"));
            if (options.Mode is { } mode)
                new MatchFactory(content.Host).GetMode(mode);
            if (options.Character is { } character)
                MatchFactory.GetCharacter(content.Definitions.CharacterDefs, character);
            return (new GameAssets(source, GameAssets.Make(source, compiled, content.Definitions, onProgress), content.Definitions), content.Host);
        }
    }

    private static (Preferences Preferences, GameClient Client) Build(
        string source, string compiled, Options options, IRxFacade rxFacade, LogConfiguration logging, Action<string> restoreBundle)
    {
        var reading = Task.Run(() =>
        {
            var views = ViewLibrary.Load(
                Path.Combine(source, "views"), static error => LogManager.GetLogger<ViewLibrary>().Error("Skipped an invalid part of the interface", error));
            // This searches all classes, which takes as long as reading everything else.
            views.GetScreens(views.Layers);
            return views;
        });
        var services = ServiceSettings.Read(Path.Combine(source, "services.json"));
        logging.ReportTo(services.ErrorReports);
        var preferences = new Preferences(Path.Combine(UserFolder.Path, "preferences.json"));
        return (preferences, new GameClient(new GameClientSetup(
            reading.GetAwaiter().GetResult(), Path.Combine(compiled, GameContent.TextsFile), preferences, rxFacade, typeof(MetaRoom).Assembly)
        {
            Content = new ContentConfig
            {
                IsLocal = options.Packs is null,
                TestPacksDirPath = options.Packs ?? Path.Combine(compiled, AssetCompiler.Folder),
                RestoreBundle = restoreBundle,
            },
            ThemesFile = Path.Combine(source, "themes.json"),
            Services = services,
        }));
    }

    private static void ShowServerFailure(IUIManager uiManager, string? reason, Action tryAgain) => uiManager
        .SystemMessage("ERROR_SERVERDISCOVERY_NO_SERVERS_TITLE", reason ?? "ERROR_SERVERDISCOVERY_NO_SERVERS_MESSAGE")
        .WithButton("ERROR_MESSAGEBOX_BUTTON_RETRY", tryAgain, isHighlighted: true);
}
