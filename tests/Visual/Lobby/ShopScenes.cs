/*
 * Stages the shop and the two ways to the VIP pass. The shop scene fills the profile with goods
 * that it looks up in the game's own definitions, so the scene changes along with those. The VIP
 * pass scenes only choose how the stage's manager opens the pass.
 */
using Client.Features;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Entities.Profile;
using Game.Common.Entities.SpecialOffer;
using Lobby.Shop;

namespace Visual.Lobby;

/// <summary>The shop. The detail is the section to start with, such as "Chests".</summary>
public class ShopScene : LobbyScene
{
    /// <summary>
    /// Read once per scene, so that the times in the profile agree: the daily goods run out after 9
    /// hours, the special offers after 33.
    /// </summary>
    private readonly DateTime _tonight = DateTime.UtcNow.AddHours(9);

    public override void Open(VisualStage stage)
    {
        var shop = stage.Manager.ShowView<ShopViewModel, ShopModel>()!;
        // A missing or unknown detail fails to parse and leaves the category as the model has set
        // it.
        if (Enum.TryParse<ClientStoreGroupType>(Detail, out var block))
            shop.SetCategory(block);
    }

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        profile.Resources![ResourceType.GoldKrobles] = 180;
        profile.DailyReward = new() { GoodId = FindGood(StoreGroupType.DailyReward, 0), IsAvailable = true, ExpireTime = _tonight };
        profile.VipDailyReward = new() { GoodId = FindGood(StoreGroupType.VipDailyReward, 1), IsAvailable = true, ExpireTime = _tonight };
        profile.DynamicShop = new() { GoodIds = [.. Enumerable.Range(0, 3).Select(static index => FindGood(StoreGroupType.Skins, index))] };
        profile.AdRewards = new() { UpdateTime = _tonight, CurrentStoreGift = 1 };
        profile.SpecialOffer = new()
        {
            Slots =
            [
                .. BaseDataFacade.Instance.Shop.SpecialOffers.Keys.Take(3)
                    .Select(id => new UserSpecialOfferSlotEntry { GoodId = id, State = SpecialOfferState.Active, ExpireTime = _tonight.AddDays(1) }),
            ],
        };
        return profile;
    }

    /// <summary>
    /// Throws if the group is not defined or has too few goods. The skins above need at least
    /// three, for the indices 0 to 2.
    /// </summary>
    private static int FindGood(StoreGroupType group, int index) =>
        Array.Find(BaseDataFacade.Instance.Shop.StoreGroupDefs, storeGroup => storeGroup.GroupType == group)!.GoodIds[index];
}

public sealed class VipPassScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<VipPassViewModel>();
}

public sealed class VipPassOfferScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.OfferVipPass();
}
