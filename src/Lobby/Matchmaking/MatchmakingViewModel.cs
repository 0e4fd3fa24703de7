/*
 * Drives the queue screen for both kinds of queue: header, sticker panel, boosters, back button
 * and the animation at the start of a match. QueueViewModel holds the shared part and offers it to
 * the views as IQueue, while the two derived classes bind their player cards and decide the order
 * in which levels appear. When the model reports that the match is starting, a tween chain swaps
 * the header, and a coroutine then plays the level animation of one card after another.
 * Cancelling, by the button or the native back key, goes through CloseButtonClickHandler.
 */
using System.ComponentModel;
using System.Globalization;
using System.Numerics;
using Client.Events.Analytics;
using Client.Platform;
using Client.Widgets;
using Core.Coroutines;
using Game.Client.Vellum.GameViewEvents.Screens;
using Game.Client.Vellum.UI.ViewModels.Matchmaking;
using Screens.Widgets.Tweens;

namespace Lobby.Matchmaking;

/// <summary>The members that the views of both queues use.</summary>
public interface IQueue : INotifyPropertyChanged
{
    ViewModelCollection<MatchmakingStickerViewModel, MatchmakingStickerModel> Stickers { get; }

    ViewModelCollection<MatchmakingBattleBoosterViewModel, MatchmakingBattleBoosterModel> BattleBoosters { get; }

    bool StickersInteractive { get; }

    float StickersPanelAlpha { get; }

    /// <summary>The offset from the position in the view.</summary>
    Vector2 HeaderPosition { get; }

    /// <summary>
    /// Off during onboarding and once the header has changed for the match start. A temporary block
    /// is expressed by IsBackButtonInteractable instead.
    /// </summary>
    bool IsBackButtonActive { get; }

    bool IsBackButtonInteractable { get; }

    /// <summary>Whether the header shows the level of the toys, instead of the search for players.</summary>
    bool ShowZombieLevelHeader { get; }

    bool PlayZombiePowerHeaderEffect { get; }

    string GameModeIcon { get; }

    string GameModeName { get; }

    string GameModeGoal { get; }

    string GameModeAdvice { get; }

    string HardCurrencyLabel { get; }

    bool IsBattleBoostersAvailable { get; }

    string ZombiePowerLevel { get; }

    string ZombiePowerBonus { get; }

    bool HasZombiePowerBonus { get; }

    string ZombiePowerSprite { get; }

    void CloseButtonClickHandler();
}

/// <summary>The icons for the strength of the toys in a league.</summary>
internal static class LeaguePictures
{
    /// <summary>
    /// Builds the sprite name from the league, for example "Icons-icon_power_yellow" for league 1.
    /// </summary>
    public static string ToPowerSprite(this int league) => $"Icons-icon_power_{GetColor(league)}";

    public static string ToPowerBackSprite(this int league) => $"Matches-board_power_{GetColor(league)}";

    /// <summary>
    /// Leagues count from 0. Everything other than 0 and 1 is red, so higher leagues need no entry
    /// of their own.
    /// </summary>
    private static string GetColor(int league) => league switch { 0 => "green", 1 => "yellow", _ => "red" };
}

