using Core.Collections;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Ads;
using Game.Common.Entities.Badges;
using Game.Common.Entities.BattlePass;
using Game.Common.Entities.Champ;
using Game.Common.Entities.ComebackReward;
using Game.Common.Entities.DailyReward;
using Game.Common.Entities.DynamicShop;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.LoginReward;
using Game.Common.Entities.Modes;
using Game.Common.Entities.ReferralBonuses;
using Game.Common.Entities.SpecialOffer;
using Game.Common.Entities.Treasury;
using Game.Common.Protocol;

namespace Game.Common.Entities.Profile;

/// <summary>The complete profile of a player, as the game server stores it. All times are those of the server.</summary>
[ProtoRecord]
public sealed partial class UserProfileEntry : IDeepCloneable<UserProfileEntry>
{
    public long Id;
    public int Level;
    public string? Name = "UNDEFINED";
    public int LastTrSeasonId;
    public GameModeCode CurrentGameMode;
    public int LastBpSeasonId = -1;
    public DateTime LastFightAt;
    public InventorySlotEntry InventorySlot = new();

    /// <summary>The unlocked characters.</summary>
    public SortedDictionary<int, UserCharacterDto> Characters = [];

    public SortedDictionary<int, UserGameModeSlotEntry> GameModeSlots = [];
    public SortedDictionary<int, CustomizationItemEntry> CustomizationItems = [];
    public SortedDictionary<ResourceType, int> Resources = [];
    public SortedDictionary<ResourceType, DateTime> ResourceExpireTime = [];

    /// <summary>The reached goals of the trophy road; true if the reward was claimed.</summary>
    public SortedDictionary<int, bool> ReachedTrGoals = [];

    public UserSpecialOfferEntry? SpecialOffer;
    public SortedDictionary<int, int> ChestSequences = [];

    /// <summary>The completed scenarios of the meta tutorial.</summary>
    public List<byte> CompletedScenarios = [];

    public bool IsMetaTutorialSkipped;
    public SortedDictionary<int, BattlePassTierEntry> BpTiers = [];

    /// <summary>The seasons whose paid rewards are unlocked, by a purchase or a licence.</summary>
    public List<int> BpPremiums = [];

    public int BpTiersBought;
    public int LastShownBpSeasonId = -1;
    public HashSet<int> BoughtGoods = [];
    public TreasuryEntry? Treasury;
    public DailyRewardEntry DailyReward = new();

    /// <summary>The player's groups in all A/B tests, as one text.</summary>
    public string? TestGroup;

    public bool IsTeamMember;
    public int PrivacyPolicyVersion;

    /// <summary>The number of unclaimed final rewards, by season.</summary>
    public SortedDictionary<int, int> BpFinalRewards = [];

    public List<FeatureCode> AvailableFeatures = [];
    public List<int> PromoCodes = [];
    public AdRewardsEntry AdRewards = new();
    public ProfileChampEntry? Champ = new();
    public DynamicShopEntry DynamicShop = new();
    public List<BattleBoosterType> ActiveBattleBoosters = [];
    public bool IsTutorialRewardReceived;

    /// <summary>Entitlements, with the time at which they end.</summary>
    public SortedDictionary<LicenceFlags, DateTime> Licences = [];

    public DailyRewardEntry VipDailyReward = new();
    public int AvatarId;
    public string? CountryCode;
    public ComebackRewardEntry ComebackReward = new();
    public ReferralBonusEntry ReferralBonus = new();
    public UserBadgesEntry? Badges = new();
    public DailyLoginRewardEntry DailyLoginReward = new();

    /// <summary>The remaining matches for new players, by mode; null after the last one. The tutorial is stored as <c>Undefined</c>.</summary>
    public SortedDictionary<GameModeCode, int>? OnboardBattleCount;

    public int UniversalCards;

    /// <summary>Whether the introductory tutorial is done.</summary>
    public bool IsMetaRoomAllowed =>
        OnboardBattleCount is null || !OnboardBattleCount.TryGetValue(GameModeCode.Undefined, out var left) || left < 1;

    public bool IsOnboardInProgress => OnboardBattleCount?.Values.Sum() > 0;

    /// <summary>Returns the part of the profile that other players may see.</summary>
    public T ToProtect<T>()
        where T : UserProfileProtectedEntry, new() => new()
        {
            Id = Id,
            Level = Level,
            Name = Name,
            GameMode = CurrentGameMode,
            InventorySlot = InventorySlot.DeepClone(),
            Character = Characters[InventorySlot.Character].DeepClone(),
        };
}
