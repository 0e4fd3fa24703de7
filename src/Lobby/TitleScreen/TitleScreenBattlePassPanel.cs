/*
 * Condenses the season's progress into the button that opens the battle pass. The sub-model
 * combines the player's season points with the tiers from the battle pass context and publishes
 * level, points and waiting rewards as observable values. The sub-view-model turns those into
 * text, a fill fraction, a note and a seasonal picture, and runs a countdown to the end of the
 * season. Its subscriptions live in the model's CompositeDisposable, but the countdown has a
 * container of its own because it is restarted whenever the expiration changes.
 */
using Client.Widgets.Scoring;
using Core.Client.Vellum;
using Core.Rx.IoC;
using Engine.Graphics;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Entities.BattlePass;
using Lobby.BattlePass;
using Screens.Formatting;
using Screens.Resources;

namespace Lobby.TitleScreen;

/// <summary>The player's progress in the season, and the number of rewards to take.</summary>
public sealed partial class TitleScreenBattlePassSubModel(
    IRoomController roomController, IVisualUserProfile visualProfile, IUserProfileController profile, IMetaTutorialStateModel metaTutorial, ILogger log)
    : SubModelBase<TitleScreenBattlePassSubModel>(log)
{
    /// <summary>The number of tiers with rewards to take.</summary>
    [Observable] public partial int BattlePassNotificationCount { get; private set; }

    /// <summary>
    /// Counted from 1. It is 0 while the points don't yet cover the cost of the first tier.
    /// </summary>
    [Observable] public partial int BattlePassTierLevel { get; private set; }

    [Observable] public partial DateTime BattlePassSeasonExpiration { get; private set; }

    /// <summary>The points that the player has collected since the last tier.</summary>
    [Observable] public partial int BattlePassTierCurrentBattlePoints { get; private set; }

    /// <summary>
    /// The cost of the next tier or, once the tiers are done, of the season's final tier. It is 0
    /// if there is no final tier.
    /// </summary>
    [Observable] public partial int BattlePassRequireBattlePoints { get; private set; }

    [Observable] public partial bool IsBattlePassDone { get; private set; }

    /// <summary>Whether the player hasn't seen the season yet.</summary>
    [Observable] public partial bool IsBattlePassNewSeason { get; private set; }

    [Observable] public partial bool IsCurrentSeasonPremiumBought { get; private set; }

    [Observable] public partial bool IsMetaTutorialFinished { get; private set; }

    /// <summary>The season whose picture is shown. This is the previous one until the player has seen the new one.</summary>
    [Observable] public partial int ActiveUserSeasonId { get; private set; }

    [Observable] public partial int NotReceivedFinalRewardsCount { get; private set; }

    protected override void OnInitialize()
    {
        // Without a room or a battle pass context nothing is followed, and the properties keep
        // their default values.
        if (roomController.Room?.RequestContext<IBattlePassContext>() is not { } context)
            return;
        CompositeDisposable.Follow(context, context => context.SeasonExpiration, end => BattlePassSeasonExpiration = end);
        // CombineLatest waits for a value from both sides, so StartWith supplies the current
        // season at once. Afterwards a change of either the points or the season recalculates the
        // progress.
        visualProfile.GetResourceValueStream(ResourceType.BattlePointsSeasonTotal)
            .CombineLatest(context.When(context => context.CurrentSeasonDef).StartWith(context.CurrentSeasonDef), static (total, season) => (total, season))
            .Subscribe(now => UpdateProgress(now.total, now.season)).AddTo(CompositeDisposable);
        CompositeDisposable.Follow(
            context, context => context.IsCurrentSeasonBought, context => context.CurrentSeasonDef, context => context.TiersStates,
            (isBought, season, states) => BattlePassNotificationCount = CountWaiting(isBought, season, states));
        CompositeDisposable.Follow(context, context => context.IsCurrentSeasonBought, isBought => IsCurrentSeasonPremiumBought = isBought);
        CompositeDisposable.Follow(metaTutorial, lessons => lessons.IsTutorialFinished, isFinished => IsMetaTutorialFinished = isFinished);
        CompositeDisposable.Follow(context, context => context.CurrentSeasonId, context => context.LastShownSeasonId, UpdateIsNewSeason);
        // The rewards are looked up by season id. A season without an entry yields 0.
        profile.When(profile => profile.BattlePassFinalRewards).StartWith(profile.BattlePassFinalRewards)
            .CombineLatest(context.When(context => context.CurrentSeasonId).StartWith(context.CurrentSeasonId), static (rewards, season) => (rewards, season))
            .Subscribe(now => NotReceivedFinalRewardsCount = now.rewards.GetValueOrDefault(now.season)).AddTo(CompositeDisposable);
    }

    /// <summary>
    /// Counts tiers and not rewards, so a tier whose free and paid rewards are both waiting adds 1.
    /// Paid rewards count only if the season is bought. A tier without a state entry is left out,
    /// and without a season the result is 0.
    /// </summary>
    private static int CountWaiting(bool isBought, BattlePassSeasonDef? season, IReadOnlyDictionary<int, BattlePassTierEntry> states) =>
        season?.Tiers.Count(tier => states.TryGetValue(tier.Id, out var state)
            && ((tier.FreeReward is not null && !state.IsFreeRewardReceived) || (isBought && tier.PaidReward is not null && !state.IsPaidRewardReceived))) ?? 0;

    /// <summary>
    /// Walks through the tiers, paying for one after another until the points run out. With tiers
    /// that cost 0, 100 and 200 and a total of 150, it pays 0 and 100, stops before 200, and ends
    /// with level 2 and 50 of 200 points.
    /// </summary>
    private void UpdateProgress(int total, BattlePassSeasonDef? season)
    {
        // The tier list is indexed below, so an empty one has to be refused here.
        if (season is null or { Tiers.Count: 0 })
            return;
        // Without any points, the player is on the first tier, which costs none.
        var (spent, index) = (0, total < 1 ? 0 : -1);
        foreach (var tier in total < 1 ? [] : season.Tiers)
        {
            // Tested before paying, so spent stays within the total. Points that exactly match the
            // cost do reach the tier.
            if (spent + tier.BattlePoints > total)
                break;
            spent += tier.BattlePoints;
            index++;
        }
        // Only a negative total gets here with less than was spent. The last valid progress is
        // then kept.
        if (total < spent)
            return;
        BattlePassTierCurrentBattlePoints = total - spent;
        // The index of the last paid tier plus one is both the level shown to the player and the
        // index of the next tier, which the requirement below relies on.
        BattlePassTierLevel = index + 1;
        // Has to be set before the requirement, which depends on it. In the example above, 300
        // points reach level 3 of 3, and further points count toward the final tier.
        IsBattlePassDone = BattlePassTierLevel == season.Tiers.Count;
        BattlePassRequireBattlePoints = IsBattlePassDone
            ? season.FinalTier?.BattlePoints ?? 0
            : season.Tiers[Math.Max(0, BattlePassTierLevel) % season.Tiers.Count].BattlePoints;
    }

    /// <summary>
    /// With current season 5 and last shown season 4, the season is new and the picture stays that
    /// of 4. If the last shown id is 0, there is no previous season to show, so 5 is used at once.
    /// </summary>
    private void UpdateIsNewSeason(int current, int lastShown)
    {
        IsBattlePassNewSeason = current != lastShown;
        ActiveUserSeasonId = IsBattlePassNewSeason && lastShown > 0 ? lastShown : current;
    }
}

