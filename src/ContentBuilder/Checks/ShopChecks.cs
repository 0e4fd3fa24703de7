/*
 * Checks that what the shop offers can be shown, paid for and delivered, and that linked rows
 * agree with each other. Run looks at single goods first, then at VIP plans, the type of goods in
 * each place, chests and special offers. The steps share stuffs, the table from a stuff id to what
 * it stands for. Goods, sets and stuffs are looked up by id without a fallback, so the references
 * must resolve before Run is called, which is what ReferenceChecks verifies.
 */
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Chests;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Licence;
using Game.Common.Definitions.Models.StoreShop;
using Game.Server.Definitions;

namespace ContentBuilder.Checks;

/// <summary>Checks goods, chests and offers that the shop couldn't show or sell.</summary>
internal static class ShopChecks
{
    public static void Run(CheckedContent content)
    {
        var definitions = content.Definitions;
        var stuffs = new StuffModel(definitions).StuffDefs;
        foreach (var good in definitions.GoodDefs)
        {
            content.Require(!good.IsStoreProduct, good, "nothing is sold for real money: it needs a Currency in place of a StoreProductId");
            content.Require(good.IsFree || good.CurrencyAmount > 0, good, "it needs a CurrencyAmount, or IsFree");
            content.Require(
                good.IsFree || good.Currency is ResourceType.Krobles or ResourceType.GoldKrobles,
                good,
                "its Currency must be Krobles or GoldKrobles");
            // These three stickers display a number, so they need at least one parameter. Other
            // stickers pass without any.
            content.Require(
                good.MarkerType is not (GoodMarkerType.Discount or GoodMarkerType.NPercentLarger or GoodMarkerType.Benefit) || good.MarkerParams.Count > 0,
                good,
                $"the sticker {good.MarkerType} needs its number in MarkerParams");
            content.Require(!good.IsOnSale || good.DiscountPercents is > 0 and < 100, good, "IsOnSale requires DiscountPercents between 1 and 99");
            // Compares text with text: for 20 percent the first parameter must be exactly 20,
            // without a sign or spaces. An empty MarkerParams fails here as well.
            content.Require(
                good.MarkerType != GoodMarkerType.Discount || good.MarkerParams.FirstOrDefault() == $"{good.DiscountPercents}",
                good,
                $"its sticker says {good.MarkerParams.FirstOrDefault()} %, and its DiscountPercents {good.DiscountPercents}");
            // The loop over SpecialOfferDefs below checks the opposite direction, so a good of
            // this type and its offer must point at each other.
            content.Require(
                good.GoodType != GoodType.SpecialOffer || Array.Exists(definitions.SpecialOfferDefs, offer => offer.GoodId == good.Id),
                good,
                "none of the SpecialOfferDefs offers it");
        }
        CheckVipPass(content, stuffs);
        CheckGoodTypes(content, stuffs);
        var chestTypes = definitions.ChestTypeDefs.Select(static def => def.Type).ToHashSet();
        // Puts chests and sequences into one list, because both are shown by their ChestType.
        IEnumerable<(object Row, ChestType Type)> chests =
        [
            .. definitions.ChestDefs.Select(static chest => ((object)chest, chest.ChestType)),
            .. definitions.ChestSequenceDefs.Select(static chest => ((object)chest, chest.ChestType)),
        ];
        foreach (var (chest, type) in chests)
            content.Require(chestTypes.Contains(type), chest, $"ChestTypeDefs has no {type}, so it would be invisible");
        foreach (var sequence in definitions.ChestSequenceDefs)
            content.Require(sequence.ChestIds.Count > 0, sequence, "ChestIds is empty");
        foreach (var chest in definitions.ChestDefs)
        {
            content.Require(chest.Items.Count > 0, chest, "Items is empty");
            // None is what a chest has when its author sets no rareness, so it is treated as a
            // forgotten field.
            content.Require(chest.Rareness != RarenessCode.None, chest, "Rareness is missing, which is Regular for ordinary chests");
        }
        foreach (var offer in definitions.SpecialOfferDefs)
        {
            var good = Array.Find(definitions.GoodDefs, good => good.Id == offer.GoodId)!;
            // Counts the entries of a set, and takes anything else as one thing. A Large good with
            // a set of 3 passes, while a Large good with a single chest counts 1 and fails. A
            // smaller good may sell a set, if that has just one entry.
            var itemCount = stuffs[good.StuffId] is { TypeId: StuffTypeCode.StuffSet } set
                ? Array.Find(definitions.StuffSetDefs, def => def.Id == set.EntityId)!.Stuffs.Count
                : 1;
            content.Require(good.GoodType == GoodType.SpecialOffer, offer, "the GoodType of its good must be SpecialOffer");
            content.Require(
                good.Size == GoodSize.Large ? itemCount is 2 or 3 : itemCount == 1,
                offer,
                good.Size == GoodSize.Large ? "a Large good needs two or three things" : "only a Large good can have several things");
            content.Require(offer.Expire > TimeSpan.Zero, offer, "Expire is missing");
            // Tries the condition on empty arguments just to see whether it can be evaluated. Both
            // true and false are fine, and null is the answer that gets reported. An offer without
            // Conditions has nothing to test.
            foreach (var condition in offer.Conditions ?? [])
                content.Require(condition.IsMet(new(), new(), default) is not null, offer, $"the server can't check whether {condition.ClassType} is met");
        }
    }

