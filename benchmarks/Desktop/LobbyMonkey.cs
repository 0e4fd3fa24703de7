/*
 * Runs the real client without a window against a local server process, and drives both from one
 * loop. Each step waits for loading to end, performs a random action through the input devices,
 * and advances the game by fixed frames. Wait is the only place that steps the host, so it also
 * collects logged errors and notices a lobby without a screen. Note keeps the latest steps and
 * Report prints them with each new fault, whereas a screen that stays stuck throws and ends the
 * run. All data is in a temporary folder, which Dispose deletes.
 */
using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Client.App;
using Client.Profile;
using Client.Server;
using ContentBuilder;
using ContentBuilder.Assets;
using Core.Logging;
using Core.Rx;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Storage;
using Engine.Ui;
using Engine.Views;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Room;
using Game.Server.Definitions;
using Lobby.App;
using Microsoft.Extensions.Logging;
using Screens.Resources;
using ILoggerProvider = Core.Logging.ILoggerProvider;
using ServerProcess = Helpers.ServerProcess;

namespace Benchmarks.Desktop;

/// <summary>
/// Clicks, types and scrolls at random, mostly in the lobby, and much faster than a player. Now and then the connection breaks, or days pass.
/// Reports errors, screens that can't be left and wrong amounts, each with the steps that led there.
/// </summary>
internal sealed class LobbyMonkey : IDisposable
{
    /// <summary>
    /// Game seconds per frame. Wait sleeps for at least 1 ms per frame, so the game runs at most
    /// about 20 times as fast as real time.
    /// </summary>
    private const float FrameTime = 0.02f;
    private const int MatchSpeed = 40;
    private const int StepsToReport = 30;

    // In game time.
    private const float MaxEmptySeconds = 3f;

    /// <summary>
    /// Measured in real time, unlike the durations passed to Wait.
    /// </summary>
    private static readonly TimeSpan Timeout = TimeSpan.FromMinutes(2);

    // Parts of errors that are due to the missing window or a lost connection.
    private static readonly string[] Expected = ["The photo can't be taken", "Connection error", "Network_", "The operation has timed out"];

    // These buttons end the game or change the account.
    private static readonly string[] Avoided = ["Exit", "Delete", "Link"];

    /// <summary>
    /// Escape is listed twice, so it is chosen in 2 of 9 cases.
    /// </summary>
    private static readonly Key[] Keys = [Key.Escape, Key.Escape, Key.Enter, Key.Space, Key.Tab, Key.Left, Key.Right, Key.Up, Key.Down];

    /// <summary>
    /// The seed repeats the sequence of random numbers, but not necessarily the run, because the
    /// choices also depend on which buttons are present when the server has replied.
    /// </summary>
    private readonly Random _random;
    private readonly string _folder = Directory.CreateTempSubdirectory("kroble-monkey").FullName;
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly ErrorLog _errors = new();
    private readonly Queue<string> _steps = [];
    /// <summary>
    /// Counts by NameOf. Choose divides by them, so that rare buttons get their turn.
    /// </summary>
    private readonly Dictionary<string, int> _clicks = [];
    private readonly HashSet<string> _faults = [];
    /// <summary>
    /// The number of components at each checked visit to the title screen. Growth from the first to
    /// the last hints at objects that are never removed.
    /// </summary>
    private readonly List<int> _components = [];
    private readonly InterfacePictures _pictures;
    private readonly Preferences _preferences;
    private readonly GameClient _client;
    private readonly PlayedGame _game;
    private ServerProcess _server;
    /// <summary>
    /// How far the server's clock is ahead of the real one. It is kept here because each restart
    /// needs the sum of all jumps.
    /// </summary>
    private TimeSpan _timePassed;
    private float _emptySeconds;

