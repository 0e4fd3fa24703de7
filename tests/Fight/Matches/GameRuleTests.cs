/*
 * Checks scoring, countdowns and endings of single modes by setting up the decisive situation
 * directly: the tests write krobles, teleport or kill players, or load collectors, then step the
 * match and compare its state or Results with exact numbers. Some effects, such as a death, show
 * at once, while others, such as carried krobles reaching the goal, need a Run first. Ten ticks
 * are one second. Ids start at 1, so Players[0] has the profile id 1.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.GameModes.BattleForKrobles;
using Game.Server.Fight.GameModes.FlagCapture;
using Game.Server.Fight.InteractiveObjects;

namespace Fight.Tests.Matches;

/// <summary>The rules of the game modes. Players only do what the test tells them.</summary>
public class GameRuleTests
{
    [Fact]
    public void ReachingTheGoalStartsTheCountdownAndTheLeadersDeathTheNextOne()
    {
        using var match = new TestMatch(
            GameModeCode.BattleForKrobles, players: 3, config: new BattleForKrobleConfig { KroblesToCollect = 20, FinalTimers = [60, 30] });
        match.Run(2);
        // Index -1 means that no final countdown has started. Countdown rounds up, so the 179.8
        // seconds left after two ticks read as 180.
        Assert.Equal((-1, 180), Countdown());
        // Nobody leads yet, so this death must not start a countdown.
        Kill(0);
        Assert.Equal(-1, match.Match.Mode.FinalTimerIndex);
        match.Players[1].Krobles = 20;
        match.Run(2);
        Assert.Equal((0, 60), Countdown());
        var logic = ((BattleForKroblesGameMode)match.Match.Mode).GameModeLogic;
        Assert.Equal(match.Players[1], logic.Leader);
        match.Players[2].Krobles = 5;
        // This player carries krobles but isn't the leader, so the running countdown stays as it
        // is.
        Kill(2);
        Assert.Equal((0, 60), Countdown());
        // The leader's death moves on to index 1 at once, without a tick in between. With two
        // timers configured, that is the last one.
        Kill(1);
        Assert.Equal((1, 30), Countdown());
        Assert.True(logic.IsLastFinalTimerStarted);

        match.Players[2].Profile!.Results!.TransferredKrobles = 7;
        match.Players[0].Profile!.Results!.TransferredKrobles = 7;
        match.Run(1000);
        // Two equal scores share place 1 and the next row gets place 3, not 2. The former leader
        // scores 0, because the 20 krobles were lost by dying before they were delivered;
        // MaxKrobles still remembers them.
        Assert.Equal([(1, 7, 3L), (1, 7, 1L), (3, 0, 2L)], match.Match.Results!.Select(static row => (row.Place, row.Score, row.ProfileId)));
        Assert.Equal(20, match.Match.Results![2].MaxKrobles);

        void Kill(int player) => match.Players[player].ImpactHealth(-1000, null);

        (int, int) Countdown() => (match.Match.Mode.FinalTimerIndex, (int)Math.Ceiling(match.Match.Mode.MatchTimer.Remained.TotalSeconds));
    }

    [Fact]
    public void ResultsContainTheTimeInTheLead()
    {
        using var match = new TestMatch(
            GameModeCode.BattleForKrobles, players: 2, config: new BattleForKrobleConfig { KroblesToCollect = 20, FinalTimers = [60] });
        match.Run(100);
        match.Players[0].Krobles = 20;
        match.Run(200);
        // Taking over the lead after 200 ticks fixes the expected times: 20 seconds for the first
        // player, then 10 for the second. The 60-second countdown is long enough not to end the
        // match before End does.
        match.Players[1].Krobles = 30;
        match.Run(100);
        match.Match.End();
        match.Run(1);
        Assert.Equal(
            [(2L, 10, 1, false), (1L, 20, 1, true)],
            match.Match.Results!.Select(static row => (row.ProfileId, row.SecondsAsLeader, row.TimesBecomeLeader, row.IsFirstLeader)));
    }

    [Fact]
    public void KroblesCarriedAtTheEndCountOnlyOnce()
    {
        using var match = new TestMatch(
            GameModeCode.BattleForKrobles, players: 2, config: new BattleForKrobleConfig { KroblesToCollect = 20, FinalTimers = [3] });
        match.Run(2);
        // 50 delivered krobles already exceed the goal of 20, so the countdown of 3 seconds starts
        // at the beginning of the loop. The other player gains one kroble per tick for about 30
        // ticks, hence the range of 30 to 40 below.
        match.Players[1].Profile!.Results!.TransferredKrobles = 50;
        // One player collects krobles until the match ends.
        while (match.Match.Results is null)
        {
            match.Players[0].Krobles++;
            match.Run(1);
        }
        Assert.Equal([50, match.Players[0].Profile!.Results!.TransferredKrobles], match.Match.Results.Select(static row => row.Score));
        Assert.InRange(match.Match.Results[1].Score, 30, 40);
        // At the end, carried krobles are booked as transferred. If they were then still counted
        // as carried, a score of about 30 would become 60 and differ from MaxKrobles.
        Assert.All(match.Match.Results, static row => Assert.Equal(row.Score, row.MaxKrobles));
        Assert.Equal(match.Players[1], ((BattleForKroblesGameMode)match.Match.Mode).GameModeLogic.Leader);
    }

    /// <summary>The reward counts as delivered, so the player's capacity doesn't matter.</summary>
    [Fact]
    public void FlagCaptureRewardsKillsEvenAtFullCapacity()
    {
        using var match = new TestMatch(
            GameModeCode.FlagCapture, players: 2,
            config: new FlagCaptureConfig
            {
                KroblesToCollect = 1000,
                TicksForOneKroble = [4],
                FlagSpeedTimeMarksInTicks = [60],
                BuffsLevelTickTiming = [10],
                KillAssistKrobleRewards = [8, 5],
            });
        match.Run(2);
        var (first, second) = (match.Players[0], match.Players[1]);
        first.Krobles = first.Profile!.KrobleCapacity;
        // The effect makes the first player an assistant: the deadly hit below names no attacker,
        // so the reward is the second entry, 5, instead of 8.
        second.StatusEffectHolder.ApplyStatusEffect(first.PlayerNetId, StatusEffectType.Weaknesses, 100);
        second.ImpactHealth(-1000, null);
        match.Run(1);
        Assert.Equal(first.Profile.KrobleCapacity + 5, first.Profile.Team!.Score);
    }

    [Fact]
    public void TheFlagEarnsKroblesUntilItsOwnerDiesOrAnotherPlayerTakesIt()
    {
        using var match = new TestMatch(
            GameModeCode.FlagCapture, players: 2,
            config: new FlagCaptureConfig
            {
                KroblesToCollect = 100,
                TicksForOneKroble = [4, 1],
                FlagSpeedTimeMarksInTicks = [60, 10000],
                BuffsLevelTickTiming = [10, 1000],
                FlagOwnerBuffs = [1, 999],
            });
        match.Run(2);
        var (first, second) = (match.Players[0], match.Players[1]);
        // The players stand 10 units apart, so that a flag dropped at one isn't picked up by the
        // other.
        first.ApplyTeleport(new Vector2(-5f, 0f));
        second.ApplyTeleport(new Vector2(5f, 0f));
        var logic = ((FlagCaptureGameMode)match.Match.Mode).GameModeLogic;
        var speed = first.Profile!.MoveSpeed;

        DropFlag(first);
        Assert.Equal(first, logic.FlagOwner);
        Assert.Equal(speed / 2f, first.Profile.MoveSpeed);
        match.Run(20);
        Assert.InRange(first.Profile.Results!.TransferredKrobles, 4, 5);
        // The flag alone halves the speed. After 10 ticks the owner reaches debuff level 1, which
        // halves it again; level 2 would need 1000 ticks. 20 ticks at 4 per kroble give up to 5
        // krobles.
        Assert.Equal((1, speed / 4f), (logic.OwnerDebuffLevel, first.Profile.MoveSpeed));

        // A new owner starts at level 0, and the previous one has to lose the slowdown, the extra
        // enemies and the status effect together.
        DropFlag(second);
        match.Run(2);
        Assert.Equal((second, 0), (logic.FlagOwner, logic.OwnerDebuffLevel));
        Assert.Equal(speed, first.Profile.MoveSpeed);
        Assert.Equal(0, first.ExtraMaxAggressiveEnemies);
        Assert.False(first.StatusEffectHolder.IsActive(StatusEffectType.FlagOwner));

        // The longer the match lasts, the more krobles the flag earns.
        match.Run(40);
        // More than 60 ticks have passed by now, the first speed mark. The flag then earns 10
        // krobles in 20 ticks, where it earned at most 5 before.
        var before = second.Profile!.Results!.TransferredKrobles;
        match.Run(20);
        Assert.Equal(10, second.Profile.Results.TransferredKrobles - before);

        // Death takes the flag away without waiting for a tick and leaves it on the ground as a
        // pickup with the same definition that DropFlag uses.
        second.ImpactHealth(-1000, null);
        Assert.Null(logic.FlagOwner);
        Assert.Contains(match.Match.Core.Domain.All<Pickup>(), static pickup => pickup is { IsDead: false, PickupDefId: 4 });

        // Players who are dead at the end keep the krobles that they carry, but these don't count for the score.
        (first.Krobles, second.Krobles) = (7, 40);
        // Read before the end, so that wrongly booking the 40 carried krobles would show as a
        // difference in the score.
        var transferredKrobles = second.Profile.Results.TransferredKrobles;
        match.Match.End();
        match.Run(1);
        Assert.Equal(
            [(first.Profile.Results.TransferredKrobles, 0), (transferredKrobles, 40)],
            match.Match.Results!.OrderBy(static row => row.ProfileId).Select(static row => (row.Score, row.KroblesLeftOnFallen)));

        // The pickup appears under the player, and the single tick lets them collect it.
        void DropFlag(Player player)
        {
            player.GetSingleton<IInteractiveObjectFacade>().Create(new PickupDescriptor(player.Position, 4, true));
            match.Run(1);
        }
    }

    [Fact]
    public void HotSpotsHaveASeparateScoreForEachTeam()
    {
        using var match = new TestMatch(
            GameModeCode.CoopHotSpot, players: 2, config: new CoopHotSpotConfig { TargetScore = 60 }, location: TestGame.Location);
        match.Run(2);
        var collector = match.Match.Core.Domain.All<HotSpotCollector>().Single();
        Assert.True(collector.LoadKrobles(match.Players[0], 40));
        Assert.True(collector.LoadKrobles(match.Players[1], 50));
        match.Run(3);
        // 40 + 50 is more than the target of 60, but neither team has reached it alone.
        Assert.Null(match.Match.Results);
        // 40 + 30 is cut to 60, the target. The spot is then full for this team, so even one more
        // kroble is refused.
        Assert.True(collector.LoadKrobles(match.Players[0], 30));
        Assert.False(collector.LoadKrobles(match.Players[0], 1));
        match.Run(3);
        Assert.Equal([(1, 60, 60), (2, 50, 50)], match.Match.Results!.Select(static row => (row.Place, row.Score, row.KroblesTakenAway)));
    }

    [Fact]
    public void TeamsScoreForCollectorsInTheirGoalZone()
    {
        using var match = new TestMatch(
            GameModeCode.CoopLama, players: 2, location: TestGame.Location,
            config: new CoopLamaConfig { CollectorsToFinish = 2, KrobleRewards = [[0, 0, 0], [10, 5, 0], [20, 15, 5]] });
        match.Run(2);
        // Gives the scoring team and the ticks until a collector appears: the first is there at
        // the start, later ones come about 20 ticks after a delivery. Team 1 scores on the left,
        // team 2 on the right, and team 1's second delivery ends the match.
        foreach (var (team, wait) in new[] { (1, 0), (2, 20), (1, 20) })
        {
            var waited = 0;
            for (; match.Match.Core.Domain.All<PulledCollector>().Count == 0; waited++)
                match.Run(1);
            Assert.InRange(waited, wait - 2, wait + 2);
            match.Match.Core.Domain.All<PulledCollector>()[0].Position = new Vector2(team == 1 ? -14f : 14f, 5f);
            match.Run(2);
        }
        Assert.Equal([(1, 2, 15), (2, 1, 0)], match.Match.Results!.Select(static row => (row.Place, row.Score, row.KroblesTakenAway)));
    }

    [Fact]
    public void AContestedCollectorStopsAndTakesMoreKroblesAtOnce()
    {
        using var match = new TestMatch(
            GameModeCode.CoopLama, players: 2, location: TestGame.Location, config: new CoopLamaConfig { IncreasedKrobleSpeed = 3 });
        match.Run(2);
        var llama = match.Match.Core.Domain.All<PulledCollector>().Single();
        var start = llama.Position;
        foreach (var player in match.Players)
        {
            // One player stands on either side, so the collector is contested and must not move at
            // all. With 30 krobles each, neither runs out while 12 are taken.
            player.ApplyTeleport(start + new Vector2(player.PlayerNetId == 1 ? 1.5f : -1.5f, 0f));
            player.Krobles = 30;
        }
        match.Run(30);
        Assert.Equal(start, llama.Position);
        Assert.All(match.Players, static player => Assert.Equal(12, player.Profile!.Results!.TransferredKrobles));
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 4)]
    public void TheCartWinsAtItsFinishAndLosesWhenItIsEmpty(bool isFed, int place)
    {
        using var match = new TestMatch(GameModeCode.CoopTrain, players: 1, config: new CoopTrainConfig(), location: TestGame.Location, seconds: 100);
        match.Run(2);
        var cart = match.Match.Core.Domain.All<PushedCollector>().Single();
        cart.LoadKrobles(match.Players[0], 70);
        // Starts at 2 for the ticks already run. The loop ends when the cart passes a checkpoint,
        // or at 500 if it never does.
        var ticks = 2;
        for (; ticks < 500 && match.Match.Core.Domain.All<PushedCollectorCheckpoint>().Count == 2; ticks++)
            match.Run(1);
        // A checkpoint adds 30 seconds to the 100: reached at tick 200, it leaves 110.
        Assert.Equal(100 + 30 - ticks / 10.0, match.Match.Mode.MatchTimer.Remained.TotalSeconds, 0.2);
        // Feeding brings the total to 140, enough for the finish; stealing the loaded 70 empties
        // the cart, which loses with place 4.
        if (isFed)
            cart.LoadKrobles(match.Players[0], 70);
        else
            cart.StealKrobles(70);
        // 2000 ticks outlast the 130 seconds of match time, so a cart that neither finished nor
        // lost would show up as IsTimeUp.
        match.Run(2000);
        Assert.False(match.Match.Mode.IsTimeUp);
        Assert.Equal((place, isFed ? 140 : 0), (match.Match.Results!.Single().Place, match.Match.Results!.Single().Score));
    }
}
