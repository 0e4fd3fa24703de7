using System.Diagnostics;
using Client.App;
using Client.Platform;
using Client.Platform.Logging;
using ContentBuilder;
using Core.Logging;
using Core.Rx;
using Desktop;
using Engine;
using Engine.Input;
using Engine.Storage;
using Engine.Ui;
using Engine.Views;
using Game.Common.Definitions;
using Game.Common.Entities.Room;
using Game.Server.Definitions;
using Lobby.App;
using ServerProcess = Helpers.ServerProcess;

namespace Benchmarks.Desktop;

/// <summary>
/// The game as players have it, in a window, with simulated clicks and a profile that is weeks old. Needs a screen: xvfb-run makes one.
/// </summary>
internal sealed class PlayedGame(GameClient client)
{
    private const int Finger = 0;
    private const string Player = "player";
    private const string Lobby = "TitleScreen";

    // The layers of the screens that players open, from bottom to top. The others contain hints, notices and the like.
    private static readonly string[] Layers = ["Main", "Stack", "StackPopups", "StackDialogs"];

    // Rewards have to be looked at, and result screens close with other keys than the rest.
    private static readonly Key[] KeysToGoBack = [Key.Escape, Key.Space, Key.Enter];

    private Canvas? _canvas;

    public GameClient Client { get; } = client;

    /// <summary>Whether no loading screen covers the game.</summary>
    public bool IsShown => !Client.Get<IGamePreloader>().IsVisible;

    public bool IsInLobby => IsShown && Client.RoomController.Room is { Type: RoomTypeCode.Meta };

    /// <summary>The topmost screen.</summary>
    public Transform? Screen
    {
        get
        {
            _canvas ??= SceneManager.FindComponents<Canvas>().Find(static canvas => canvas.SceneObject.Name == "Game");
            for (var i = Layers.Length - 1; i >= 0; i--)
            {
                var screens = _canvas!.Transform.Find(Layers[i])!.Children;
                for (var screen = screens.Count - 1; screen >= 0; screen--)
                {
                    if (screens[screen].SceneObject.IsActive)
                        return screens[screen];
                }
            }
            return null;
        }
    }

    /// <param name="speed">How many times as fast as normal the matches run.</param>
    /// <param name="play">What the player does, in steps of one frame. The game ends after the last one.</param>
    public static void Run(int speed, Func<PlayedGame, IEnumerable<bool>> play)
    {
        // The folder is kept, so that further runs are like those of a player who has played before: the runtime remembers its methods.
        UserFolder.Path = Path.Combine(AppContext.BaseDirectory, "visitor");
        var store = Directory.CreateTempSubdirectory("kroble-visit").FullName;
        using var logging = new LogConfiguration();
        LogManager.Initialize(new LogFrameworkLoggerProvider());
        var content = ContentCompiler.Compile(ContentCompiler.FindFolder(AppContext.BaseDirectory));
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        AddPlayer(UserFolder.Path, store, content.Host);
        using var server = ServerProcess.StartAsync(store, "--speed", $"{speed}").GetAwaiter().GetResult();
        var rxFacade = new RxFacade();
        RxExtensions.Initialize(rxFacade);
        ViewTypes.Add(typeof(GameClient).Assembly);
        ViewTypes.Add(typeof(MetaRoom).Assembly);
        IEnumerator<bool>? steps = null;
        WholeGame.Play(
            Options.Parse(["--server", server.Http.Authority]), rxFacade, logging,
            client => !(steps ??= play(new PlayedGame(client)).GetEnumerator()).MoveNext());
        server.Stop();
        Directory.Delete(store, recursive: true);
    }

    /// <summary>Adds a player who has played for weeks, and stores the token with which the client will sign in as this player.</summary>
    /// <param name="folder">The client's folder for the data of its user.</param>
    /// <param name="store">The folder of the server's store.</param>
    public static void AddPlayer(string folder, string store, HostTable rules)
    {
        GameServer.RegularPlayers.Add(Directory.CreateDirectory(store).FullName, rules, [Player]);
        using var preferences = new Preferences(Path.Combine(folder, "preferences.json"));
        preferences.SetString("ProviderToken_Device", Player);
    }

    /// <summary>Returns the buttons of the topmost screen that can be clicked.</summary>
    public List<Button> FindButtons()
    {
        var buttons = new List<Button>();
        Screen?.SceneObject.GetComponentsInChildren(buttons);
        return buttons.FindAll(static button => button.IsInteractable);
    }

    /// <summary>Clicks a button, which reacts in the next frame.</summary>
    public static IEnumerable<bool> Click(Button button)
    {
        var position = button.SceneObject.GetComponentInParent<Canvas>()!.Camera!.WorldToScreen(button.RectTransform.WorldArea.Center);
        InputDevices.Touch(Finger, position);
        yield return true;
        InputDevices.Lift(Finger);
    }

    public static void Press(Key key)
    {
        InputDevices.Press(key);
        InputDevices.Release(key);
    }

    /// <summary>Closes screens until the lobby or the wanted screen is on top.</summary>
    public IEnumerable<bool> GoBack(Transform? wanted = null)
    {
        var keyIndex = 0;
        while (!IsInLobby || Screen is not { } screen || (screen != wanted && screen.SceneObject.Name != Lobby))
        {
            var before = Screen;
            if (IsShown)
                Press(KeysToGoBack[keyIndex]);
            foreach (var _ in Wait(0.3f))
                yield return true;
            keyIndex = Screen == before ? (keyIndex + 1) % KeysToGoBack.Length : 0;
        }
    }

    public static IEnumerable<bool> Wait(float seconds)
    {
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start).TotalSeconds < seconds;)
            yield return true;
    }
}