    private LobbyMonkey(int seed)
    {
        _random = new Random(seed);
        // This has to be set before the player and the preferences are created, because both take
        // their paths from it.
        UserFolder.Path = Path.Combine(_folder, "client");
        LogManager.Initialize(_errors);
        RxExtensions.Initialize(new RxFacade());
        ViewTypes.Add(typeof(GameClient).Assembly);
        ViewTypes.Add(typeof(MetaRoom).Assembly);
        var source = ContentCompiler.FindFolder(AppContext.BaseDirectory);
        var content = ContentCompiler.Compile(source);
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        PlayedGame.AddPlayer(UserFolder.Path, Path.Combine(_folder, "server"), content.Host);
        _server = StartServer();
        // The server has compiled them.
        var compiled = Path.Combine(AppContext.BaseDirectory, "content");
        _pictures = new InterfacePictures(Path.Combine(compiled, AssetCompiler.Folder));
        _preferences = new Preferences(Path.Combine(UserFolder.Path, "preferences.json"));
        _client = new GameClient(new GameClientSetup(
            ViewLibrary.Load(Path.Combine(source, "views")),
            Path.Combine(compiled, GameContent.TextsFile),
            _preferences,
            new RxFacade(),
            typeof(MetaRoom).Assembly)
        {
            ThemesFile = Path.Combine(source, "themes.json"),
        });
        _game = new PlayedGame(_client);
        Button.Clicked += OnClicked;
        _client.ShowLoading();
        // The server has chosen its own port, so the address is known only after it has started.
        var address = _server.Http.ToString().TrimEnd('/');
        _client.Launch(new GameConfig(address, address));
    }

    public static void Run(int steps, int seed)
    {
        using var monkey = new LobbyMonkey(seed);
        for (var step = 1; step <= steps; step++)
        {
            monkey.WaitWhileLoading();
            monkey.Act();
            // Most waits are too short for screens to settle, so that clicks also hit the game in
            // the middle of transitions. One in four lasts 1.5 seconds, or about 75 frames.
            monkey.Wait(monkey._random.Next(4) == 0 ? 1.5f : 0.1f);
            if (monkey._random.Next(60) == 0)
                monkey.GoHome();
            if (monkey._random.Next(500) == 0)
                monkey.CutConnection();
            if (monkey._random.Next(1000) == 0)
                monkey.LetTimePass();
            if (step % 1000 == 0 || step == steps)
            {
                Console.WriteLine(
                    $"{step} steps, {monkey._clicks.Values.Sum()} clicks on {monkey._clicks.Count} buttons, {monkey._faults.Count} faults. "
                    + $"Components in the lobby: {monkey._components.FirstOrDefault()} at first, {monkey._components.LastOrDefault()} now");
            }
        }
    }

