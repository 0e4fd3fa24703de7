using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Entities.SpecialOffer;
using Game.Common.Protocol;
using GameServer.Players;

namespace Benchmarks.GameServer;

/// <summary>
/// How the player spends krobles and gold. The favourite character is upgraded first, with missing cards from the shop. Others are upgraded if that
/// is cheap, or takes at most a quarter of the krobles for upgrades. Gold is for the pass, then for characters that aren't on the trophy road, then
/// for customization and the piggy bank, and then for the VIP pass.
/// </summary>
internal sealed partial class EconomyPlayer
{
    private const int OthersShare = 4;
    private const int MaxSmallPrice = 200;
    private const int SavedForPass = 7;
    private const int KroblesOfRich = 20000;
    private const int GoldPack = 42;
    private const int Vip = 81;

    private static readonly TimeSpan WorthOfPass = TimeSpan.FromDays(28);

    private readonly int _favourite;

    private int _paidForFavourite;
    private int _paidForOthers;

    /// <summary>The favourite character. While it is missing or fully upgraded, the best other one that can still be upgraded.</summary>
    private int Favourite => Profile.Characters.ContainsKey(_favourite) && GetPrice(_favourite) is not null
        ? _favourite
        : Profile.Characters.OrderBy(friend => GetPrice(friend.Key) is null).ThenByDescending(static friend => friend.Value.Level).First().Key;

    private void Spend()
    {
        while (TryUpgradeFavourite())
        {
        }
        foreach (var friend in Profile.Characters.OrderBy(static friend => friend.Value.Level).Select(static friend => friend.Key).ToArray())
        {
            if (GetPrice(friend) is { } price
                && (price.KroblesAmount <= MaxSmallPrice
                    || (_paidForOthers + price.KroblesAmount) * OthersShare <= _paidForFavourite + _paidForOthers + price.KroblesAmount))
            {
                _paidForOthers += Upgrade(friend, price);
            }
        }
        foreach (var slot in Profile.SpecialOffer?.Slots?.Where(static slot => slot.State == SpecialOfferState.Active).ToArray() ?? [])
        {
            if (Definitions.Shop.GetGoodById(slot.GoodId) is var offer && IsWanted(offer))
                Buy("offers", offer.Id);
        }
        while (FindWish() is { } wish && Gold >= wish.CurrencyAmount && Buy($"{Definitions.StuffDefs[wish.StuffId].TypeId}", wish.Id))
        {
        }
        if (GetPrice(Favourite) is null && Krobles > KroblesOfRich)
            Buy("gold", GoldPack);
    }

    private UpgradeRequirementsDef? GetPrice(int friend) =>
        Definitions.CharacterUpgradeRequirementsDefs.ElementAtOrDefault(Profile.Characters[friend].Level + 1);

    private bool TryUpgradeFavourite()
    {
        var friend = Favourite;
        if (GetPrice(friend) is not { } price)
            return false;
        var card = Definitions.StuffModel.GetStuffDef(StuffTypeCode.Character, SlotCode.InventoryCard, friend).Id;
        var pack = Definitions.Shop.Goods.Values.FirstOrDefault(good => good.StuffId == card && good is { GoodType: GoodType.Regular, IsFree: false });
        var lacking = Math.Max(0, price.CardsAmount - Profile.Characters[friend].Cards);
        var packs = pack is null ? 0 : (lacking + pack.Amount - 1) / pack.Amount;
        if (Krobles < price.KroblesAmount + (packs * pack?.CurrencyAmount ?? 0))
            return false;
        for (var i = 0; i < packs; i++)
            Buy("cards", pack!.Id);
        var paid = Upgrade(friend, price);
        _paidForFavourite += paid;
        return paid > 0;
    }

    private int Upgrade(int friend, UpgradeRequirementsDef price)
    {
        var level = Profile.Characters[friend].Level;
        Buy("levels", () => Ask(new PlayerMessage.UpdateCharacterC2S { CharacterId = friend }));
        if (Profile.Characters[friend].Level == level)
            return 0;
        Diary.AddUpgrade();
        return price.KroblesAmount;
    }

    /// <summary>Whether a good contains a character that the player doesn't have.</summary>
    private bool IsWanted(GoodDef good)
    {
        var stuff = Definitions.StuffDefs[good.StuffId];
        var contents = stuff.TypeId == StuffTypeCode.StuffSet
            ? Definitions.StuffSetDefs[stuff.EntityId].Stuffs.Select(static item => Definitions.StuffDefs[item.StuffId])
            : [stuff];
        return contents.Any(item => item is { TypeId: StuffTypeCode.Character, SlotId: SlotCode.InventorySelf }
            && !Profile.Characters.ContainsKey(item.EntityId));
    }

    /// <summary>Returns what the player saves gold for.</summary>
    private GoodDef? FindWish()
    {
        var season = Definitions.BattlePassModel.Seasons.First(season => season.Id == Profile.LastBpSeasonId);
        // Players who play little can't reach the rewards of the pass.
        if (_habit.Matches >= MatchesAtOnce && !Profile.BpPremiums.Contains(season.Id) && season.EndsAt - _clock.Now > WorthOfPass && _day >= SavedForPass)
            return season.PremiumGood;
        var friends = Definitions.CharacterDefs.Values
            .Where(friend => !Profile.Characters.ContainsKey(friend.Id) && friend is { DirectBuyGoodId: > 0, WayOfReceiving: not WayOfReceiving.TrophyRoad })
            .Select(static friend => Definitions.Shop.GetGoodById(friend.DirectBuyGoodId));
        var skins = Definitions.Shop.Goods.Values.Where(good => good is { Category: GoodCategory.Customization, GoodType: GoodType.Regular }
            && Profile.CustomizationItems.GetValueOrDefault(Definitions.StuffDefs[good.StuffId].EntityId) is not { Level: > 0 });
        var banks = Definitions.Shop.Goods.Values
            .Where(good => good.GoodType == GoodType.TreasuryBooster && Definitions.StuffDefs[good.StuffId].EntityId > Profile.Treasury!.BoosterLevel);
        return friends.MinBy(static good => good.CurrencyAmount)
            ?? skins.Concat(banks).MinBy(static good => good.CurrencyAmount)
            ?? (ProfileUpkeep.IsVip(Profile) ? null : Definitions.Shop.GetGoodById(Vip));
    }

    private bool Buy(string what, int good) => Buy(what, () => Ask(new PlayerMessage.InAppPurchaseInternalC2S { GoodId = good }));

    /// <summary>Returns whether the purchase has cost anything. Impossible purchases cost nothing.</summary>
    private bool Buy(string what, Action buy)
    {
        var before = (Krobles, Gold, Cards: CountCards());
        buy();
        var (krobles, gold) = (before.Krobles - Krobles, before.Gold - Gold);
        if (krobles <= 0 && gold <= 0)
            return false;
        EconomyDiary.Add(Diary.Payments, what, krobles, gold, before.Cards - CountCards());
        Diary.AddTaken();
        return true;
    }
}
