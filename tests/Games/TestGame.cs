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
using GameServer.Tests;
using Lobby.App;
using Lobby.Championships;
using Microsoft.Data.Sqlite;

namespace Games.Tests;

/// <summary>The whole game without a window: the client in this process, the server in one of its own. Each has a new player.</summary>
internal sealed class TestGame : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(3);

    // The first start after a build draws all pictures, which takes its time on a busy machine.
    private static readonly TimeSpan PatienceWithServer = TimeSpan.FromMinutes(10);

    private const string LostLine = "Try again";
    private const string Climbing = "You are climbing!";
    private const string PresentOfTheDay = "Every day";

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

    /// <summary>Starts both and waits for the lobby.</summary>
    public static TestGame Start(params string[] serverOptions)
    {
        var game = new TestGame(serverOptions);
        game.WaitForLobby();
        return game;
    }

    /// <summary>Starts both, and a match at once.</summary>
    public static TestGame StartMatch(GameModeCode mode, params string[] serverOptions) => new(["--match", $"{(int)mode}", .. serverOptions]);

    /// <summary>
    /// Screens open below the loading screen, where no click reaches them yet. The present of the day comes before the lobby; otherwise
    /// whoever has climbed in the championship sees that first.
    /// </summary>
    public void WaitForLobby()
    {
        WaitFor(() => (IsShown("PLAY") || IsShown(PresentOfTheDay)) && !Client.Get<IGamePreloader>().IsVisible, "The lobby");
        if (IsShown(PresentOfTheDay))
        {
            Press(Key.Escape);
            WaitFor("PLAY");
            // One thing at a time: the championship waits until the lobby appears again.
            return;
        }
        // The room is entered within these frames. The server tells at once who has climbed, and answers later requests after that.
        for (var i = 0; i < 5; i++)
            _host.Step(0.01f);
        var championship = Client.Get<IRoomController>().Room!.RequestContext<IChampionshipsContext>()!;
        var isTold = false;
        using var answer = championship.GetChampionshipInfo(withUsers: false, withDefs: false).Subscribe(_ => isTold = true);
        WaitFor(() => isTold, "The championship");
        if (!IsShown(Climbing) && (championship.ChampionshipPlaceChangedData is not { } change || change.PlaceNew >= change.PlaceOld))
            return;
        WaitFor(Climbing);
        Click("Great!");
        WaitFor(() => !IsShown(Climbing), "The lobby again");
    }

    public void StartServer(params string[] more) =>
        Server = ServerProcess.StartAsync(Path.Combine(_folder, "server"), [.. _serverOptions, .. more]).WaitAsync(PatienceWithServer).GetAwaiter().GetResult();

    /// <summary>What the server finds about its players when it starts again.</summary>
    /// <param name="path">In the saved player, such as "$.LastDay".</param>
    /// <param name="value">As JSON.</param>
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

    /// <summary>As if the player came back tomorrow, or his friend sat down there.</summary>
    public void RestartClient(string player = "somebody")
    {
        CloseClient();
        _preferences = ReadPreferences(player);
        Client = StartClient();
    }

    /// <summary>As if the player went to bed: until both start again, what the server keeps can be rewritten.</summary>
    public void Close()
    {
        CloseClient();
        Assert.Equal(0, Server!.Stop());
    }

    /// <summary>Nobody clicks through the loading screen. Only what tells of a lost line lies above it.</summary>
    public void Click(string caption)
    {
        WaitFor(() => !Client.Get<IGamePreloader>().IsVisible || IsShown(LostLine), "The end of loading");
        ScreenInput.Click(_host, caption);
    }

    /// <summary>A button with a picture only.</summary>
    public void ClickOn(string name) => ScreenInput.Click(_host, SceneManager.Scenes.SelectMany(static scene => scene.Roots)
        .SelectMany(static root => root.SceneObject.GetComponentsInChildren<Button>())
        .Single(button => button.SceneObject.Name == name)
        .RectTransform);

    /// <summary>Whatever is there now.</summary>
    public void ClickAt(RectTransform target)
    {
        var camera = target.SceneObject.GetComponentInParent<Canvas>()!.Camera!;
        InputDevices.MoveMouse(camera.WorldToScreen(target.WorldArea.Center));
        InputDevices.Press(Key.MouseLeft);
        _host.Step(0.02f);
        InputDevices.Release(Key.MouseLeft);
        _host.Step(0.02f);
    }

    /// <summary>The server has a moment to answer.</summary>
    public void Run(float seconds)
    {
        for (var time = 0f; time < seconds; time += 0.02f)
        {
            _host.Step(0.02f);
            Thread.Sleep(2);
        }
    }

    public void Press(Key key) => ScreenInput.Press(_host, key);

    /// <summary>Into the field that gets the keys.</summary>
    public void Type(string text)
    {
        InputDevices.Type(text);
        _host.Step(0.02f);
    }

    public bool IsShown(string text) => GetShownTexts().Contains(text);

    public void WaitFor(string text) => WaitFor(() => IsShown(text), $"\"{text}\" is shown");

    /// <summary>Lets the game run in real time.</summary>
    public void WaitFor(Func<bool> condition, string what)
    {
        for (var end = DateTime.UtcNow + Patience; !condition(); Thread.Sleep(5))
        {
            Assert.True(DateTime.UtcNow < end, $"{what}: never. {Describe()}");
            _host.Step(0.01f);
        }
    }

    private static IEnumerable<string> GetShownTexts() => SceneManager.Scenes.SelectMany(static scene => scene.Roots)
        .SelectMany(static root => root.SceneObject.GetComponentsInChildren<Label>())
        .Select(static label => ScreenInput.Read(label.Text));

    private string Describe() =>
        $"In {Client.RoomController.Room?.GetType().Name ?? "no room"} one reads: {string.Join(" | ", GetShownTexts())}\n{string.Join('\n', TestLog.Shared.Lines)}";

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
        // An offer has opened by itself not long ago: the next would lie over the buttons.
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
