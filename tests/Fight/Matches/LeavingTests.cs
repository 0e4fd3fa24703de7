/*
 * Checks the handover of a player between a user and a bot. ReplaceByBot puts a bot in control of
 * the existing player, and Connect gives control back; both take the id 1, which belongs to
 * Players[0].
 */
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Bot;

namespace Fight.Tests.Matches;

public class LeavingTests
{
    /// <summary>The bot has to be removed when the user returns, or both would move the same sticks.</summary>
    [Fact]
    public void ABotReplacesAUserUntilTheyReturn()
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 2, location: TestGame.Location);
        match.Run(2);
        var player = match.Players[0];
        match.Match.ReplaceByBot(1, new BotParameters());
        var start = player.Position;
        match.Run(50);
        Assert.NotEqual(start, player.Position);

        match.Match.Connect(1);
        match.Run(1);
        Assert.Empty(match.Match.Core.Domain.All<BotEntity>());
        // Wipes what the bot left in the input. The axis then stays at zero only if nothing writes
        // to it during the next ticks.
        player.Profile!.Input!.Clear();
        match.Run(5);
        Assert.Equal(Vector2.zero, player.Profile.Input.WalkAxis);
    }

    [Theory]
    [InlineData(false, 10, true)]
    [InlineData(true, 15, false)]
    public void TheBotsKroblesOnlyCountIfTheUserReturns(bool comesBack, int krobles, bool isReplaced)
    {
        using var match = new TestMatch(
            GameModeCode.BattleForKrobles, players: 1, config: new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] }, seconds: 2);
        match.Run(2);
        var counter = match.Match.Mode.GameActivityCounter;
        // 10 krobles come from the user and 5 from the bot. Without a return the row keeps 10;
        // after Connect it has 15 and the mark of the replacement is gone. The match lasts 20
        // ticks, so the 30 below reach its end.
        counter.CountKroblesIntoCollector(match.Players[0], 10);
        match.Match.ReplaceByBot(1, new BotParameters());
        counter.CountKroblesIntoCollector(match.Players[0], 5);
        if (comesBack)
            match.Match.Connect(1);
        match.Run(30);
        var row = match.Match.Results!.Single();
        Assert.Equal((krobles, isReplaced), (row.KroblesPutIntoCollector, row.ReplacedByBotFrame > 0));
    }

    [Fact]
    public void ABotSpawnsForAUserWhoNeverJoined()
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1);
        var profile = match.Players[0].Profile!;
        // Puts the profile into the state of a user who hasn't joined, so the bot has to get the
        // player into the match itself.
        profile.State = ProfileState.NotInGame;
        match.Run(1);
        match.Match.ReplaceByBot(1, new BotParameters());
        match.Run(100);
        Assert.False(match.Players[0].IsDead);
    }
}
