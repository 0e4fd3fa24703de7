/*
 * Builds the list of shop blocks for the current player from the store groups, the profile and the
 * running offers. Collect starts a new list and passes each group to AddGroup, which applies the
 * rule of its type: some groups are sold whole, others are filtered by progress, features or
 * ownership. Entries reach the list through GetOrAdd, which keeps one block for each type. Since
 * the helpers share the list in _blocks, an instance can't run two collections at once.
 */
using Client.Rewards;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Entities.DailyReward;

namespace Lobby.Shop;

/// <summary>A block of goods in the shop.</summary>
internal sealed record ShopBlock(ClientStoreGroupType Type, List<GoodData> Goods);

/// <summary>Collects the goods that the shop offers to the player at present.</summary>
internal sealed class ShopAssortment(
    IShopContext shop, IUserProfileController profile, IStuffExtractorService stuffs, IOfferOrderingSettings offerOrdering, ILogger log)
{
    /// <summary>
    /// The list that is being filled. AddGroup and AddOffer only reach it through GetOrAdd.
    /// </summary>
    private List<ShopBlock> _blocks = [];

    /// <summary>Returns the blocks in their order.</summary>
    public IReadOnlyList<ShopBlock> Collect(IReadOnlyList<SpecialOffer>? offers)
    {
        // A new list instead of a cleared one, so the result of an earlier call stays unchanged.
        _blocks = [];
        foreach (var group in shop.StoreGroupDefs)
            AddGroup(group, offers);
        return _blocks;
    }

    private void AddGroup(StoreGroupDef group, IReadOnlyList<SpecialOffer>? offers)
    {
        // Skins are chosen for each player, so their ids come from the profile. Without a dynamic
        // shop there are none.
        var ids = group.GroupType == StoreGroupType.Skins ? profile.DynamicShop?.GoodIds ?? [] : (IEnumerable<int>)group.GoodIds;
        var definitions = ids.Select(BaseDataFacade.Instance.Shop.GetGoodById).ToArray();
        // The conversion is a plain cast, so both enums must use the same numbers for the same
        // groups.
        var type = group.GroupType.ConvertStoreGroupType();
        switch (group.GroupType)
        {
            case StoreGroupType.Offers:
                foreach (var offer in offerOrdering.OrderOffersDueToSettings(offers) ?? [])
                    AddOffer(definitions, offer);
                break;
            case StoreGroupType.DailyReward:
                AddPresent(profile.DailyReward);
                break;
            case StoreGroupType.VipDailyReward:
                AddPresent(profile.VipDailyReward);
                break;
            case StoreGroupType.KrobleMultipliers:
                // New players can't use boosters in their first matches.
                AddGoodsInGroup(definitions.Where(good => !profile.IsOnboardInProgress || !shop.BattleBoostersGoodIds.Contains(good.Id)));
                break;
            case StoreGroupType.Championships:
                // A missing treasury counts as booster level 0. At most one good is sold here, the
                // one with the next level, and none if that level has no good.
                if (profile.AvailableFeatures.Contains(FeatureCode.Champs)
                    && shop.TryGetTreasuryBoosterGoodId(profile.Treasury?.BoosterLevel ?? 0, out var boosterId))
                    AddGoodsInGroup(definitions.Where(good => good.Id == boosterId).Take(1));
                break;
            case StoreGroupType.Chests:
                // Filters out cards that would be nearly worthless to the player, as explained at
                // IsForMaxLevel.
                AddGoodsInGroup(definitions.Where(good => !IsForMaxLevel(good)));
                break;
            case StoreGroupType.SoftCurrency or StoreGroupType.HardCurrency or StoreGroupType.BpMultipliers:
                AddGoodsInGroup(definitions);
                break;
            default:
                // Without the goods that the player already owns.
                if (definitions.Select(good => CreateEntry(good, type)).Where(entry => !IsOwned(entry.StuffData)).ToArray() is { Length: > 0 } entries)
                    GetOrAdd(type).AddRange(entries);
                break;
        }

        // Creates the block even if no good remains after filtering, unlike presents and the
        // default case, which add no empty block.
        void AddGoodsInGroup(IEnumerable<GoodDef> sold) => GetOrAdd(type).AddRange(sold.Select(good => CreateEntry(good, type)));

        void AddPresent(DailyRewardEntry? present)
        {
            // If there is no present, its id is null and matches no good, so the present is known
            // to exist once a good is found.
            if (Array.Find(definitions, good => good.Id == present?.GoodId) is { } good)
                GetOrAdd(type).Add(CreateEntry(good, type, present!.IsAvailable));
        }
    }

    private void AddOffer(GoodDef[] definitions, SpecialOffer offer)
    {
        // An offer without a good in this group is logged and skipped, and the remaining offers
        // are still added.
        if (Array.Find(definitions, good => good.Id == offer.AssociatedGoodId) is not { } good)
        {
            log.Error($"There are now good with id {offer.AssociatedGoodId} in offers store group");
            return;
        }
        // The group of offers is split into two blocks by the size of the good, so the converted
        // group type isn't used for them.
        var type = good.Size == GoodSize.Large ? ClientStoreGroupType.Offers : ClientStoreGroupType.OffersMedium;
        GetOrAdd(type).Add(CreateEntry(good, type, offer: offer));
    }

    /// <summary>
    /// A new block goes to the end, so blocks are ordered by the first use of their type.
    /// </summary>
    private List<GoodData> GetOrAdd(ClientStoreGroupType type)
    {
        if (_blocks.Find(block => block.Type == type) is not { } shopBlock)
            _blocks.Add(shopBlock = new ShopBlock(type, []));
        return shopBlock.Goods;
    }

    private GoodData CreateEntry(GoodDef good, ClientStoreGroupType type, bool isAvailable = true, SpecialOffer? offer = null) =>
        new(good, stuffs.GetData(good.StuffId, good.Amount), isAvailable, type, offer);

    /// <summary>
    /// Whether the good contains cards of a character at its maximum level. The player would only get a few krobles for them, which are worth much
    /// less than the price.
    /// </summary>
    private bool IsForMaxLevel(GoodDef good) =>
        BaseDataFacade.Instance.StuffDefs[good.StuffId] is { TypeId: StuffTypeCode.Character, SlotId: SlotCode.InventoryCard } card
        && profile.Characters.TryGetValue(card.EntityId, out var character)
        && character.Level + 1 >= BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs.Count;

    /// <summary>
    /// An item without data counts as not owned, so it stays on sale.
    /// </summary>
    private bool IsOwned(StuffData? item)
    {
        if (item is null)
            return false;
        // A missing id, or one that isn't an integer, becomes 0.
        var id = item.Data.GetValueOrDefault("Id") as int? ?? 0;
        // A customization item at level 0 is listed in the profile but not owned yet. For a
        // character, being listed is enough. Other types are never treated as owned, so they can
        // be bought repeatedly.
        return item.Type switch
        {
            ClientStuffType.Inventory or ClientStuffType.InventoryPedestal or ClientStuffType.InventoryGrave or ClientStuffType.InventorySkin =>
                profile.CustomizationItems.GetValueOrDefault(id) is { Level: > 0 },
            ClientStuffType.Character => profile.Characters.ContainsKey(id),
            _ => false,
        };
    }
}
