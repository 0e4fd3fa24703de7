using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Badges;
using Game.Common.Entities.SpecialOffer;
using MessagePack;

namespace Benchmarks.Protocol.Peer;

// Copies of the profile's records for the MessagePack package, with the same members, defaults and numbers.

[MessagePackObject]
public sealed class UserProfileEntry
{
    [Key(0)] public long Id;
    [Key(1)] public int Level;
    [Key(2)] public string? Name = "UNDEFINED";
    [Key(3)] public int LastTrSeasonId;
    [Key(4)] public GameModeCode CurrentGameMode;
    [Key(5)] public int LastBpSeasonId = -1;
    [Key(6)] public DateTime LastFightAt;
    [Key(7)] public InventorySlotEntry InventorySlot = new();
    [Key(8)] public SortedDictionary<int, UserCharacterDto> Characters = [];
    [Key(9)] public SortedDictionary<int, UserGameModeSlotEntry> GameModeSlots = [];
    [Key(10)] public SortedDictionary<int, CustomizationItemEntry> CustomizationItems = [];
    [Key(11)] public SortedDictionary<ResourceType, int> Resources = [];
    [Key(12)] public SortedDictionary<ResourceType, DateTime> ResourceExpireTime = [];
    [Key(13)] public SortedDictionary<int, bool> ReachedTrGoals = [];
    [Key(14)] public UserSpecialOfferEntry? SpecialOffer;
    [Key(15)] public SortedDictionary<int, int> ChestSequences = [];
    [Key(16)] public List<byte> CompletedScenarios = [];
    [Key(17)] public bool IsMetaTutorialSkipped;
    [Key(18)] public SortedDictionary<int, BattlePassTierEntry> BpTiers = [];
    [Key(19)] public List<int> BpPremiums = [];
    [Key(20)] public int BpTiersBought;
    [Key(21)] public int LastShownBpSeasonId = -1;
    [Key(22)] public HashSet<int> BoughtGoods = [];
    [Key(23)] public TreasuryEntry? Treasury;
    [Key(24)] public DailyRewardEntry DailyReward = new();
    [Key(25)] public string? TestGroup;
    [Key(26)] public bool IsTeamMember;
    [Key(27)] public int PrivacyPolicyVersion;
    [Key(28)] public SortedDictionary<int, int> BpFinalRewards = [];
    [Key(29)] public List<FeatureCode> AvailableFeatures = [];
    [Key(30)] public List<int> PromoCodes = [];
    [Key(31)] public AdRewardsEntry AdRewards = new();
    [Key(32)] public ProfileChampEntry Champ = new();
    [Key(33)] public DynamicShopEntry DynamicShop = new();
    [Key(34)] public List<BattleBoosterType> ActiveBattleBoosters = [];
    [Key(35)] public bool IsTutorialRewardReceived;
    [Key(36)] public SortedDictionary<LicenceFlags, DateTime> Licences = [];
    [Key(37)] public DailyRewardEntry VipDailyReward = new();
    [Key(38)] public int AvatarId;
    [Key(39)] public string? CountryCode;
    [Key(40)] public ComebackRewardEntry ComebackReward = new();
    [Key(41)] public ReferralBonusEntry ReferralBonus = new();
    [Key(42)] public UserBadgesEntry Badges = new();
    [Key(43)] public DailyLoginRewardEntry DailyLoginReward = new();
    [Key(44)] public SortedDictionary<GameModeCode, int>? OnboardBattleCount;
    [Key(45)] public int UniversalCards;
}

[MessagePackObject]
public sealed class InventorySlotEntry
{
    [Key(0)] public int Character;
}

[MessagePackObject]
public sealed class UserCharacterDto
{
    [Key(0)] public int Cards;
    [Key(1)] public byte Level;
    [Key(2)] public int Reputation;
    [Key(3)] public byte Rank;
    [Key(4)] public DateTime ReceivingTime;
    [Key(5)] public int Skin;
    [Key(6)] public int MainWeapon;
    [Key(7)] public int RageWeapon;
    [Key(8)] public int Perk;
    [Key(9)] public int Pedestal;
    [Key(10)] public int Grave;
}

