/*
 * Plays whole matches without a network and checks with statistics that bots are neither harmless
 * nor unfair. Each test creates hosts from one MatchFactory, advances them tick by tick and reads
 * the result from the match's own state. Single matches vary with their seed, so the limits apply
 * to a median, a maximum or a sum over several fixed seeds.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Fight;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Bot;
using Game.Server.Fight.GameModes.FlagCapture;
using GameServer.Matches;

namespace GameServer.Tests;

/// <summary>Tests how bots behave towards a player.</summary>
public sealed class RivalTests
{
    /// <summary>
    /// Converts seconds of a match into calls of Tick, so 120 seconds are 1200 ticks.
    /// </summary>
    private const int TicksPerSecond = 10;

    private readonly MatchFactory _factory = TestContent.Load();

    /// <summary>Bots that ignore krobles would look broken.</summary>
    [Fact]
    public void EasyBotsCollectKroblesSlowly()
    {
        var mode = NewcomerMatch.MeetAfter(wins: 0, _factory.GetMode((long)GameModeCode.BattleForKrobles), TestContent.Rules);
        // Gathers the krobles of all rivals from eight matches in ascending order, so the middle
        // element is the median and the last the best bot.
        var home = Enumerable.Range(1, 8).SelectMany(Play).Order().ToArray();
        Assert.InRange(home[home.Length / 2], 20, 50);
        // Even the best bot must bring home something, but less than the goal of the mode.
        Assert.InRange(home[^1], 1, Assert.IsType<BattleForKrobleConfig>(mode.Config).KroblesToCollect - 1);

        // The user is connected but never acts, so the result depends on the bots alone.
        int[] Play(int seed)
        {
            using var host = _factory.Create(mode, mode.PlayerCount, seed, CreateUser());
            host.Match.Connect(1);
            for (var tick = 0; tick < 120 * TicksPerSecond; tick++)
                host.Tick();
            return [.. host.Match.Core.Domain.All<Player>().Where(static player => player.PlayerNetId != 1)
                .Select(static rival => rival.Profile!.Results!.TransferredKrobles)];
        }
    }

    /// <summary>Leaders must be able to defend their krobles, instead of only waiting.</summary>
    [Fact]
    public void BotsInkTheLeaderAtMostTwiceDuringTheCountdown()
    {
        var mode = _factory.GetMode((long)GameModeCode.BattleForKrobles);
        var squid = BaseDataFacade.Instance.CharacterDefs.Values.First(static character => character.Name == "blotta");
        var blots = TestContent.Rules.Bots.SelectMany(bot => Enumerable.Range(1, 4).Select(seed => CountBlots(bot, seed))).ToArray();
        Assert.All(blots, static count => Assert.InRange(count, 0, 2));
        // Without this, bots that never use their ink would pass the test as well.
        Assert.NotEqual(0, blots.Sum());

        int CountBlots(BotParameters bot, int seed)
        {
            var rival = MatchFactory.CreateParticipant(-2, mode.GetTeamId(1), "", squid) with { Bot = bot };
            using var host = _factory.CreateFor([CreateUser(), rival], mode, mode.LocationId, seed);
            host.Match.Connect(1);
            host.Tick();
            var leader = host.Match.Core.Domain.All<Player>().Find(static player => player.PlayerNetId == 1)!;
            // Gives the leader a large score at once, instead of playing until the countdown.
            leader.Profile!.Results!.TransferredKrobles = 200;
            var (blots, wasInked) = (0, false);
            for (var tick = 0; tick < 45 * TicksPerSecond; tick++)
            {
                (leader.Krobles, leader.Health) = (leader.Profile.KrobleCapacity, leader.MaxHealth);
                host.Tick();
                var isInked = leader.StatusEffectHolder.IsActive(StatusEffectType.Ink);
                // Counts only the start of each effect: inked, inked, clean, inked makes two,
                // however many ticks each one lasts.
                blots += isInked && !wasInked ? 1 : 0;
                wasInked = isInked;
            }
            return blots;
        }
    }

    /// <summary>The flag weakens its owner. Otherwise the first one to take it would win.</summary>
    [Fact]
    public void TheFlagChangesHands()
    {
        const int Matches = 40;
        // Matches can run in parallel because each call creates its own host.
        var owners = Enumerable.Range(1, Matches).AsParallel().Sum(Count);
        // For 40 matches this allows 60 to 240 owners, so 1.5 to 6 per match on average.
        Assert.InRange(owners, 1.5 * Matches, 6.0 * Matches);

        int Count(int seed)
        {
            var mode = _factory.GetMode((long)GameModeCode.FlagCapture);
            using var host = _factory.Create(mode, mode.PlayerCount, seed);
            var logic = Assert.IsType<FlagCaptureGameMode>(host.Match.Mode).GameModeLogic;
            var (count, last) = (0, (Player?)null);
            while (!host.IsOver)
            {
                host.Tick();
                // Ticks without an owner are skipped and keep the last one. If A drops the flag
                // and takes it again before B does, that makes two owners, not three.
                if (logic.FlagOwner is not { } owner || owner == last)
                    continue;
                (count, last) = (count + 1, owner);
            }
            return count;
        }
    }

    /// <summary>
    /// The id 1 has to match the calls of Connect(1) and the comparisons with PlayerNetId.
    /// </summary>
    private static MatchParticipant CreateUser() => MatchFactory.CreateParticipant(
        1, 1, "", BaseDataFacade.Instance.CharacterDefs.Values.First(static character => character.Name == "nappo"));
}