/// <summary>The screen on which players wait for a match. When all have been found, it shows their levels and the strength of the toys.</summary>
public abstract partial class QueueViewModel<TModel, TSelf>(
    ViewModelCollection<MatchmakingStickerViewModel, MatchmakingStickerModel> stickers,
    ViewModelCollection<MatchmakingBattleBoosterViewModel, MatchmakingBattleBoosterModel> battleBoosters,
    TModel model,
    INativeButtonsHandler nativeButtons,
    ICoroutineManager coroutineManager,
    ITweenManager tweenManager,
    ILocalizer localizer,
    ILogger log) : ViewModelBase<TModel, TSelf>(model, log), IQueue
    where TModel : QueueModel<TModel>
    where TSelf : class, IViewModel<TSelf, TModel>
{
    // In seconds, except for the distance by which the header moves.
    private const float LevelAnimationLength = 1f;
    private const float HeaderAnimationLength = 1f;
    /// <summary>
    /// Added to the header's vertical offset, in the units of the view.
    /// </summary>
    private const float HeaderPositionDelta = 150f;
    /// <summary>
    /// Used three times in a row after the levels, which adds 0.9 seconds.
    /// </summary>
    private const float Pause = 0.3f;

    /// <summary>
    /// Marks the coroutine that shows the levels, so that it can be stopped on disposal.
    /// </summary>
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    /// <summary>
    /// The reasons that currently block the back button. Change it through SetBackButtonBlocker,
    /// which also updates IsBackButtonInteractable.
    /// </summary>
    private BackButtonBlockedState _backButtonBlockers;
    /// <summary>
    /// Null until a match starts, hence the null check on disposal.
    /// </summary>
    private ITweenChain? _startAnimation;

    /// <summary>
    /// The values are separate bits, so that several reasons can hold at once and end
    /// independently.
    /// </summary>
    [Flags]
    private enum BackButtonBlockedState
    {
        None = 0,
        Animation = 1,
        BattleBoosters = 2,
    }

    public ViewModelCollection<MatchmakingStickerViewModel, MatchmakingStickerModel> Stickers => stickers;

    public ViewModelCollection<MatchmakingBattleBoosterViewModel, MatchmakingBattleBoosterModel> BattleBoosters => battleBoosters;

    [Observable] public partial bool StickersInteractive { get; private set; }

    [Observable] public partial float StickersPanelAlpha { get; private set; }

    [Observable] public partial Vector2 HeaderPosition { get; private set; }

    [Observable] public partial bool IsBackButtonActive { get; private set; } = true;

    [Observable] public partial bool IsBackButtonInteractable { get; private set; } = true;

    [Observable] public partial bool ShowZombieLevelHeader { get; private set; }

    [Observable] public partial bool PlayZombiePowerHeaderEffect { get; private set; }

    public string GameModeIcon => Model.GameMode.ToIcon();

    public string GameModeName => localizer.Localize(Model.GameMode.ToTextKey("NAME"));

    public string GameModeGoal => localizer.Localize(Model.GameMode.ToTextKey("DESCRIPTION"));

    public string GameModeAdvice => localizer.Localize(Model.GameMode.ToTextKey("ADVICE"));

    public string HardCurrencyLabel => Model.HardCurrency.ToString(CultureInfo.InvariantCulture);

    public bool IsBattleBoostersAvailable => Model.IsBattleBoostersAvailable;

    /// <summary>
    /// Leagues count from 0 in the model but from 1 on the screen, so league 0 is shown as "1".
    /// </summary>
    public string ZombiePowerLevel => (Model.LeagueLevel + 1).ToString(CultureInfo.InvariantCulture);

    public bool HasZombiePowerBonus => Model.LeagueBonusPercent > 0;

    /// <summary>
    /// Empty without a bonus, matching HasZombiePowerBonus; a bonus of 12 gives "+12%".
    /// </summary>
    public string ZombiePowerBonus => Model.LeagueBonusPercent < 1 ? "" : string.Create(CultureInfo.InvariantCulture, $"+{Model.LeagueBonusPercent}%");

    public string ZombiePowerSprite => Model.LeagueLevel.ToPowerSprite();

    public string ZombiePowerBackSprite => Model.LeagueLevel.ToPowerBackSprite();

    /// <summary>Returns the players in the order in which their levels appear.</summary>
    protected abstract IReadOnlyList<MatchmakingPlayerViewModel> GetPlayers();

    /// <summary>
    /// Shared by the button on the screen and the native back key, so the check here covers both.
    /// Both flags must allow it.
    /// </summary>
    public void CloseButtonClickHandler()
    {
        if (IsBackButtonActive && IsBackButtonInteractable)
            Model.CancelMatchmaking();
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // During the pause between stickers the panel stays visible at half opacity but does not
        // react.
        Model.CompositeDisposable.Follow(Model, model => model.IsStickerAvailable, isAvailable =>
            (StickersInteractive, StickersPanelAlpha) = (isAvailable, isAvailable ? 1f : 0.5f));
        // Reacts only when the flag becomes true; a reset to false starts no animation.
        Model.When(model => model.IsMatchStarting).Where(static isStarting => isStarting).Subscribe(_ => PlayStartAnimation())
            .AddTo(Model.CompositeDisposable);
        // Prevents leaving the queue while the answer to a booster request is outstanding.
        Model.CompositeDisposable.Follow(Model, model => model.IsPendingActivationOfBattleBooster, isPending =>
            SetBackButtonBlocker(BackButtonBlockedState.BattleBoosters, isPending));
        nativeButtons.OnNativeButtonClicked.Subscribe(_ => OnNativeBackButtonClicked()).AddTo(Model.CompositeDisposable);
        stickers.Bind(Model.Stickers);
        battleBoosters.Bind(Model.BattleBoosters);
        Model.CompositeDisposable.Follow(Model, model => model.IsOnboardInProgress, isInProgress => IsBackButtonActive = !isInProgress);
    }

    protected override void OnDispose()
    {
        // The coroutine runs beside the tween chain, so disposing the chain would not stop it.
        coroutineManager.KillCoroutines(_coroutineTag);
        _startAnimation?.Dispose();
        stickers.Unbind();
        battleBoosters.Unbind();
        base.OnDispose();
    }

    private void OnNativeBackButtonClicked()
    {
        // The native key is not tied to this screen, so presses are ignored unless the screen has
        // the focus and its model is ready.
        if (IsFocused && Model.IsInitialized)
            CloseButtonClickHandler();
    }

    private void PlayStartAnimation()
    {
        var up = new Vector2(0f, HeaderPositionDelta);
        // Blocks cancelling from the very start of the animation; the button itself is switched
        // off half a second later, when the header changes.
        SetBackButtonBlocker(BackButtonBlockedState.Animation, isBlocked: true);
        // Runs step by step: the header moves by 150 in 0.5 seconds, changes its content, and
        // returns in another 0.5. The levels then get 1 second plus three pauses of 0.3, so the
        // effect begins about 2.9 seconds after the start.
        _startAnimation = tweenManager.BuildTweenChain()
            .Vector2(default, up, HeaderAnimationLength * 0.5f, offset => HeaderPosition = offset, Ease.EaseInBack)
            .TweenAction(() =>
            {
                // The content is swapped at the turning point, between the move away and the move
                // back.
                ShowZombieLevelHeader = true;
                new GameViewEventMatchmakingHeader().Publish();
                IsBackButtonActive = false;
            })
            .Vector2(up, default, HeaderAnimationLength * 0.5f, offset => HeaderPosition = offset, Ease.EaseOutBack)
            .TweenAction(() => coroutineManager.RunCoroutine(ShowLevels(), _coroutineTag))
            .Wait(LevelAnimationLength + Pause + Pause + Pause)
            .TweenAction(() =>
            {
                // The wait before this step is longer than the whole run of ShowLevels, so all
                // cards have been started by now.
                PlayZombiePowerHeaderEffect = true;
                new GameViewEventMatchmakingEnemyLevelShine().Publish();
            })
            .Sequence();
        _startAnimation.Play();
    }

    /// <summary>
    /// Starts the level animation of each card in turn, spread evenly over LevelAnimationLength
    /// however many cards there are: four cards start 0.25 seconds apart, two cards 0.5. The order
    /// comes from GetPlayers.
    /// </summary>
    private IEnumerator<YieldData> ShowLevels()
    {
        var players = GetPlayers();
        // The lower limit of 1 keeps the divisor from being zero when there are no cards.
        var pause = LevelAnimationLength / Math.Max(1, players.Count);
        foreach (var player in players)
        {
            player.PlayLevelAnimation();
            yield return pause;
        }
    }

    private void SetBackButtonBlocker(BackButtonBlockedState blocker, bool isBlocked)
    {
        // Sets or clears one bit and leaves the other alone. With both reasons set the value is 3;
        // when the booster request ends, 3 & ~2 leaves 1, and the button remains blocked by the
        // animation.
        _backButtonBlockers = isBlocked ? _backButtonBlockers | blocker : _backButtonBlockers & ~blocker;
        IsBackButtonInteractable = _backButtonBlockers == BackButtonBlockedState.None;
    }
}

