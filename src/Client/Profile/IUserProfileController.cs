using Client.Features;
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
using Game.Common.Entities.Profile;
using Game.Common.Entities.ReferralBonuses;
using Game.Common.Entities.Treasury;

namespace Client.Profile;

/// <summary>The client's copy of the player's profile. Only the server changes it: features send requests, and observe the result here.</summary>
/// <example><code>
/// profile.When(profile => profile.Name).StartWith(profile.Name).Subscribe(Show).AddTo(CompositeDisposable);
/// profile.GetResourceValueStream(ResourceType.Krobles).Subscribe(ShowKrobles).AddTo(CompositeDisposable);
/// </code></example>
public interface IUserProfileController : IReactiveObject<IUserProfileController>, IDisposable
{
    long ProfileId { get; }

    string? Name { get; }

    int AvatarId { get; }

    string? CountryCode { get; }

    IReadOnlyDictionary<int, CustomizationItemEntry> CustomizationItems { get; }

    /// <summary>The selected character.</summary>
    InventorySlotEntry? SelectedItems { get; }

    GameModeCode CurrentGameMode { get; }

    /// <summary>The goals that the player has reached. The value tells whether the reward has been claimed.</summary>
    IReadOnlyDictionary<int, bool> TrophyRoadReachedGoals { get; }

    /// <summary>One offer per slot. The objects are replaced each time the profile changes.</summary>
    IReadOnlyCollection<SpecialOffer> SpecialOffers { get; }

    IReadOnlyCollection<int> SavedMetaTutorialScenarios { get; }

    bool IsMetaTutorialSkipped { get; }

    bool IsTeamMember { get; }

    bool IsTutorialRewardReceived { get; }

    /// <summary>Whether no scripted match of the tutorial is left to play.</summary>
    bool IsTutorialShown { get; }

    bool IsOnboardInProgress { get; }

    int PrivacyPolicyVersion { get; }

    LicenceData Licences { get; }

    IReadOnlyList<int> BattlePassBoughtSeasonsIds { get; }

    IReadOnlyDictionary<int, BattlePassTierEntry> BattlePassTiers { get; }

    IReadOnlyDictionary<int, int> BattlePassFinalRewards { get; }

    int BattlePassTiersBoughtCount { get; }

    int BattlePassLastShownSeasonId { get; }

    int BattlePassCurrentSeasonId { get; }

    TreasuryEntry? Treasury { get; }

    DailyRewardEntry? DailyReward { get; }

    DailyRewardEntry? VipDailyReward { get; }

    AdRewardsEntry? AdRewards { get; }

    ProfileChampEntry? ProfileChamp { get; }

    DynamicShopEntry? DynamicShop { get; }

    ComebackRewardEntry? ComebackReward { get; }

    ReferralBonusEntry? ReferralBonus { get; }

    UserBadgesEntry? UserBadges { get; }

    DailyLoginRewardEntry? DailyLoginReward { get; }

    IReadOnlyDictionary<int, UserCharacterDto> Characters { get; }

    IReadOnlyList<FeatureCode> AvailableFeatures { get; }

    IReadOnlyList<BattleBoosterType> ActiveBattleBoosters { get; }

    /// <summary>
    /// Determines which characters and items are marked with a dot: new ones, and those that the player has enough cards to unlock or upgrade.
    /// </summary>
    AttentionMarkerTypeCalculator AttentionMarkersCalculator { get; }

    /// <summary>Emits the calculator whenever its results may have changed.</summary>
    IObservable<AttentionMarkerTypeCalculator> OnAttentionMarkersUpdate { get; }

    /// <summary>The amounts that the player owns.</summary>
    IReadOnlyDictionary<ResourceType, int> Resources { get; }

    /// <summary>Emits each change of an amount with its reason, but nothing when the whole profile is loaded.</summary>
    IObservable<ResourceChangeData> ResourceChange { get; }

    /// <summary>Emits a value when all properties have been updated.</summary>
    IObservable<bool> DataUpdated { get; }

    void Initialize(UserProfileEntry profile);

    /// <summary>Emits the current amount, and then every new one.</summary>
    IObservable<int> GetResourceValueStream(ResourceType resourceType);

    void SaveMetaTutorialScenario(int metaTutorialScenarioId);

    /// <summary>Emits true when the server has replied.</summary>
    IObservable<bool> SkipMetaTutorial();

    /// <summary>Returns the player's group in an A/B test, or "a" if the player isn't part of it.</summary>
    string GetTestGroup(string testName);

    bool HasStuffItem(int stuffId);
}
