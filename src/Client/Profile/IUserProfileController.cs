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

/// <summary>
/// The client's copy of the player's profile. Only the server changes it: features send requests, and see here what became of them.
/// </summary>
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

    /// <summary>True once the reward is claimed.</summary>
    IReadOnlyDictionary<int, bool> TrophyRoadReachedGoals { get; }

    /// <summary>One for each place, anew with each change of the profile.</summary>
    IReadOnlyCollection<SpecialOffer> SpecialOffers { get; }

    IReadOnlyCollection<int> SavedMetaTutorialScenarios { get; }

    bool IsMetaTutorialSkipped { get; }

    bool IsTeamMember { get; }

    bool IsTutorialRewardReceived { get; }

    /// <summary>The scripted first match lies behind the player.</summary>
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

    /// <summary>Knows where something new waits for the player.</summary>
    AttentionMarkerTypeCalculator AttentionMarkersCalculator { get; }

    /// <summary>Gives the calculator whenever its answers may have changed.</summary>
    IObservable<AttentionMarkerTypeCalculator> OnAttentionMarkersUpdate { get; }

    /// <summary>The player's totals.</summary>
    IReadOnlyDictionary<ResourceType, int> Resources { get; }

    /// <summary>What a total gained or lost, and why. A profile that is loaded anew tells none.</summary>
    IObservable<ResourceChangeData> ResourceChange { get; }

    /// <summary>The whole profile has been taken over.</summary>
    IObservable<bool> DataUpdated { get; }

    void Initialize(UserProfileEntry profile);

    /// <summary>The total now, and after each change.</summary>
    IObservable<int> GetResourceValueStream(ResourceType resourceType);

    void SaveMetaTutorialScenario(int metaTutorialScenarioId);

    /// <summary>Gives true when the server has answered.</summary>
    IObservable<bool> SkipMetaTutorial();

    /// <summary>"a" for tests in which the player has no part.</summary>
    string GetTestGroup(string testName);

    bool HasStuffItem(int stuffId);
}
