/*
 * Builds one fixed profile as input for the serializer benchmarks. Create fills the scalar fields
 * and lists directly and the dictionaries through Map, which turns each index from 0 up into a key
 * and an item. Nothing depends on the clock or on random numbers, so each call gives equal data
 * and the sizes of different runs can be compared.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;

namespace Benchmarks.Protocol;

/// <summary>The profile of a player who has played for some months.</summary>
internal static class SampleProfile
{
    /// <summary>
    /// The dates in the profile are this moment or an offset from it, such as ReceivingTime, which
    /// lies i days earlier for character i.
    /// </summary>
    private static readonly DateTime Now = new(2026, 5, 17, 12, 30, 0);

    /// <summary>
    /// Some keys and counts have to fit together. Characters gets the keys 6001 to 6014, so
    /// character 6003 in InventorySlot is the entry with i = 2: 74 cards, reputation 900, rank 2 /
    /// 2 = 1. Resources takes its keys from the first 15 values of ResourceType, so the enum needs
    /// at least that many.
    /// </summary>
    public static UserProfileEntry Create() => new()
    {
        Id = 7_123_456_789,
        Level = 42,
        Name = "Sir Kroblesworth",
        CurrentGameMode = GameModeCode.CoopHotSpot,
        LastBpSeasonId = 17,
        LastFightAt = Now,
        InventorySlot = new() { Character = 6003 },
        Characters = Map(14, i => 6001 + i, i => new Game.Common.Entities.Inventory.UserCharacterDto
        {
            Cards = 37 * i,
            Level = (byte)i,
            Reputation = 450 * i,
            Rank = (byte)(i / 2),
            ReceivingTime = Now.AddDays(-i),
            Skin = 7000 + i,
            MainWeapon = 2000 + i,
            RageWeapon = 3000 + i,
            Perk = 1000 + i,
            Pedestal = 4000 + i,
            Grave = 5000 + i,
        }),
        GameModeSlots = Map(3, i => i, i => new Game.Common.Entities.Modes.UserGameModeSlotEntry { ExpireTime = Now.AddHours(i) }),
        CustomizationItems = Map(60, i => 7000 + i, i => new Game.Common.Entities.Inventory.CustomizationItemEntry { Cards = i, Level = 1 }),
        Resources = Map(15, i => Enum.GetValues<ResourceType>()[i], i => 1234 * i),
        ResourceExpireTime = Map(3, i => Enum.GetValues<ResourceType>()[i], i => Now.AddHours(i)),
        ReachedTrGoals = Map(80, i => i, i => i < 78),
        SpecialOffer = new()
        {
            CurrentMainGroup = 3,
            Slots =
                [.. Enumerable.Range(0, 4).Select(i => new Game.Common.Entities.SpecialOffer.UserSpecialOfferSlotEntry { GoodId = 900 + i, ExpireTime = Now })],
            Groups = Map(4, i => i, i => Enumerable.Range(900, 5).ToList()),
        },
        ChestSequences = Map(6, i => 300 + i, i => i),
        CompletedScenarios = [1, 2, 3, 4, 5, 6],
        BpTiers = Map(40, i => i, i => new Game.Common.Entities.BattlePass.BattlePassTierEntry { IsFreeRewardReceived = true }),
        BpPremiums = [12, 14, 15, 17],
        BoughtGoods = [.. Enumerable.Range(800, 30)],
        Treasury = new() { Level = 5, Krobles = 3400, Bp = 20, StartRefillingTime = Now, GameModes = Map(4, i => (GameModeCode)(100 + i), i => true) },
        TestGroup = "shop:b;onboarding:a;offers:control",
        PrivacyPolicyVersion = 3,
        BpFinalRewards = Map(3, i => 14 + i, i => i),
        AvailableFeatures = [FeatureCode.Quests, FeatureCode.Champs, FeatureCode.GameModeSlot],
        AdRewards = new() { Points = Map(4, i => (AdRewardPointCode)(i + 1), i => new Game.Common.Entities.Ads.AdRewardPointEntry { UsedCount = i }) },
        DynamicShop = new() { ExpireTime = Now, GoodIds = [1, 2, 3, 4, 5, 6], ShownGoodIds = [1, 2] },
        ActiveBattleBoosters = [BattleBoosterType.KroblesInsurance],
        Licences = Map(2, i => (LicenceFlags)(1 << i), i => Now.AddDays(30)),
        CountryCode = "NZ",
        OnboardBattleCount = Map(4, i => (GameModeCode)(10 + i), i => 0),
        UniversalCards = 250,
    };

    /// <summary>
    /// ToDictionary throws if key returns the same value twice, so the keys must be distinct over 0
    /// to count - 1. The SortedDictionary then orders the entries by key; a count of 0 gives an
    /// empty one.
    /// </summary>
    private static SortedDictionary<TKey, T> Map<TKey, T>(int count, Func<int, TKey> key, Func<int, T> item)
        where TKey : notnull => new(Enumerable.Range(0, count).ToDictionary(key, item));
}
