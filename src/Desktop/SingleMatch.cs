/*
 * Plays matches inside this process, without a lobby or a server process. Play compiles the
 * content and opens the window once; each round of its loop then creates a new host, joins it
 * through an in-memory link and shows it until the match is over or the time is up. The loop
 * repeats as long as the player wants another match.
 */
using System.Diagnostics;
using Client.LocalMatch;
using ContentBuilder;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Logging;
using Core.Rx.IoC;
using Engine;
using Engine.Coroutines;
using Engine.Hosting;
using Engine.Views;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Inventory;
using Game.Server.Definitions;
using GameServer.Matches;
using Screens.Events;

namespace Desktop;

/// <summary>Matches without anything around them, for whoever works on them.</summary>
internal static class SingleMatch
{
    /// <summary>
    /// The host, the link and the view must agree on this number to mean the same player.
    /// </summary>
    private const long UserId = 1;

    public static void Play(Options options, int modeCode, IRxFacade rxFacade)
    {
        var source = ContentCompiler.FindFolder(AppContext.BaseDirectory);
        var compiled = Path.Combine(AppContext.BaseDirectory, "content");
        var content = ContentCompiler.CompileTo(source, compiled);
        using var assets = new GameAssets(source, compiled, content.Definitions);
        var resources = new ScreenResources(
            ViewLibrary.Load(Path.Combine(source, "views")), new Texts(Path.Combine(compiled, GameContent.TextsFile)), rxFacade);
        // Fills the shared instance from which FindCharacter reads, so it has to come first.
        BaseDataFacade.Instance.InitFromDto(content.Definitions);
        var factory = new MatchFactory(content.Host);
        var mode = factory.GetMode(modeCode);
        // Looked up before the window opens, so a wrong name ends in an error without one.
        var character = FindCharacter(options.Character);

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
            // Lives for one round: it is disposed after the view is destroyed and before the next
            // host is created.
            using var runner = new MatchRunner(host);
            var match = LocalMatchView.Show(host.Descriptor, UserId, link, mode, resources, coroutines);
            var (frame, clock) = (Time.Frame, Stopwatch.StartNew());
            // Without EndAfter, the comparison with null is false and only the match itself ends
            // the wait. The clock is new in each round, so the limit applies to each match
            // separately.
            game.Run(() => match.IsOver || clock.Elapsed > options.EndAfter);
            // For example, 600 frames in 10 seconds print 60.
            Console.WriteLine($"{(Time.Frame - frame) / clock.Elapsed.TotalSeconds:0} frames a second");
            if (options.Picture is not null)
            {
                // This only starts a routine that saves at the end of a frame. The step below runs
                // that frame, while the match is still there to be seen.
                Photo.Take(options.Picture);
                game.Step(0f);
            }
            match.SceneObject.DestroyNow();
            isAgainWanted = match.IsAgainWanted;
        }
        while (isAgainWanted);
    }

    /// <summary>
    /// Without a name, the lowest Id wins: of 3, 1 and 2, the character with 1. A name has to match
    /// exactly, including its case; otherwise the exception lists the known ones.
    /// </summary>
    private static CharacterDef FindCharacter(string? name)
    {
        var characters = BaseDataFacade.Instance.CharacterDefs.Values;
        return name is null
            ? characters.MinBy(static known => known.Id)!
            : characters.FirstOrDefault(known => known.Name == name)
                ?? throw new ArgumentException($"There is no character {name}, but {string.Join(", ", characters.Select(static known => known.Name))}");
    }
}