public sealed partial class MatchmakingViewModel(
    ViewModelCollection<MatchmakingPlayerViewModel, MatchmakingPlayerModel> players,
    ViewModelCollection<MatchmakingStickerViewModel, MatchmakingStickerModel> stickers,
    ViewModelCollection<MatchmakingBattleBoosterViewModel, MatchmakingBattleBoosterModel> battleBoosters,
    MatchmakingModel model,
    INativeButtonsHandler nativeButtons,
    ICoroutineManager coroutineManager,
    ITweenManager tweenManager,
    ILocalizer localizer,
    ILogger log)
    : QueueViewModel<MatchmakingModel, MatchmakingViewModel>(stickers, battleBoosters, model, nativeButtons, coroutineManager, tweenManager, localizer, log)
{
    public ViewModelCollection<MatchmakingPlayerViewModel, MatchmakingPlayerModel> Players => players;

    /// <summary>
    /// The model fills its slots from the end, so the reversed order begins with the first player
    /// and matches the sort index of the taken places. Free places come last.
    /// </summary>
    protected override IReadOnlyList<MatchmakingPlayerViewModel> GetPlayers() => [.. players.Reverse()];

    protected override void OnInitialize()
    {
        base.OnInitialize();
        players.Bind(Model.Players);
        new GameViewEventMatchmakingViewEnabled().Publish();
    }

    protected override void OnDispose()
    {
        // Released before the base class disposes, the reverse of the order in OnInitialize.
        players.Unbind();
        base.OnDispose();
    }
}