/// <summary>The button that opens the battle pass.</summary>
public sealed partial class TitleScreenBattlePassSubViewModel(
    TitleScreenBattlePassSubModel model,
    IUIManager uiManager,
    ITimerManager timerManager,
    ILocalizer localizer,
    IAtlasProvider atlasProvider,
    IResourcesLocator resources,
    ILogger log) : SubViewModelBase<TitleScreenBattlePassSubModel, TitleScreenBattlePassSubViewModel>(model, log)
{
    /// <summary>
    /// Three days in seconds, 259200. The note about the approaching end appears below this value.
    /// </summary>
    private const int SecondsOfLastDays = 3 * 24 * 60 * 60;

    /// <summary>
    /// Index 0 is the state without a seasonal picture, index 1 the state with one.
    /// </summary>
    private static readonly string[] ButtonStates = ["UIHelper-State", "Season-State"];
    /// <summary>
    /// The order matters, since UpdateButtonGroup picks the entries by index.
    /// </summary>
    private static readonly string[] ButtonFooterStates = ["", "NewSeason-State", "SeasonComplete-State", "SeasonEnds-State"];

    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();
    /// <summary>
    /// The last value of the countdown, kept so that UpdateButtonGroup can also use it when
    /// something other than the timer triggers it.
    /// </summary>
    private int _secondsLeft;

    public bool IsBattlePassNotificationsVisible => Model.BattlePassNotificationCount > 0 || Model.NotReceivedFinalRewardsCount > 0;

    /// <summary>
    /// Once the season is done, the label is one below the level. With 3 tiers it reads 2 on level
    /// 2 and also on level 3.
    /// </summary>
    public string BattlePassTierLevelValue => (Model.IsBattlePassDone ? Model.BattlePassTierLevel - 1 : Model.BattlePassTierLevel).ToStringInvariant();

    public bool IsBattlePassDone => Model.IsBattlePassDone;

    [Observable] public partial string BattlePassBattlePointsValue { get; private set; } = "";

    [Observable] public partial float BattlePassProgressFillAmount { get; private set; }

    [Observable] public partial string BattlePassSeasonLeftTimeValue { get; private set; } = "";

    /// <summary>Whether the season ends at all. The last one in the content doesn't.</summary>
    [Observable] public partial bool HasSeasonEnd { get; private set; }

    [Observable] public partial bool IsBattlePassNewSeasonVisible { get; private set; }

    /// <summary>The note on the button, or an empty string.</summary>
    [Observable] public partial string BattlePassButtonGroup { get; private set; } = "";

    [Observable] public partial Sprite? SeasonSprite { get; private set; }

    [Observable] public partial string ButtonStateBySeasonResources { get; private set; } = ButtonStates[0];

    public void BattlePassClickHandler() => uiManager.ShowView<BattlePassViewModel>();

    protected override void OnInitialize()
    {
        Model.WhenAny(model => model.BattlePassTierCurrentBattlePoints, model => model.BattlePassRequireBattlePoints)
            .StartWith((Model.BattlePassTierCurrentBattlePoints, Model.BattlePassRequireBattlePoints))
            .Subscribe(now => UpdatePoints(now.Item1, now.Item2)).AddTo(Model.CompositeDisposable);
        Model.CompositeDisposable.Follow(Model, model => model.BattlePassSeasonExpiration, UpdateExpiration);
        Model.CompositeDisposable.Follow(Model, model => model.ActiveUserSeasonId, UpdateSprite);
        Model.CompositeDisposable.Follow(Model, model => model.IsBattlePassNewSeason, isNew =>
        {
            IsBattlePassNewSeasonVisible = isNew;
            UpdateButtonGroup();
        });
    }

    protected override void OnDispose() => _countdown.Clear();

    private void UpdatePoints(int current, int required)
    {
        // The text is capped at the requirement, so 130 points toward 100 read 100/100.
        BattlePassBattlePointsValue = $"{Math.Min(current, required)}/{required}";
        // Without a final reward there is nothing left to collect points for.
        BattlePassProgressFillAmount = required == 0 ? 1f : (float)current / required;
        UpdateButtonGroup();
    }

    /// <summary>
    /// The first matching condition wins: an unseen season that isn't bought, then a completed one,
    /// then one that ends within three days. With 0 seconds left the last condition no longer
    /// holds, and the note is empty.
    /// </summary>
    private void UpdateButtonGroup() => BattlePassButtonGroup = ButtonFooterStates[
        Model is { IsBattlePassNewSeason: true, IsCurrentSeasonPremiumBought: false, IsMetaTutorialFinished: true } ? 1
        : Model.IsBattlePassDone ? 2
        : _secondsLeft is >= 1 and < SecondsOfLastDays ? 3
        : 0];

    private void UpdateExpiration(DateTime expiration)
    {
        // Releases the previous timer and its subscription. Otherwise two countdowns would write
        // to the same properties.
        _countdown.Clear();
        _countdown.Follow(timerManager.GetClientServerTimer(expiration).AddTo(_countdown), timer => timer.TimeLeftInSeconds, seconds =>
        {
            _secondsLeft = seconds;
            BattlePassSeasonLeftTimeValue = seconds.SecondsToUIFormat(localizer);
            // A reading of int.MaxValue stands for a season without an end.
            HasSeasonEnd = seconds < int.MaxValue;
            UpdateButtonGroup();
        });
    }

    /// <summary>
    /// The atlas is loaded asynchronously, so the picture arrives after this method has returned.
    /// </summary>
    private void UpdateSprite(int seasonId) => resources.Request<SpriteAtlasAsset>(atlasProvider.SeasonUniqueAtlas, Model.CompositeDisposable)
        .OnSuccess((SpriteAtlasAsset atlas) =>
        {
            // Sprites are named after the bare season id, so season 12 needs a sprite called 12.
            var name = seasonId.ToStringInvariant();
            if (!atlas.IsSpriteExist(name))
            {
                Log.Warn($"There are no sprite {name} in {atlasProvider.SeasonUniqueAtlas}");
                // SeasonSprite isn't touched here. The state name alone tells the view to do
                // without it.
                ButtonStateBySeasonResources = ButtonStates[0];
            }
            else if (atlas.GetSpriteSafe(name, out var sprite))
            {
                (SeasonSprite, ButtonStateBySeasonResources) = (sprite, ButtonStates[1]);
            }
        })
        .OnFail(() =>
        {
            Log.Warn("Couldn't load seasonal sprite for title screen battle pass.");
            ButtonStateBySeasonResources = ButtonStates[0];
        })
        .Start();
}
