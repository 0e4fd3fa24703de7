using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Entities.DailyReward;
using Game.Common.Entities.Profile;
using Game.Server.Definitions;

namespace GameServer.Players;

/// <summary>What the shop has for a day: a present for everybody, one for VIPs, and some things to wear.</summary>
internal static class DailyShop
{
    private static BaseDataFacade Definitions => BaseDataFacade.Instance;

    /// <summary>Whether another day has begun, or the goods are others than yesterday.</summary>
    public static bool Renew(UserProfileEntry profile, DateTime now, HostShop rules)
    {
        var tomorrow = now.Date.AddDays(1);
        return RenewPresent(profile.DailyReward, StoreGroupType.DailyReward, tomorrow)
            | RenewPresent(profile.VipDailyReward, StoreGroupType.VipDailyReward, tomorrow)
            | RenewLooks(profile, tomorrow, rules.LooksPerDay);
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

    /// <summary>What the player has seen comes again once he has seen everything.</summary>
    private static bool RenewLooks(UserProfileEntry profile, DateTime tomorrow, int count)
    {
        var (shop, goods) = (profile.DynamicShop, GetGoods(StoreGroupType.Skins));
        // Clients stumble over goods that they don't know.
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

    /// <summary>Nobody needs clothes for somebody whom he doesn't know.</summary>
    private static bool IsOfUse(UserProfileEntry profile, GoodDef good)
    {
        var stuff = Definitions.StuffDefs[good.StuffId];
        return stuff.TypeId != StuffTypeCode.Inventory
            || (profile.CustomizationItems.GetValueOrDefault(stuff.EntityId) is not { Level: > 0 }
                && (Definitions.InventoryModel.InventoryItems.GetValueOrDefault(stuff.EntityId) is not ISlotInventory { ValidCharacters: { Count: > 0 } wearers }
                    || wearers.Any(profile.Characters.ContainsKey)));
    }
}