    public void Dispose()
    {
        // The event is static and would keep this object alive. The server is disposed after the
        // client and before the folder is deleted, because its data is in there.
        Button.Clicked -= OnClicked;
        _client.Dispose();
        _preferences.Dispose();
        _pictures.Dispose();
        _host.Dispose();
        _server.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// The control must be on a canvas that has a camera.
    /// </summary>
    private static Vector2 PlaceOf(UiComponent control) =>
        control.SceneObject.GetComponentInParent<Canvas>()!.Camera!.WorldToScreen(control.RectTransform.WorldArea.Center);

    private static bool CanReach(UiComponent control)
    {
        var hits = new List<Graphic>();
        EventSystem.Raycast(PlaceOf(control), hits);
        // Only the first hit counts, so a button whose centre is covered by a message or another
        // screen can't be reached. A graphic inside the button, such as its label, is fine.
        return hits.Count > 0 && hits[0].Transform.IsInside(control.Transform);
    }

    private static List<Button> FindButtons() => [.. KeyboardFocus.Controls.OfType<Button>().Where(static button =>
        button.IsInteractable && !Avoided.Contains(button.SceneObject.Name) && CanReach(button))];

    /// <summary>
    /// Port 0 lets the system choose a free port. Blocks until the server has started.
    /// </summary>
    private ServerProcess StartServer(int port = 0) => ServerProcess.StartAsync(
        Path.Combine(_folder, "server"),
        "--speed", $"{MatchSpeed}",
        "--listen", $"127.0.0.1:{port}",
        "--clock", (DateTime.UtcNow + _timePassed).ToString("s", CultureInfo.InvariantCulture)).GetAwaiter().GetResult();

    private void Act()
    {
        var place = new Vector2(_random.Next(GameWindow.Width), _random.Next(GameWindow.Height));
        // Of 20 numbers, 14 click a button, one each types, drags and scrolls, and three press a
        // key. If there is no reachable button or input field, the guard fails and a key is
        // pressed instead, so each step does something.
        switch (_random.Next(20))
        {
            case < 14 when FindButtons() is { Count: > 0 } buttons:
                var button = Choose(buttons);
                Touch(PlaceOf(button));
                // Players are impatient.
                if (_random.Next(10) == 0)
                    Touch(PlaceOf(button));
                break;
            case 14 when KeyboardFocus.Controls.OfType<InputField>().FirstOrDefault(CanReach) is { } field:
                // The touch gives the field the focus before the text is typed.
                Touch(PlaceOf(field));
                InputDevices.Type(_random.Next(2) == 0 ? "Ünï 1" : "ABCDEF");
                break;
            case 15:
                Note($"drags from {place}");
                // The end may be outside the window.
                Touch(place, place + new Vector2(_random.Next(-400, 400), _random.Next(-300, 300)));
                break;
            case 16:
                InputDevices.MoveMouse(place);
                InputDevices.Scroll(_random.Next(-5, 6));
                break;
            default:
                Press(Keys[_random.Next(Keys.Length)]);
                break;
        }
    }

    /// <summary>Prefers buttons that were rarely clicked, and those that don't lead back.</summary>
    private Button Choose(List<Button> buttons) => buttons.MaxBy(button =>
        _random.NextDouble() / (1 + _clicks.GetValueOrDefault(NameOf(button))) * (button.Key == Key.Escape ? 0.2 : 1.0))!;

    /// <summary>
    /// Climbs until at most two ancestors are left, and takes that object as the screen. In
    /// Root/Canvas/TitleScreen/Panel/Play, the button Play climbs to TitleScreen, which gives
    /// "TitleScreen/Panel/Play". Buttons in similar rows of a list share a name, and so a count.
    /// </summary>
    private static string NameOf(Button button)
    {
        var screen = button.Transform;
        while (screen.Parent?.Parent?.Parent is not null)
            screen = screen.Parent;
        return $"{screen.SceneObject.Name}/{button.Transform.Parent!.SceneObject.Name}/{button.SceneObject.Name}";
    }

    /// <summary>
    /// Without a second place this is a click, otherwise a drag. There is a frame after each
    /// change, because the game would otherwise not see the finger down, moved and lifted as
    /// separate states.
    /// </summary>
    private void Touch(Vector2 from, Vector2? to = null)
    {
        InputDevices.Touch(0, from);
        Wait(FrameTime);
        InputDevices.Touch(0, to ?? from);
        Wait(FrameTime);
        InputDevices.Lift(0);
        Wait(FrameTime);
    }

    private void Press(Key key)
    {
        // Noted before the key is pressed, so that the step names the screen on which it happened.
        Note($"presses {key}");
        PlayedGame.Press(key);
        Wait(FrameTime);
    }

    /// <summary>Closes all screens, and checks the title screen.</summary>
    private void GoHome()
    {
        if (!_game.IsInLobby)
            return;
        Note("goes home");
        var start = Stopwatch.GetTimestamp();
        // GoBack proceeds only as it is enumerated, so each of its steps gets a frame in which the
        // game can react.
        foreach (var _ in _game.GoBack())
        {
            Wait(FrameTime);
            // The connection may be lost meanwhile.
            if (!_game.IsInLobby)
                return;
            if (Stopwatch.GetElapsedTime(start) > Timeout)
                throw new InvalidOperationException($"{_game.Screen?.SceneObject.Name} can't be left. {Describe()}");
        }
        // Until all gains have flown to their counters.
        Wait(5f);
        // During the wait, the connection may have been lost or another screen may have opened.
        // The checks below apply only to the title screen.
        if (!_game.IsInLobby || _game.Screen?.SceneObject.Name != "TitleScreen")
            return;
        if (!FindButtons().Exists(static button => button.SceneObject.Name == "Play"))
            Report("The battle button can't be clicked");
        foreach (var (panel, resource) in new[] { ("SoftCurrencyPanel", ResourceType.Krobles), ("HardCurrencyPanel", ResourceType.GoldKrobles) })
        {
            // The label is found by the name of its parent. If there is none, null differs from
            // any amount and is reported too. A resource that the profile lacks counts as 0.
            var shown = SceneManager.FindComponents<Label>().Find(label => label.Transform.Parent?.SceneObject.Name == panel)?.Text;
            var owned = _client.Get<IUserProfileController>().Resources.GetValueOrDefault(resource);
            if (shown != $"{owned}")
                Report($"The top bar shows {shown} {resource} instead of {owned}");
        }
        // Counted only here, so that the numbers belong to the same screen and can be compared.
        _components.Add(SceneManager.FindComponents<Component>(includeInactive: true).Count);
    }

    private void CutConnection()
    {
        Note("loses the connection");
        // The following steps deal with the result: WaitWhileLoading also returns when a message
        // offers a button.
        _client.Get<ConnectionAdapter>().DisconnectFromServer();
    }

    /// <summary>Restarts the server a few seconds before the end of a day, which may also be the end of a championship or season.</summary>
    private void LetTimePass()
    {
        var now = DateTime.UtcNow + _timePassed;
        // The new time is 20 seconds before a midnight. If it is 15:00 and the random number is 1,
        // the clock moves on by 8:59:40 to 23:59:40 of the same day; with 2 it is the same time on
        // the next day.
        _timePassed += now.Date.AddDays(_random.Next(1, 30)).AddSeconds(-20) - now;
        Note($"waits until {DateTime.UtcNow + _timePassed:s}");
        // An exit code other than 0 is a fault, but the run goes on with a new server.
        if (_server.Stop() is not 0 and var code)
            Report($"The server has ended with {code}");
        _server.Dispose();
        // The client keeps the address from its launch, so the new server must listen on the same
        // port.
        _server = StartServer(_server.Http.Port);
    }

    private void WaitWhileLoading()
    {
        // Messages about a lost connection are above the loading screen.
        for (var start = Stopwatch.GetTimestamp(); !_game.IsShown && FindButtons().Count == 0;)
        {
            Wait(FrameTime);
            if (Stopwatch.GetElapsedTime(start) > Timeout)
                throw new InvalidOperationException($"The loading screen doesn't close. {Describe()}");
        }
    }

    private void Wait(float seconds)
    {
        for (; seconds > 0f; seconds -= FrameTime)
        {
            // The server replies in real time, and disconnects clients that send too much.
            Thread.Sleep(1);
            _host.Step(FrameTime);
            // Only an uninterrupted gap counts: an open screen or leaving the lobby sets it back
            // to 0. Short gaps between two screens are normal.
            _emptySeconds = _game.IsInLobby && _game.Screen is null ? _emptySeconds + FrameTime : 0f;
            if (_emptySeconds > MaxEmptySeconds)
                Report("No screen is open");
            // Errors are taken after each frame, so the steps printed with them are those that
            // came just before.
            foreach (var error in _errors.Take().Where(static error => !Expected.Any(error.Contains)))
                Report(error);
        }
    }

    private void OnClicked(Button button)
    {
        var name = NameOf(button);
        // Counts clicks that a button has received, not attempts, so a touch that missed doesn't
        // make the button less likely.
        _clicks[name] = _clicks.GetValueOrDefault(name) + 1;
        Note($"clicks {name} \"{button.SceneObject.GetComponentInChildren<Label>()?.Text}\"");
    }

    private void Note(string step)
    {
        // The room and screen are those at the time of the call, as they may differ when the step
        // is printed.
        _steps.Enqueue($"{_client.RoomController.Room?.Type}, {_game.Screen?.SceneObject.Name}: {step}");
        if (_steps.Count > StepsToReport)
            _steps.Dequeue();
    }

    private void Report(string fault)
    {
        // A fault is identified by its whole text. One that lasts for many frames is printed once,
        // but errors that differ in a number count separately.
        if (_faults.Add(fault))
            Console.WriteLine($"{fault}\n{Describe()}");
    }

    private string Describe() => $"The last steps:\n  {string.Join("\n  ", _steps)}";

    /// <summary>Records the errors of all threads.</summary>
    private sealed class ErrorLog : ILogger, ILoggerProvider
    {
        private readonly List<string> _errors = [];

        public ILogger GetLogger(Type type) => this;

        public bool IsEnabled(LogLevel level) => level >= LogLevel.Error;

        public IDisposable? BeginScope<TState>(TState state)
            where TState : notnull => null;

        public void Log<TState>(LogLevel level, EventId id, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
        {
            // Callers may log without asking IsEnabled first.
            if (!IsEnabled(level))
                return;
            // Other threads log while the game's thread takes the errors.
            lock (_errors)
                _errors.Add($"{formatter(state, exception)} {exception}");
        }

        public string[] Take()
        {
            lock (_errors)
            {
                // Copying and clearing under one lock ensures that an error logged meanwhile is
                // neither lost nor returned twice. The caller can then go through the copy without
                // holding the lock.
                string[] taken = [.. _errors];
                _errors.Clear();
                return taken;
            }
        }
    }
}