/// <summary>The queue for two teams, with the own one on the left.</summary>
public sealed partial class CoopMatchmakingViewModel(
    ViewModelCollection<MatchmakingPlayerViewModel, MatchmakingPlayerModel> team,
    ViewModelCollection<MatchmakingPlayerViewModel, MatchmakingPlayerModel> enemyTeam,
    ViewModelCollection<MatchmakingStickerViewModel, MatchmakingStickerModel> stickers,
    ViewModelCollection<MatchmakingBattleBoosterViewModel, MatchmakingBattleBoosterModel> battleBoosters,
    CoopMatchmakingModel model,
    INativeButtonsHandler nativeButtons,
    ICoroutineManager coroutineManager,
    ITweenManager tweenManager,
    ILocalizer localizer,
    ILogger log)
    : QueueViewModel<CoopMatchmakingModel, CoopMatchmakingViewModel>(
        stickers, battleBoosters, model, nativeButtons, coroutineManager, tweenManager, localizer, log)
{
    public ViewModelCollection<MatchmakingPlayerViewModel, MatchmakingPlayerModel> Team => team;

    public ViewModelCollection<MatchmakingPlayerViewModel, MatchmakingPlayerModel> EnemyTeam => enemyTeam;

    /// <summary>
    /// Despite its name, the value holds the seconds left until the match is joined, so the label
    /// counts down.
    /// </summary>
    public string TimeLabel => Model.ElapsedTime.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// False at 0, so the view can tell a running countdown from none.
    /// </summary>
    public bool IsCountingDown => Model.ElapsedTime > 0;

    /// <summary>
    /// The levels of the own team appear first, then those of the other team, each in slot order.
    /// </summary>
    protected override IReadOnlyList<MatchmakingPlayerViewModel> GetPlayers() => [.. team, .. enemyTeam];

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Each side has its own collection, so the cards of a team stay together and need no sort
        // index.
        team.Bind(Model.Team);
        enemyTeam.Bind(Model.EnemyTeam);
        new GameViewEventCoopMatchmakingViewEnabled().Publish();
    }

    protected override void OnDispose()
    {
        team.Unbind();
        enemyTeam.Unbind();
        base.OnDispose();
    }
}
