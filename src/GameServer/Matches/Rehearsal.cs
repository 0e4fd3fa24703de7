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
/// A match that nobody sees, with a client that plays it. What both sides do for the first time has methods compiled and types loaded,
/// which would otherwise hold up frame after frame of the first real match.
/// </summary>
public static class Rehearsal
{
    // Two matches show twice as many characters; each is long enough for toys to come, for falls and for perks.
    private const int Matches = 2;
    private const int Ticks = 600;
    private const long UserId = 1;

    private static readonly InputAxisState[] Holds = [InputAxisState.None, InputAxisState.AutoShootHold, InputAxisState.ManualShootHold];

    /// <summary>Returns at once. The definitions must be there.</summary>
    public static Task Begin(HostTable table) =>
        // A thread of its own: it takes longer than those of the pool should be kept.
        Task.Factory.StartNew(() => Play(table), CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);

    private static void Play(HostTable table)
    {
        try
        {
            // Who plays at once would else wait for them frame by frame.
            MetatypeCache.DequeueAll();
            Play(new MatchFactory(table));
        }
        catch (Exception error)
        {
            // Nobody must notice a rehearsal that fails.
            LogManager.GetLogger<MatchHost>().Warn("The rehearsal has failed", error);
        }
    }

    /// <returns>How many steps the player has played.</returns>
    internal static int Play(MatchFactory factory) => Enumerable.Range(1, Matches).Sum(seed => Play(factory, seed));

    private static int Play(MatchFactory factory, int seed)
    {
        var tickMs = GlobalConfiguration.Shared.TickDurationMs;
        var mode = factory.GetMode((long)GameModeCode.BattleForKrobles);
        var own = MatchFactory.CreateParticipant(UserId, mode.GetTeamId(0), "", BaseDataFacade.Instance.CharacterDefs.Values.First());
        using var host = factory.Create(mode, mode.PlayerCount, seed, own);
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
