using System.Diagnostics;
using Screens.Events;
using Client.LocalMatch;
using ContentBuilder;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Desktop;
using Engine;
using Engine.Coroutines;
using Engine.Hosting;
using Engine.Views;
using Game.Common.Definitions;
using Game.Common.Helpers;
using Game.Server.Definitions;
using GameServer.Matches;

using var logging = new FileLogging();
LogManager.Initialize(logging);
AppDomainExceptionHandler.Initialize(firstChanceHandle: false);
var rxFacade = new RxFacade();
RxExtensions.Initialize(rxFacade);
try
{
    return Play(Options.Parse(args), rxFacade);
}
catch (ArgumentException exception)
{
    Console.Error.WriteLine($"{exception.Message}\n{Options.Usage}");
    return 2;
}
catch (Exception exception) when (exception is ContentException or InvalidOperationException)
{
    Console.Error.WriteLine(exception.Message);
    return 1;
}

static int Play(Options options, IRxFacade rxFacade)
{
    const long UserId = 1;
    var source = ContentCompiler.FindFolder(AppContext.BaseDirectory);
    var compiled = Path.Combine(AppContext.BaseDirectory, "content");
    var content = ContentCompiler.CompileTo(source, compiled);
    ViewTypes.Add(typeof(LocalMatchView).Assembly);
    var resources = new ScreenResources(
        ViewLibrary.Load(Path.Combine(source, "views")), new Texts(Path.Combine(compiled, GameContent.TextsFile)), rxFacade);
    BaseDataFacade.Instance.InitFromDto(content.Definitions);
    var factory = new MatchFactory(content.Host);
    var mode = factory.GetMode(options.Mode);
    var characters = BaseDataFacade.Instance.CharacterDefs.Values;
    var character = options.Character is null
        ? characters.MinBy(static known => known.Id)!
        : characters.FirstOrDefault(known => known.Name == options.Character)
            ?? throw new ArgumentException($"There is no character {options.Character}, but {string.Join(", ", characters.Select(static known => known.Name))}");

    using var game = new GameHost(new HostOptions { Title = "Kroble Arena" });
    using var coroutines = new VellumCoroutineManager(null, 16, 600, LogManager.GetLogger<ICoroutineManager>());
    using var events = new GameEventBus(coroutines);
    events.Initialize();
    GameEventSystemExtensions.Initialize(() => events);
    bool isAgainWanted;
    do
    {
        var user = MatchFactory.CreateParticipant(UserId, mode.GetTeamId(0), "You", character) with { IsDeveloper = true };
        var host = factory.Create(mode, Math.Clamp(options.Players ?? mode.PlayerCount, 1, MatchFactory.MaxPlayers), Random.Shared.Next(), user);
        var link = InMemoryLink.Join(host, UserId);
        using var runner = new MatchRunner(host);
        var match = LocalMatchView.Show(host.Descriptor, UserId, link, mode, resources, coroutines);
        var (frame, clock) = (Time.Frame, Stopwatch.StartNew());
        game.Run(() => match.IsOver || clock.Elapsed > options.EndAfter);
        Console.WriteLine($"{(Time.Frame - frame) / clock.Elapsed.TotalSeconds:0} frames a second");
        if (options.Picture is not null)
        {
            match.SavePicture(options.Picture);
            game.Step(0f);
        }
        match.SceneObject.DestroyNow();
        isAgainWanted = match.IsAgainWanted;
    }
    while (isAgainWanted);
    return 0;
}
