using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Chests;
using Game.Common.Definitions.Models.StoreShop;
using Game.Server.Definitions;

namespace ContentBuilder.Checks;

/// <summary>What would stand in the shop and be empty, or never come.</summary>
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
            content.Require(good.IsFree || good.Currency is ResourceType.Krobles or ResourceType.GoldKrobles, good, "its Currency must be Krobles or GoldKrobles");
            content.Require(
                good.MarkerType is not (GoodMarkerType.Discount or GoodMarkerType.NPercentLarger or GoodMarkerType.Benefit) || good.MarkerParams.Count > 0,
                good,
                $"the sticker {good.MarkerType} needs its number in MarkerParams");
            content.Require(
                good.GoodType != GoodType.SpecialOffer || Array.Exists(definitions.SpecialOfferDefs, offer => offer.GoodId == good.Id),
                good,
                "none of the SpecialOfferDefs offers it");
        }
        var chestTypes = definitions.ChestTypeDefs.Select(static def => def.Type).ToHashSet();
        IEnumerable<(object Row, ChestType Type)> chests =
            [.. definitions.ChestDefs.Select(static chest => ((object)chest, chest.ChestType)), .. definitions.ChestSequenceDefs.Select(static chest => ((object)chest, chest.ChestType))];
        foreach (var (chest, type) in chests)
            content.Require(chestTypes.Contains(type), chest, $"ChestTypeDefs has no {type}, so that nobody would see it");
        foreach (var offer in definitions.SpecialOfferDefs)
        {
            var good = Array.Find(definitions.GoodDefs, good => good.Id == offer.GoodId)!;
            var things = stuffs[good.StuffId] is { TypeId: StuffTypeCode.StuffSet } set
                ? Array.Find(definitions.StuffSetDefs, def => def.Id == set.EntityId)!.Stuffs.Count
                : 1;
            content.Require(good.GoodType == GoodType.SpecialOffer, offer, "the GoodType of its good must be SpecialOffer");
            content.Require(
                good.Size == GoodSize.Large ? things is 2 or 3 : things == 1,
                offer,
                good.Size == GoodSize.Large ? "a Large good needs two or three things" : "only a Large good can have several things");
            content.Require(offer.Expire > TimeSpan.Zero, offer, "Expire is missing");
            foreach (var condition in offer.Conditions ?? [])
                content.Require(condition.IsMet(new(), new(), default) is not null, offer, $"nobody can tell whether {condition.ClassType} is met");
        }
    }
}
