using Client.App;
using Client.Server;
using Core.Rx;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Storage;
using Engine.Ui;
using Engine.Views;
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Definitions;
using Lobby.App;
using Lobby.Championships;
using Microsoft.Data.Sqlite;

namespace Games.Tests;

/// <summary>The whole game without a window, with a new player: the client in this process, and the server in one of its own.</summary>
internal sealed class TestGame : IDisposable
{
    private static readonly TimeSpan Timeout = TimeSpan.FromMinutes(3);

    // The first start after a build compiles all pictures, which takes long on a busy machine.
    private static readonly TimeSpan ServerTimeout = TimeSpan.FromMinutes(10);

    private const string ConnectionLost = "Try again";
    private const string Climbing = "You are climbing!";
    private const string DailyGift = "Every day";

    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly string[] _serverOptions;
    private readonly GameConfig _config;
    private Preferences _preferences;
    private bool _isClosed;

    private TestGame(string[] serverOptions)
    {
        _serverOptions = serverOptions;
        UserFolder.Path = _folder;
        ViewTypes.Add(typeof(GameClient).Assembly);
        ViewTypes.Add(typeof(MetaRoom).Assembly);
        StartServer();
        var address = Server!.Http.ToString().TrimEnd('/');
        _config = new GameConfig(address, address);
        _preferences = ReadPreferences("somebody");
        Client = StartClient();
    }

    public GameClient Client { get; private set; }

    public ServerProcess? Server { get; private set; }

    /// <summary>Starts server and client, and waits for the lobby.</summary>
    public static TestGame Start(params string[] serverOptions)
    {
        var game = new TestGame(serverOptions);
        game.WaitForLobby();
        return game;
    }

    /// <summary>Starts server and client, and a match at once.</summary>
    public static TestGame StartMatch(GameModeCode mode, params string[] serverOptions) => new(["--match", $"{(int)mode}", .. serverOptions]);

    /// <summary>
    /// Waits until the lobby can be used: the loading screen blocks all clicks. Closes what is shown before the lobby, which is the daily gift or a
    /// better place in the championship.
    /// </summary>
    public void WaitForLobby()
    {
        WaitFor(() => (IsShown("PLAY") || IsShown(DailyGift)) && !Client.Get<IGamePreloader>().IsVisible, "The lobby");
        if (IsShown(DailyGift))
        {
            Press(Key.Escape);
            WaitFor("PLAY");
            // The championship waits for the next visit to the lobby.
            return;
        }
        // The client enters the room within these frames. The server reports a better place then, before it replies to the request below.
        for (var i = 0; i < 5; i++)
            _host.Step(0.01f);
        var championship = Client.Get<IRoomController>().Room!.RequestContext<IChampionshipsContext>()!;
        var hasReply = false;
        using var answer = championship.GetChampionshipInfo(withUsers: false, withDefs: false).Subscribe(_ => hasReply = true);
        WaitFor(() => hasReply, "The championship");
        if (!IsShown(Climbing) && (championship.ChampionshipPlaceChangedData is not { } change || change.PlaceNew >= change.PlaceOld))
            return;
        WaitFor(Climbing);
        Click("Great!");
        WaitFor(() => !IsShown(Climbing), "The lobby again");
    }

    public void StartServer(params string[] more) =>
        Server = ServerProcess.StartAsync(Path.Combine(_folder, "server"), [.. _serverOptions, .. more]).WaitAsync(ServerTimeout).GetAwaiter().GetResult();

    /// <summary>Changes the stored players while the server is stopped.</summary>
    /// <param name="path">The path in the stored player, such as "$.LastDay".</param>
    /// <param name="value">The new value, as JSON.</param>
    public void Rewrite(string path, string value)
    {
        using var store = new SqliteConnection($"Data Source={Path.Combine(_folder, "server", "players.db")};Pooling=False");
        store.Open();
        using var command = store.CreateCommand();
        command.CommandText = "UPDATE players SET save = json_set(save, $path, json($value))";
        command.Parameters.AddWithValue("$path", path);
        command.Parameters.AddWithValue("$value", value);
        Assert.True(command.ExecuteNonQuery() > 0);
    }

