/*
 * Mirrors the server's profile in observable properties and keeps the resource amounts beside
 * them. Initialize loads the first profile and then listens for change messages. HandleChange
 * publishes the changed amounts, then hands the profile to UpdateProfile, which assigns the
 * properties and ends with DataUpdated. The season total is computed here from points and tiers,
 * and goes out through the same subject as the other amounts. Methods such as
 * SaveMetaTutorialScenario only send messages, so their effect shows when the server sends a
 * profile. Initialize replaces the subjects, so observers have to subscribe after it.
 */
using Client.Features;
using Client.Platform;
using Client.Server;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Client.GameEvents;
using Game.Common.ABTest;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Ads;
using Game.Common.Entities.Badges;
using Game.Common.Entities.BattlePass;
using Game.Common.Entities.Champ;
using Game.Common.Entities.ComebackReward;
using Game.Common.Entities.DailyReward;
using Game.Common.Entities.DynamicShop;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.LoginReward;
using Game.Common.Entities.Profile;
using Game.Common.Entities.ReferralBonuses;
using Game.Common.Entities.SpecialOffer;
using Game.Common.Entities.Treasury;
using Game.Common.Helpers;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Storage;

namespace Client.Profile;

public sealed partial class UserProfileController(
    IGameServerApi gameServerApi, IAnalyticSystem analyticSystem, ISeenEntitiesManager seenEntities, ILocalPlayerPrefs preferences, ILogger log)
    : ReactiveObject<IUserProfileController>, IUserProfileController
{
    private const string DefaultTestGroup = "a";

    private readonly ProfileResources _resources = new();
    /// <summary>
    /// Holds the subscriptions that Initialize makes. A disposed one can't be reused for the next
    /// profile, so Initialize creates another.
    /// </summary>
    private ICompositeDisposable _compositeDisposable = RxExtensions.CreateCompositeDisposable();
    /// <summary>
    /// Replaced by Initialize. An observable obtained earlier stays tied to the previous subject
    /// and gets no values from the new one.
    /// </summary>
    private ISubject<ResourceChangeData> _resourceChange = RxExtensions.CreateSubject<ResourceChangeData>();
    private ISubject<bool> _dataUpdated = RxExtensions.CreateSubject<bool>();
    /// <summary>
    /// The latest profile as received, for lookups that have no property here, such as test groups
    /// and owned stuff. Null until Initialize.
    /// </summary>
    private UserProfileEntry? _profile;
    /// <summary>
    /// The reason given to changes of the season total, which the server doesn't send as a change
    /// with a reason of its own.
    /// </summary>
    private UserProfileChangeType _latestPointsChange;

    [Observable] public partial long ProfileId { get; private set; }

    [Observable] public partial string? Name { get; private set; }

    [Observable] public partial int AvatarId { get; private set; }

    [Observable] public partial string? CountryCode { get; private set; }

    /// <summary>
    /// Starts empty, like the other collections here, so that readers needn't check for null before
    /// the first profile arrives.
    /// </summary>
    [Observable]
    public partial IReadOnlyDictionary<int, CustomizationItemEntry> CustomizationItems { get; private set; } =
        new Dictionary<int, CustomizationItemEntry>();

    [Observable] public partial InventorySlotEntry? SelectedItems { get; private set; }

    [Observable] public partial GameModeCode CurrentGameMode { get; private set; }

    [Observable] public partial IReadOnlyDictionary<int, bool> TrophyRoadReachedGoals { get; private set; } = new Dictionary<int, bool>();

    [Observable] public partial IReadOnlyCollection<SpecialOffer> SpecialOffers { get; private set; } = [];

    [Observable] public partial IReadOnlyCollection<int> SavedMetaTutorialScenarios { get; private set; } = [];

    [Observable] public partial bool IsMetaTutorialSkipped { get; private set; }

    [Observable] public partial bool IsTeamMember { get; private set; }

    [Observable] public partial bool IsTutorialRewardReceived { get; private set; }

    [Observable] public partial bool IsTutorialShown { get; private set; }

    [Observable] public partial bool IsOnboardInProgress { get; private set; }

    [Observable] public partial int PrivacyPolicyVersion { get; private set; }

    [Observable] public partial LicenceData Licences { get; private set; } = new(new Dictionary<LicenceFlags, DateTime>());

    [Observable] public partial IReadOnlyList<int> BattlePassBoughtSeasonsIds { get; private set; } = [];

    [Observable]
    public partial IReadOnlyDictionary<int, BattlePassTierEntry> BattlePassTiers { get; private set; } =
        new Dictionary<int, BattlePassTierEntry>();

    [Observable] public partial IReadOnlyDictionary<int, int> BattlePassFinalRewards { get; private set; } = new Dictionary<int, int>();

    [Observable] public partial int BattlePassTiersBoughtCount { get; private set; }

    [Observable] public partial int BattlePassLastShownSeasonId { get; private set; }

    [Observable] public partial int BattlePassCurrentSeasonId { get; private set; }

    [Observable] public partial TreasuryEntry? Treasury { get; private set; }

    [Observable] public partial DailyRewardEntry? DailyReward { get; private set; }

    [Observable] public partial DailyRewardEntry? VipDailyReward { get; private set; }

    [Observable] public partial AdRewardsEntry? AdRewards { get; private set; }

    [Observable] public partial ProfileChampEntry? ProfileChamp { get; private set; }

    [Observable] public partial DynamicShopEntry? DynamicShop { get; private set; }

    [Observable] public partial ComebackRewardEntry? ComebackReward { get; private set; }

    [Observable] public partial ReferralBonusEntry? ReferralBonus { get; private set; }

    [Observable] public partial UserBadgesEntry? UserBadges { get; private set; }

    [Observable] public partial DailyLoginRewardEntry? DailyLoginReward { get; private set; }

    [Observable] public partial IReadOnlyDictionary<int, UserCharacterDto> Characters { get; private set; } = new Dictionary<int, UserCharacterDto>();

    [Observable] public partial IReadOnlyList<FeatureCode> AvailableFeatures { get; private set; } = [];

    [Observable] public partial IReadOnlyList<BattleBoosterType> ActiveBattleBoosters { get; private set; } = [];

    /// <summary>
    /// Created once and kept across calls of Initialize, unlike the subjects.
    /// </summary>
    public AttentionMarkerTypeCalculator AttentionMarkersCalculator { get; } = new(seenEntities, preferences);

    public IObservable<AttentionMarkerTypeCalculator> OnAttentionMarkersUpdate => AttentionMarkersCalculator.OnUpdated;

    public IReadOnlyDictionary<ResourceType, int> Resources => _resources.Totals;

    public IObservable<ResourceChangeData> ResourceChange => _resourceChange;

    public IObservable<bool> DataUpdated => _dataUpdated;

    /// <summary>
    /// Can be called again for another profile. The order matters: old subscriptions end first, the
    /// profile is loaded before change messages are handled, and the season total is followed last
    /// because it needs the loaded points, tiers and season.
    /// </summary>
    public void Initialize(UserProfileEntry profile)
    {
        // Without this, the handler of an earlier call would stay subscribed and process each
        // change message a second time.
        Dispose();
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _resourceChange = RxExtensions.CreateSubject<ResourceChangeData>();
        _dataUpdated = RxExtensions.CreateSubject<bool>();
        seenEntities.Initialize();
        // Takes its data from the argument, because the properties don't hold the new profile yet.
        AttentionMarkersCalculator.ValidateNewAttentionMarkersForProfileData(
            profile.Id, profile.InventorySlot, profile.Characters, profile.CustomizationItems);
        // Markers exist only for characters and items, so changes in other categories don't need a
        // new calculation.
        seenEntities.OnSeenInfoChanged
            .Where(static category => category is Category.All or Category.CustomizationItem or Category.Character)
            .Subscribe(_ => AttentionMarkersCalculator.Update(this))
            .AddTo(_compositeDisposable);
        UpdateProfile(profile);
        // Subscribed only after the profile is loaded, so that changes are applied to its amounts
        // and not to those of an earlier profile.
        gameServerApi.Subscribe<PlayerMessage.ChangeProfileS2C>(HandleChange).AddTo(_compositeDisposable);
        FollowSeasonTotal();
        // Reports the initial value. Both values are the same, because nothing has changed.
        var reached = _resources[ResourceType.TotalReputationMax];
        new GameViewEventTrophyRoadChangeReputationMax(reached, reached).Publish();
    }

    /// <summary>
    /// The first value and the subject are both read when this method is called, not when someone
    /// subscribes. If the amount goes from 50 to 80 in between, a late subscriber still starts with
    /// 50, so subscribe at once.
    /// </summary>
    public IObservable<int> GetResourceValueStream(ResourceType resourceType) => _resourceChange
        .Where(change => change.ResourceType == resourceType)
        .Select(static change => change.NewValue)
        .StartWith(_resources[resourceType]);

    /// <summary>
    /// The message carries the id as one byte, so only 0 to 255 keep their value; 256 would be sent
    /// as 0. Nothing changes locally: SavedMetaTutorialScenarios follows the server's next profile.
    /// </summary>
    public void SaveMetaTutorialScenario(int metaTutorialScenarioId) =>
        gameServerApi.Message(new PlayerMessage.SaveCompletedScenarioC2S { ScenarioId = unchecked((byte)metaTutorialScenarioId) });

    /// <summary>
    /// The content of the reply isn't examined. IsMetaTutorialSkipped changes only with a profile
    /// from the server.
    /// </summary>
    public IObservable<bool> SkipMetaTutorial() => gameServerApi.Request(new PlayerMessage.SkipMetaTutorialC2S()).Observe(static _ => true);

    /// <summary>
    /// Builds the collection from the current profile on each call, so a group that the server has
    /// changed counts from the next call on.
    /// </summary>
    public string GetTestGroup(string testName) =>
        new AbTestGroupCollection(_profile?.TestGroup).TryGetValue(testName, out var group) ? group : DefaultTestGroup;

    public bool HasStuffItem(int stuffId)
    {
        // Comparing with true turns a missing profile into false. An id without a definition also
        // gives false, but leaves a warning in the log.
        if (BaseDataFacade.Instance.StuffDefs.TryGetValue(stuffId, out var stuff))
            return _profile?.IsHanded(stuff) == true;
        log.Warn($"Trying to find stuff with id: {stuffId} in player inventory, but no stuff def with such id was found.");
        return false;
    }

    /// <summary>
    /// Ends only the subscriptions made by Initialize. The properties and amounts stay readable,
    /// and the subjects aren't completed.
    /// </summary>
    public void Dispose() => _compositeDisposable.Dispose();

    /// <summary>Updates the amounts first, and publishes their changes before the rest of the profile.</summary>
    private void HandleChange(PlayerMessage.ChangeProfileS2C message)
    {
        // A message without a profile is ignored as a whole, including any changes of amounts in
        // it.
        if (message.Profile is not { } profile)
            return;
        // A complete profile replaces the amounts in UpdateProfile instead, which emits no single
        // changes.
        if (message.ChangeType != UserProfileChangeType.InitProfile)
        {
            // While these changes are published, the other properties still hold the previous
            // profile. Subscribers who need both should wait for DataUpdated.
            foreach (var change in _resources.Apply(message))
                PublishChange(change);
        }
        UpdateProfile(profile, message.ChangeType);
    }

    private void PublishChange(ResourceChangeData change)
    {
        // Comes first, so that analytics events sent by subscribers already carry the new amount.
        ReportResource(change.ResourceType);
        _resourceChange.OnNext(change);
        if (change.ResourceType == ResourceType.TotalReputationMax)
            new GameViewEventTrophyRoadChangeReputationMax(change.NewValue, change.OldValue).Publish();
    }

    /// <summary>Sets the properties in a fixed order. Subscribers of a property can rely on those that are set before it.</summary>
    private void UpdateProfile(UserProfileEntry profile, UserProfileChangeType changeType = UserProfileChangeType.InitProfile)
    {
        // Set before any property, so that subscribers who call GetTestGroup or HasStuffItem get
        // answers from the new profile.
        _profile = profile;
        // For other types of change, HandleChange has already applied and reported the amounts.
        if (changeType == UserProfileChangeType.InitProfile)
        {
            foreach (var resource in _resources.Replace(profile))
                ReportResource(resource);
        }
        ProfileId = profile.Id;
        Name = profile.Name;
        AvatarId = profile.AvatarId;
        CountryCode = profile.CountryCode;
        if (CurrentGameMode != profile.CurrentGameMode)
        {
            CurrentGameMode = profile.CurrentGameMode;
            analyticSystem.Properties.Set(SharedProperty.CurrentGameMode, (int)CurrentGameMode);
        }
        CustomizationItems = profile.CustomizationItems;
        // Keeps the held object while its content is equal, so that an unchanged selection isn't
        // replaced with each profile.
        if (SelectedItems is not { } selected || !selected.IsEqual(profile.InventorySlot))
            SelectedItems = profile.InventorySlot;
        TrophyRoadReachedGoals = profile.ReachedTrGoals;
        UpdateOffers(CreateOffers(profile.SpecialOffer));
        SavedMetaTutorialScenarios = [.. profile.CompletedScenarios.Select(static id => (int)id)];
        if (IsMetaTutorialSkipped != profile.IsMetaTutorialSkipped)
        {
            IsMetaTutorialSkipped = profile.IsMetaTutorialSkipped;
            analyticSystem.Properties.Set(SharedProperty.IsMetaTutorialSkipped, IsMetaTutorialSkipped);
        }
        BattlePassBoughtSeasonsIds = profile.BpPremiums;
        BattlePassTiers = profile.BpTiers;
        BattlePassTiersBoughtCount = profile.BpTiersBought;
        BattlePassFinalRewards = profile.BpFinalRewards;
        BattlePassLastShownSeasonId = profile.LastShownBpSeasonId;
        BattlePassCurrentSeasonId = profile.LastBpSeasonId;
        Characters = profile.Characters;
        UpdateTreasury(profile.Treasury);
        DailyReward = profile.DailyReward;
        VipDailyReward = profile.VipDailyReward;
        AdRewards = profile.AdRewards;
        ProfileChamp = profile.Champ;
        DynamicShop = profile.DynamicShop;
        ComebackReward = profile.ComebackReward;
        ReferralBonus = profile.ReferralBonus;
        UserBadges = profile.Badges;
        DailyLoginReward = profile.DailyLoginReward;
        AvailableFeatures = profile.AvailableFeatures;
        ActiveBattleBoosters = profile.ActiveBattleBoosters;
        // The calculator reads this controller, so the characters, items and amounts have to be
        // assigned above this line.
        AttentionMarkersCalculator.Update(this);
        IsTeamMember = profile.IsTeamMember;
        PrivacyPolicyVersion = profile.PrivacyPolicyVersion;
        // Takes its value from a profile field with another name: access to the meta room.
        IsTutorialShown = profile.IsMetaRoomAllowed;
        IsOnboardInProgress = profile.IsOnboardInProgress;
        IsTutorialRewardReceived = profile.IsTutorialRewardReceived;
        Licences = new LicenceData(profile.Licences);
        // Has to stay last, because it promises that all properties are up to date.
        _dataUpdated.OnNext(true);
    }

    /// <summary>Keeps the season total up to date. Its changes get the reason of the latest change of battle points.</summary>
    private void FollowSeasonTotal()
    {
        // Drops the reason left from an earlier profile, so that the first total counts as part of
        // loading.
        _latestPointsChange = UserProfileChangeType.InitProfile;
        // The filter also prevents a loop: UpdateSeasonTotal publishes through this same subject,
        // but with another resource type.
        _resourceChange.Where(static change => change.ResourceType == ResourceType.BattlePoints)
            .Subscribe(change =>
            {
                // Stored before the update, which passes it on.
                _latestPointsChange = change.ChangeType;
                UpdateSeasonTotal();
            })
            .AddTo(_compositeDisposable);
        // Tiers and season also enter the sum, but arrive without a reason, so the stored one is
        // used.
        When(profile => profile.BattlePassTiers).Subscribe(_ => UpdateSeasonTotal()).AddTo(_compositeDisposable);
        When(profile => profile.BattlePassCurrentSeasonId).Subscribe(_ => UpdateSeasonTotal()).AddTo(_compositeDisposable);
        // The loaded profile was assigned before these subscriptions existed, so its total is
        // computed here.
        UpdateSeasonTotal();
    }

    /// <summary>Adds up the unspent battle points and the prices of the season's unlocked tiers. Without a season, only the points count.</summary>
    private void UpdateSeasonTotal()
    {
        // Null if there is no battle pass or the current id matches no season. Nothing counts as
        // spent then.
        var season = BaseDataFacade.Instance.BattlePassModel?.Seasons.FirstOrDefault(season => season.Id == BattlePassCurrentSeasonId);
        // With 30 points left and unlocked tiers priced 100 and 150, spent is 250 and the total
        // 280.
        var spent = season?.Tiers.Where(tier => BattlePassTiers.ContainsKey(tier.Id)).Sum(static tier => tier.BattlePoints) ?? 0;
        var (old, total) = (_resources[ResourceType.BattlePointsSeasonTotal], _resources[ResourceType.BattlePointsBP] + spent);
        if (total == old)
            return;
        // Stored before it is published, so that subscribers who read Resources find the new
        // total.
        _resources.Set(ResourceType.BattlePointsSeasonTotal, total);
        _resourceChange.OnNext(new ResourceChangeData(_latestPointsChange, ResourceType.BattlePointsSeasonTotal, old, total));
    }

    private void ReportResource(ResourceType resource)
    {
        // Resources without a matching shared property aren't reported.
        if (SharedPropertyHelper.TryMapResourceType(resource, out var property))
            analyticSystem.Properties.Set(property, _resources[resource]);
    }

    private SpecialOffer[] CreateOffers(UserSpecialOfferEntry? entry)
    {
        var offers = new List<SpecialOffer>();
        // Without an entry the loop doesn't run, which is why the entry can't be null inside it.
        foreach (var slot in entry?.Slots ?? [])
        {
            try
            {
                var offer = new SpecialOffer();
                offer.Update(slot, entry!);
                offers.Add(offer);
            }
            catch (KeyNotFoundException exception)
            {
                // The rest of the profile is still useful.
                log.Warn("The profile contains an unknown offer", exception);
            }
        }
        return [.. offers];
    }

    private void UpdateOffers(SpecialOffer[] offers)
    {
        // Skips the report only if there were no offers and still are none. When the last offer
        // disappears, an empty list is reported, which clears the earlier ids.
        if (offers.Length > 0 || SpecialOffers.Count > 0)
        {
            analyticSystem.Properties.Set(
                SharedProperty.OfferIds,
                offers.Where(static offer => offer.State == SpecialOfferState.Active).Select(static offer => offer.AssociatedGoodId).ToArray());
        }
        SpecialOffers = offers;
    }

    private void UpdateTreasury(TreasuryEntry? treasury)
    {
        // Two missing treasuries don't count as the same, but the next condition skips the report
        // for null anyway.
        var isSame = Treasury is { } held && treasury is not null && (held.Level, held.Krobles, held.Bp) == (treasury.Level, treasury.Krobles, treasury.Bp);
        if (!isSame && treasury is not null && BaseDataFacade.Instance.TreasuryDef?.Levels.ElementAtOrDefault(treasury.Level) is { } level)
        {
            var properties = analyticSystem.Properties;
            // Levels are indexed from 0 but reported from 1, so the first level is sent as 1.
            properties.Set(SharedProperty.TreasuryLevel, treasury.Level + 1);
            properties.Set(SharedProperty.TreasuryKroblesPercent, Percent(treasury.Krobles, level.KroblesCapacity));
            properties.Set(SharedProperty.TreasuryBattlePointPercent, Percent(treasury.Bp, level.BpCapacity));
        }
        Treasury = treasury;
    }

    /// <summary>
    /// Divides as float, since whole numbers would give 0 for anything below capacity. The result
    /// is cut off, not rounded: 2 of 3 gives 66. It isn't capped, so 150 of 100 gives 150, and a
    /// capacity of 0 gives 0.
    /// </summary>
    private static int Percent(int held, int capacity) => capacity > 0 ? (int)((float)held / capacity * 100f) : 0;
}