    /// <summary>
    /// Checks that goods fit their place. Authors copy rows, and may forget to replace the good. Players would then get the wrong thing, or couldn't
    /// buy it.
    /// </summary>
    private static void CheckGoodTypes(CheckedContent content, IReadOnlyDictionary<int, StuffDef> stuffs)
    {
        var definitions = content.Definitions;
        var goods = definitions.GoodDefs.ToDictionary(static good => good.Id);
        foreach (var group in definitions.StoreGroupDefs)
        {
            // Groups not named here need Regular goods, so a new group type with goods of its own
            // kind needs a line here, or its goods are reported.
            var type = group.GroupType switch
            {
                StoreGroupType.DailyReward => GoodType.DailyReward,
                StoreGroupType.VipDailyReward => GoodType.VipDailyReward,
                StoreGroupType.Championships => GoodType.TreasuryBooster,
                _ => GoodType.Regular,
            };
            foreach (var id in group.GoodIds)
                content.Require(goods[id].GoodType == type, goods[id], $"the GoodType of goods in {group.GroupType} must be {type}");
        }
        foreach (var id in definitions.Ads.StoreGiftGoodIds)
            content.Require(goods[id].GoodType == GoodType.AdReward, goods[id], $"the GoodType of rewards for videos must be {GoodType.AdReward}");
        IEnumerable<BaseInventoryItemDef> items =
        [
            .. definitions.CharacterDefs, .. definitions.WeaponDefs, .. definitions.PerkDefs,
            .. definitions.CharacterSkinDefs, .. definitions.PedestalDefs, .. definitions.GraveDefs,
        ];
        // An id of 0 means that the item isn't sold directly. It must be filtered out before the
        // lookup in goods.
        foreach (var item in items.Where(static item => item.DirectBuyGoodId != 0))
        {
            var good = goods[item.DirectBuyGoodId];
            // The good must sell a character or inventory item that players own once, and its
            // EntityId must be that of the item. A row copied from item 7 to item 8 with the old
            // good still has EntityId 7 and is reported.
            content.Require(
                good.GoodType == GoodType.Regular && IsUnique(stuffs[good.StuffId]) && stuffs[good.StuffId].EntityId == item.Id,
                item,
                "its DirectBuyGoodId sells something else");
        }
        foreach (var season in definitions.BattlePassDef.Seasons)
        {
            // A tier may lack one of its rewards: null doesn't match the pattern, so its stuff is
            // never looked up. An Amount of 50 is fine for a currency but reported for a
            // character.
            foreach (var tier in season.Tiers)
            {
                // The amount may come from a template for another kind of reward.
                content.Require(
                    !Array.Exists([tier.FreeReward, tier.PaidReward], reward => reward is { Amount: > 1 } && IsUnique(stuffs[reward.StuffId])),
                    definitions.BattlePassDef,
                    $"the tier {tier.Id} gives several of something that players have only once: it needs \"Amount\": 1");
            }
            var pass = StuffModel.StuffId(StuffTypeCode.BattlePassPremium, SlotCode.Any, season.Id);
            // Both goods must bring the pass of this very season, so a good left over from the
            // season before is caught.
            foreach (var id in new[] { season.PremiumGoodId, season.PremiumPlusTiersGoodId })
            {
                var sold = goods[id].StuffId;
                // A good can sell the pass itself or a set with the pass among its direct entries.
                // A set within that set isn't searched.
                var set = stuffs[sold].TypeId == StuffTypeCode.StuffSet ? Array.Find(definitions.StuffSetDefs, set => set.Id == stuffs[sold].EntityId) : null;
                content.Require(
                    sold == pass || set?.Stuffs.Exists(item => item.StuffId == pass) == true,
                    definitions.BattlePassDef,
                    $"the good {id} doesn't sell the pass of season {season.Id}");
            }
        }
    }

