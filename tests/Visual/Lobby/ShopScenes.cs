using Client.Features;
using Core.Client.UI;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Entities.Profile;
using Game.Common.Entities.SpecialOffer;
using Lobby.Shop;

namespace Visual.Lobby;

/// <summary>With the name of a block, such as Chests, it opens there.</summary>
public class ShopScene : LobbyScene
{
    public override void Open(VisualStage stage)
    {
        var shop = stage.Manager.ShowView<ShopViewModel, ShopModel>()!;
        if (Enum.TryParse<ClientStoreGroupType>(Detail, out var block))
            shop.SetCategory(block);
    }

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        profile.Resources![ResourceType.GoldKrobles] = 180;
        profile.DailyReward = new() { GoodId = FindGood(StoreGroupType.DailyReward, 0), IsAvailable = true, ExpireTime = DateTime.UtcNow.AddHours(9) };
        profile.VipDailyReward = new() { GoodId = FindGood(StoreGroupType.VipDailyReward, 1), IsAvailable = true, ExpireTime = DateTime.UtcNow.AddHours(9) };
        profile.DynamicShop = new() { GoodIds = [.. Enumerable.Range(0, 3).Select(static place => FindGood(StoreGroupType.Skins, place))] };
        profile.AdRewards = new() { UpdateTime = DateTime.UtcNow.AddHours(9), CurrentStoreGift = 1 };
        var ends = DateTime.UtcNow.AddHours(38);
        profile.SpecialOffer = new()
        {
            Slots =
            [
                .. BaseDataFacade.Instance.Shop.SpecialOffers.Keys.Take(3)
                    .Select(id => new UserSpecialOfferSlotEntry { GoodId = id, State = SpecialOfferState.Active, ExpireTime = ends }),
            ],
        };
        return profile;
    }

    private static int FindGood(StoreGroupType group, int place) =>
        Array.Find(BaseDataFacade.Instance.Shop.StoreGroupDefs, known => known.GroupType == group)!.GoodIds[place];
}

public sealed class VipPassScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<VipPassViewModel>();
}