[MessagePackObject]
public sealed class UserGameModeSlotEntry
{
    [Key(0)] public DateTime ExpireTime;
}

[MessagePackObject]
public sealed class CustomizationItemEntry
{
    [Key(0)] public int Cards;
    [Key(1)] public byte Level;
}

[MessagePackObject]
public sealed class UserSpecialOfferEntry
{
    [Key(0)] public int CurrentMainGroup;
    [Key(1)] public List<UserSpecialOfferSlotEntry>? Slots;
    [Key(2)] public SortedDictionary<int, List<int>>? Groups;
    [Key(3)] public DateTime PausedUntil;
    [Key(4)] public DateTime GroupMainExpire;
}

[MessagePackObject]
public sealed class UserSpecialOfferSlotEntry
{
    [Key(0)] public int GroupId;
    [Key(1)] public int GoodId;
    [Key(2)] public SpecialOfferState State;
    [Key(3)] public DateTime ExpireTime;
}

[MessagePackObject]
public sealed class BattlePassTierEntry
{
    [Key(0)] public bool IsFreeRewardReceived;
    [Key(1)] public bool IsPaidRewardReceived;
}

[MessagePackObject]
public sealed class TreasuryEntry
{
    [Key(0)] public int Level;
    [Key(1)] public int Krobles;
    [Key(2)] public int Bp;
    [Key(3)] public DateTime StartRefillingTime;
    [Key(4)] public bool IsRefillingStarted;
    [Key(5)] public bool WasEmptied;
    [Key(6)] public SortedDictionary<GameModeCode, bool> GameModes = [];
    [Key(7)] public int BoosterLevel;
}

[MessagePackObject]
public sealed class DailyRewardEntry
{
    [Key(0)] public int GoodId;
    [Key(1)] public bool IsAvailable;
    [Key(2)] public DateTime ExpireTime;
    [Key(3)] public int ShownCount;
}

[MessagePackObject]
public sealed class AdRewardsEntry
{
    [Key(0)] public SortedDictionary<AdRewardPointCode, AdRewardPointEntry> Points = [];
    [Key(1)] public DateTime UpdateTime;
    [Key(2)] public int CurrentStoreGift;
}

[MessagePackObject]
public sealed class AdRewardPointEntry
{
    [Key(0)] public int UsedCount;
}

[MessagePackObject]
public sealed class ProfileChampEntry
{
    [Key(0)] public short LeagueCur;
    [Key(1)] public short LeagueMax;
    [Key(2)] public int Mmr;
    [Key(3)] public byte LastBoxId;
}

[MessagePackObject]
public sealed class DynamicShopEntry
{
    [Key(0)] public DateTime ExpireTime;
    [Key(1)] public List<int> GoodIds = [];
    [Key(2)] public List<int> ShownGoodIds = [];
}

[MessagePackObject]
public sealed class ComebackRewardEntry
{
    [Key(0)] public DateTime LastLogin;
    [Key(1)] public bool IsAvailable;
    [Key(2)] public int ReceivedCount;
}

[MessagePackObject]
public sealed class ReferralBonusEntry
{
    [Key(0)] public bool IsOtherCodeActivated;
    [Key(1)] public SortedDictionary<long, ReferralBonusActivationEntry> OwnCodeActivations = [];
}

[MessagePackObject]
public sealed class ReferralBonusActivationEntry
{
    [Key(0)] public DateTime CreatedAt;
    [Key(1)] public bool IsReceived;
}

[MessagePackObject]
public sealed class UserBadgesEntry
{
    [Key(0)] public UserBadgesFlags Flags;
    [Key(1)] public int TopLeagueCount;
    [Key(2)] public int KroblePassCount;
    [Key(3)] public int VipMonthsCount;
    [Key(4)] public int KillAssistCount;
    [Key(5)] public int ChampionCount;
}

[MessagePackObject]
public sealed class DailyLoginRewardEntry
{
    [Key(0)] public int TotalLoginDays;
    [Key(1)] public int ConsecutiveLoginDays;
    [Key(2)] public int LastRewardTotal;
    [Key(3)] public int LastRewardConsecutive;
}
