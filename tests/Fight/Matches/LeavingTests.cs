using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Bot;

namespace Fight.Tests.Matches;

public class LeavingTests
{
    /// <summary>Two who move the same sticks would hinder each other.</summary>
    [Fact]
    public void A_bot_plays_on_for_a_user_until_it_is_back()
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 2, location: TestGame.Location);
        match.Run(2);
        var player = match.Players[0];
        match.Match.ReplaceByBot(1, new BotParameters());
        var place = player.Position;
        match.Run(50);
        Assert.NotEqual(place, player.Position);

        match.Match.Connect(1);
        match.Run(1);
        Assert.Empty(match.Match.Core.Domain.All<BotEntity>());
        player.Profile!.Input!.Clear();
        match.Run(5);
        Assert.Equal(Vector2.zero, player.Profile.Input.WalkAxis);
    }

    [Fact]
    public void A_bot_plays_for_a_user_who_never_came()
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1);
        var profile = match.Players[0].Profile!;
        profile.State = ProfileState.NotInGame;
        match.Run(1);
        match.Match.ReplaceByBot(1, new BotParameters());
        match.Run(100);
        Assert.False(match.Players[0].IsDead);
    }
}
