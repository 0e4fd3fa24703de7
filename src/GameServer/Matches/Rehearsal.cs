using Core.Coroutines;
using Core.Logging;
using Game.Client.Fight;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Input;
using Game.Server.Definitions;
using Microsoft.Extensions.Logging.Abstractions;

namespace GameServer.Matches;

/// <summary>
/// Plays hidden matches with a client, so that methods are compiled and types loaded before the first real match. Otherwise many of its frames
/// would be delayed.
/// </summary>
public static class Rehearsal
{
    // Two matches cover more characters than one. Each is long enough for enemies, deaths and perks to occur.
    private const int Matches = 2;
    private const int Ticks = 600;
    private const long UserId = 1;

    private static readonly InputAxisState[] Holds = [InputAxisState.None, InputAxisState.AutoShootHold, InputAxisState.ManualShootHold];

    /// <summary>Starts the rehearsal in the background. The definitions must be loaded.</summary>
    public static Task Begin(HostTable rules) =>
        // On a thread of its own, because it would block a pool thread for too long.
        Task.Factory.StartNew(() => Play(rules), CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);

    private static void Play(HostTable rules)
    {
        try
        {
            // Without this call, the client builds the entity types one per frame, and players who want to play at once have to wait.
            MetatypeCache.DequeueAll();
            Play(new MatchFactory(rules));
        }
        catch (Exception error)
        {
            // The game works without a rehearsal, so errors are only logged.
            LogManager.GetLogger<MatchHost>().Warn("The rehearsal has failed", error);
        }
    }

    /// <returns>The number of ticks in which the player could act.</returns>
    internal static int Play(MatchFactory factory) => Enumerable.Range(1, Matches).Sum(seed => Play(factory, seed));

    private static int Play(MatchFactory factory, int seed)
    {
        var tickMs = GlobalConfiguration.Shared.TickDurationMs;
        var mode = factory.GetMode((long)GameModeCode.BattleForKrobles);
        var participant = MatchFactory.CreateParticipant(UserId, mode.GetTeamId(0), "", BaseDataFacade.Instance.CharacterDefs.Values.First());
        using var host = factory.Create(mode, mode.PlayerCount, seed, participant);
        var coroutines = new CoroutineManagerBase(4, 1000, NullLogger.Instance);
        using var client = new ClientMatch(
            new ClientMatchSetup { UserId = UserId, NetPlayerId = 1, LocationId = mode.LocationId, Config = mode.Config },
            InMemoryLink.Join(host, UserId),
            coroutines);
        var (rnd, steps) = (new Rnd(seed), 0);
        client.Start(0);
        for (var tick = 1; tick <= Ticks && !host.IsOver; tick++)
        {
            host.Tick();
            client.Update(tick * tickMs);
            coroutines.Update(tickMs / 1000f);
            if (client.Input is not { } input)
                continue;
            steps++;
            var aim = new Vector2(rnd.InsideInterval(-1f, 1f), rnd.InsideInterval(-1f, 1f));
            input.SetWalkRawAxis(aim);
            input.SetMainWeaponRawAxis(aim);
            input.SetMainWeaponAxisState(rnd.GetAny(Holds));
            input.SetPerkRawAxis(aim);
            input.SetPerkAxisState(rnd.GetAny(Holds));
        }
        return steps;
    }
}