    /// <summary>
    /// Tells things that players own once from those that can pile up. The type alone isn't enough:
    /// the slot must be InventorySelf too.
    /// </summary>
    private static bool IsUnique(StuffDef stuff) => stuff is { TypeId: StuffTypeCode.Character or StuffTypeCode.Inventory, SlotId: SlotCode.InventorySelf };

    private static void CheckVipPass(CheckedContent content, IReadOnlyDictionary<int, StuffDef> stuffs)
    {
        var (definitions, pass) = (content.Definitions, content.Definitions.VipPassDef);
        foreach (var licence in definitions.LicenceDefs)
            content.Require(licence.Flags.Count > 0 && licence.Duration > TimeSpan.Zero, licence, "it needs Flags and a Duration, or it would have no effect");
        // The single offer follows the same rules as the plans, but doesn't count in the
        // comparison of plans with and without the season's pass.
        foreach (var plan in pass.VipPassSubscriptionPlans.Append(pass.SingleOfferSubscriptionPlan))
        {
            var good = Array.Find(definitions.GoodDefs, good => good.Id == plan.GoodId)!;
            // The duration of the licence times the amount sold: 7 days with an Amount of 4 make
            // 28. The match must be exact, so a licence of 36 hours sold once brings 1.5 days and
            // fits neither 1 nor 2. If the good sells no licence, days is null, which equals no
            // number, and the message shows 0.
            var days = FindLicence(good)?.Duration.TotalDays * good.Amount;
            content.Require(good.GoodType == GoodType.Subscription, good, $"the GoodType of a plan for VIPs must be {GoodType.Subscription}");
            content.Require(days == plan.Days, pass, $"a plan promises {plan.Days} days, and its good brings {days ?? 0}");
        }
        // The screen has one place for a plan with the season's pass, and one for a plan without it.
        content.Require(
            pass.VipPassSubscriptionPlans.Select(plan => HasSeasonPass(plan.GoodId)).Distinct().Count() == 2,
            pass,
            "VipPassSubscriptionPlans needs a plan with the season's pass and one without");

        // A plan whose good sells no licence counts as one without the pass. The check above
        // expects two distinct results, so both true and false must occur, however many plans
        // there are.
        bool HasSeasonPass(int goodId) =>
            FindLicence(Array.Find(definitions.GoodDefs, good => good.Id == goodId)!)?.Flags.Aggregate().IsSet(LicenceFlags.RoleKroblePass) == true;

        // Gives null for a good that sells anything but a licence, and that includes a set with a
        // licence in it.
        LicenceDef? FindLicence(GoodDef good) =>
            stuffs[good.StuffId] is { TypeId: StuffTypeCode.Licence } stuff
                ? Array.Find(definitions.LicenceDefs, licence => licence.Id == stuff.EntityId)
                : null;
    }
}
