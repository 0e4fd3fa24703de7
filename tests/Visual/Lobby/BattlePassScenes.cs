using Game.Common.Definitions.Enums;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Lobby.BattlePass;

namespace Visual.Lobby;

/// <summary>The pass of the second season. The detail is the reached tier, "bought" with the paid pass, or "done" with all tiers and more.</summary>
public class BattlePassScene : LobbyScene
{
    protected const int Season = 2;

    public override float PictureTime => 1.5f;

    protected virtual int Running => Season;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<BattlePassViewModel>();

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        (profile.LastBpSeasonId, profile.LastShownBpSeasonId) = (Running, Season);
        profile.BpTiers.Clear();
        var isDone = Detail == "done";
        var level = int.TryParse(Detail, out var wanted) ? wanted : isDone ? 30 : 7;
        for (var tier = 1; tier <= level; tier++)
            profile.BpTiers.Add((Season * 100) + tier, new() { IsFreeRewardReceived = isDone || tier < Math.Min(level, 6), IsPaidRewardReceived = tier < 4 });
        if (Detail == "bought")
            profile.BpPremiums.Add(Season);
        if (isDone)
            profile.BpFinalRewards[Season] = 2;
        profile.Resources[ResourceType.GoldKrobles] = 460;
        profile.Resources[ResourceType.BattlePointsBP] = 12;
        return profile;
    }

    protected override RpcPlayerMessage? Answer(RpcPlayerMessage request) => request switch
    {
        PlayerMessage.UpdateShownBattlePassSeasonC2S => new PlayerMessage.UpdateShownBattlePassSeasonS2C { Rewards = [] },
        PlayerMessage.GetBattlePassRewardC2S => new PlayerMessage.GetBattlePassRewardS2C { Rewards = [] },
        _ => base.Answer(request),
    };
}

/// <summary>The window on the day after the season. The detail "bought" shows it with the paid pass.</summary>
public sealed class BattlePassSeasonCompletedScene : BattlePassScene
{
    protected override int Running => Season + 1;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<BattlePassSeasonCompletedViewModel>();
}

/// <summary>The window for a new season. The detail "next" shows one with a pedestal among its rewards.</summary>
public sealed class BattlePassNewSeasonScene : BattlePassScene
{
    protected override int Running => Detail == "next" ? Season + 1 : Season;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<BattlePassNewSeasonViewModel>();
}