    /// <summary>Restarts the client, with the same player or another one.</summary>
    public void RestartClient(string player = "somebody")
    {
        CloseClient();
        _preferences = ReadPreferences(player);
        Client = StartClient();
    }

    /// <summary>Stops client and server. Until they are started again, the stored players can be changed.</summary>
    public void Close()
    {
        CloseClient();
        Assert.Equal(0, Server!.Stop());
    }

    /// <summary>Clicks a button by its caption when the loading screen has gone. Only the message about a lost connection is above it.</summary>
    public void Click(string caption)
    {
        WaitFor(() => !Client.Get<IGamePreloader>().IsVisible || IsShown(ConnectionLost), "The end of loading");
        // Some buttons ignore clicks in the first moment.
        Run(0.4f);
        ScreenInput.Click(_host, caption);
    }

    /// <summary>Clicks a button by the name of its object. Needed for buttons that only have a picture.</summary>
    public void ClickOn(string name) =>
        ScreenInput.Click(_host, SceneManager.FindComponents<Button>().Single(button => button.SceneObject.Name == name).RectTransform);

    /// <summary>Clicks the centre of an element.</summary>
    public void ClickAt(RectTransform target)
    {
        var camera = target.SceneObject.GetComponentInParent<Canvas>()!.Camera!;
        InputDevices.MoveMouse(camera.WorldToScreen(target.WorldArea.Center));
        InputDevices.Press(Key.MouseLeft);
        _host.Step(0.02f);
        InputDevices.Release(Key.MouseLeft);
        _host.Step(0.02f);
    }

    /// <summary>Runs the game for a while, and gives the server some time to reply.</summary>
    public void Run(float seconds)
    {
        for (var time = 0f; time < seconds; time += 0.02f)
        {
            _host.Step(0.02f);
            Thread.Sleep(2);
        }
    }

    public void Press(Key key) => ScreenInput.Press(_host, key);

    /// <summary>Types a text into the focused field.</summary>
    public void Type(string text)
    {
        InputDevices.Type(text);
        _host.Step(0.02f);
    }

    public bool IsShown(string text) => GetShownTexts().Contains(text);

    public void WaitFor(string text) => WaitFor(() => IsShown(text), $"\"{text}\" is shown");

    /// <summary>Runs the game in real time until a condition is met.</summary>
    public void WaitFor(Func<bool> condition, string what)
    {
        for (var end = DateTime.UtcNow + Timeout; !condition(); Thread.Sleep(5))
        {
            Assert.True(DateTime.UtcNow < end, $"{what}: timeout. {Describe()}");
            _host.Step(0.01f);
        }
    }

    private static IEnumerable<string> GetShownTexts() => SceneManager.FindComponents<Label>().Select(static label => ScreenInput.Read(label.Text));

    private string Describe() =>
        $"In {Client.RoomController.Room?.GetType().Name ?? "no room"}, texts: {string.Join(" | ", GetShownTexts())}\n"
        + string.Join('\n', TestLog.Shared.Lines);

    public void Dispose()
    {
        CloseClient();
        _host.Dispose();
        Server?.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private void CloseClient()
    {
        if (_isClosed)
            return;
        _isClosed = true;
        Client.Dispose();
        _preferences.Dispose();
    }

    private Preferences ReadPreferences(string player)
    {
        var preferences = new Preferences(Path.Combine(_folder, $"{player}.json"));
        // Pretends that a special offer was shown 2 minutes ago. Otherwise the next one would open and cover the buttons.
        preferences.SetString("OfferStateInfo", $$"""{"LastOfferPopupDateTime":"{{DateTime.UtcNow.AddMinutes(-2):O}}","LastShowedOfferId":91}""");
        return preferences;
    }

    private GameClient StartClient()
    {
        var client = new GameClient(new GameClientSetup(
            ViewLibrary.Load(Path.Combine(AppContext.BaseDirectory, "views")),
            Path.Combine(AppContext.BaseDirectory, "content", GameContent.TextsFile),
            _preferences,
            new RxFacade(),
            typeof(MetaRoom).Assembly,
            typeof(TestGame).Assembly));
        client.ShowLoading();
        client.Launch(_config);
        _isClosed = false;
        return client;
    }
}
