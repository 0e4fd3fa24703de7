using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Entities.DailyReward;
using Game.Common.Entities.Profile;
using Game.Server.Definitions;

namespace GameServer.Players;

/// <summary>The daily offers of the shop: a gift for everybody, one for VIPs, and some skins, pedestals or graves.</summary>
internal static class DailyShop
{
    private static BaseDataFacade Definitions => BaseDataFacade.Instance;

    /// <summary>Replaces offers that are from an earlier day or no longer exist. Returns whether any has changed.</summary>
    public static bool Renew(UserProfileEntry profile, DateTime now, HostShop shopRules)
    {
        var tomorrow = now.Date.AddDays(1);
        return RenewPresent(profile.DailyReward, StoreGroupType.DailyReward, tomorrow)
            | RenewPresent(profile.VipDailyReward, StoreGroupType.VipDailyReward, tomorrow)
            | RenewLooks(profile, tomorrow, shopRules.LooksPerDay);
    }

    private static int[] GetGoods(StoreGroupType type) => Array.Find(Definitions.Shop.StoreGroupDefs, group => group.GroupType == type)?.GoodIds ?? [];

    private static bool RenewPresent(DailyRewardEntry present, StoreGroupType type, DateTime tomorrow)
    {
        var goods = GetGoods(type);
        if (goods.Length == 0 || (present.ExpireTime == tomorrow && goods.Contains(present.GoodId)))
            return false;
        present.GoodId = goods[present.ShownCount % goods.Length];
        present.ShownCount++;
        (present.IsAvailable, present.ExpireTime) = (true, tomorrow);
        return true;
    }

    /// <summary>Offers skins, pedestals and graves that the player hasn't seen yet. Once they have seen all, it starts again.</summary>
    private static bool RenewLooks(UserProfileEntry profile, DateTime tomorrow, int count)
    {
        var (shop, goods) = (profile.DynamicShop, GetGoods(StoreGroupType.Skins));
        // Goods that no longer exist are replaced at once, because clients can't handle them.
        if (shop.ExpireTime == tomorrow && shop.GoodIds.TrueForAll(goods.Contains))
            return false;
        var possible = goods.Where(good => IsOfUse(profile, Definitions.Shop.GetGoodById(good))).ToArray();
        var fresh = possible.Except(shop.ShownGoodIds).Take(count).ToArray();
        if (fresh.Length < count)
            shop.ShownGoodIds.Clear();
        shop.GoodIds = [.. fresh.Concat(possible.Except(fresh)).Take(count)];
        shop.ShownGoodIds.AddRange(shop.GoodIds);
        shop.ExpireTime = tomorrow;
        return true;
    }

    /// <summary>Whether the player lacks the item and has a character that can wear it.</summary>
    private static bool IsOfUse(UserProfileEntry profile, GoodDef good)
    {
        var stuff = Definitions.StuffDefs[good.StuffId];
        return stuff.TypeId != StuffTypeCode.Inventory
            || (profile.CustomizationItems.GetValueOrDefault(stuff.EntityId) is not { Level: > 0 }
                && (Definitions.InventoryModel.InventoryItems.GetValueOrDefault(stuff.EntityId)
                        is not ISlotInventory { ValidCharacters: { Count: > 0 } wearers }
                    || wearers.Any(profile.Characters.ContainsKey)));
    }
}
