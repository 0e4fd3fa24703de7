using Client.Rewards;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Profile;

namespace Visual.Rewards;

/// <summary>
/// A chest with its content. The detail "open" opens it, a number shows that many rewards, and "all" shows all of them. A type ("InventorySkin") or a
/// rarity ("Legendary") shows one such reward, "stranger" cards of a character that the player doesn't have yet.
/// </summary>
public sealed class RewardSeriesScene : GivenThingsScene
{
    public override float PictureTime => 2.2f;

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        profile.Treasury!.Level = 2;
        return profile;
    }

    public override void Open(VisualStage stage)
    {
        var model = stage.Manager.ShowView<RewardSeriesViewModel, RewardSeriesModel>()!;
        if (Enum.TryParse<ClientStuffType>(Detail, out var kind) && !char.IsAsciiDigit(Detail![0]))
        {
            model.SetRewards([Give(kind, 1)], showCollectAllBtn: false, hideAllRewardsWindow: false);
            return;
        }
        if (Detail == "stranger")
        {
            model.SetRewards([GiveCardsOfStranger()], showCollectAllBtn: false, hideAllRewardsWindow: false);
            return;
        }
        if (Enum.TryParse<RarenessCode>(Detail, out var rareness) && !char.IsAsciiDigit(Detail![0]))
        {
            model.SetRewards([Give(rareness)], showCollectAllBtn: false, hideAllRewardsWindow: false);
            return;
        }
        model.SetRewards(CreateChest(), showCollectAllBtn: true, hideAllRewardsWindow: false);
        if (Detail == "open")
            Coroutines.ExecuteWithDelay(model.OpenChestSubModel!.OpenChest, 1f);
        if (Detail == "all")
            model.ShowAllRewards();
        for (var i = 0; int.TryParse(Detail, out var steps) && i < steps; i++)
            model.NextReward();
    }
}
