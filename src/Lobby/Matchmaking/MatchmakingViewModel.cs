using System.Globalization;
using System.Numerics;
using Client.Events.Analytics;
using Client.Hud;
using Client.Platform;
using Core.Coroutines;
using Game.Client.Vellum.GameViewEvents.Screens;
using Lobby.GameModes;
using Screens.Widgets.Tweens;

namespace Lobby.Matchmaking;

/// <summary>Where players wait for each other, and see at last what awaits them.</summary>
public sealed partial class MatchmakingViewModel(
    ViewModelCollection<MatchmakingPlayerViewModel, MatchmakingPlayerModel> players,
    ViewModelCollection<MatchmakingStickerViewModel, MatchmakingStickerModel> stickers,
    ViewModelCollection<MatchmakingBattleBoosterViewModel, MatchmakingBattleBoosterModel> battleBoosters,
    MatchmakingModel model,
    INativeButtonsHandler nativeButtons,
    ICoroutineManager coroutineManager,
    ITweenManager tweenManager,
    ILocalizer localizer,
    ILogger log) : ViewModelBase<MatchmakingModel, MatchmakingViewModel>(model, log)
{
    // Seconds, but for the units that the header moves by.
    private const float LevelAnimationLength = 1f;
    private const float HeaderAnimationLength = 1f;
    private const float HeaderPositionDelta = 150f;
    private const float Pause = 0.3f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private BackButtonBlockedState _backButtonBlockers;
    private ITweenChain? _startAnimation;

    [Flags]
    private enum BackButtonBlockedState
    {
        None = 0,
        Animation = 1,
        BattleBoosters = 2,
    }

    public ViewModelCollection<MatchmakingPlayerViewModel, MatchmakingPlayerModel> Players => players;

    public ViewModelCollection<MatchmakingStickerViewModel, MatchmakingStickerModel> Stickers => stickers;

    public ViewModelCollection<MatchmakingBattleBoosterViewModel, MatchmakingBattleBoosterModel> BattleBoosters => battleBoosters;

    [Observable] public partial bool StickersInteractive { get; private set; }

    [Observable] public partial float StickersPanelAlpha { get; private set; }

    /// <summary>From where the view has put it.</summary>
    [Observable] public partial Vector2 HeaderPosition { get; private set; }

    [Observable] public partial bool IsBackButtonActive { get; private set; } = true;

    [Observable] public partial bool IsBackButtonInteractable { get; private set; } = true;

    /// <summary>Rather than that others are being looked for.</summary>
    [Observable] public partial bool ShowZombieLevelHeader { get; private set; }

    [Observable] public partial bool PlayZombiePowerHeaderEffect { get; private set; }

    public string GameModeIcon => Model.GameMode.ToIcon();

    public string GameModeName => localizer.Localize(Model.GameMode.ToTextKey("NAME"));

    public string GameModeGoal => localizer.Localize(Model.GameMode.ToTextKey("DESCRIPTION"));

    public string GameModeAdvice => localizer.Localize(Model.GameMode.ToTextKey("ADVICE"));

    public string HardCurrencyLabel => Model.HardCurrency.ToString(CultureInfo.InvariantCulture);

    public bool IsBattleBoostersAvailable => Model.IsBattleBoostersAvailable;

    public string ZombiePowerLevel => (Model.LeagueLevel + 1).ToString(CultureInfo.InvariantCulture);

    public string ZombiePowerBonus => Model.LeagueBonusPercent < 1 ? "" : string.Create(CultureInfo.InvariantCulture, $"+{Model.LeagueBonusPercent}%");

    public string ZombiePowerSprite => $"Icons-icon_power_{GetPowerColor(Model.LeagueLevel)}";

    public string ZombiePowerBackSprite => $"Matches-board_power_{GetPowerColor(Model.LeagueLevel)}";

    public void CloseButtonClickHandler()
    {
        if (IsBackButtonActive && IsBackButtonInteractable)
            Model.CancelMatchmaking();
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Model.CompositeDisposable.Follow(Model, model => model.IsStickerAvailable, isAvailable =>
            (StickersInteractive, StickersPanelAlpha) = (isAvailable, isAvailable ? 1f : 0.5f));
        Model.When(model => model.IsMatchStarting).Where(static isStarting => isStarting).Subscribe(_ => PlayStartAnimation())
            .AddTo(Model.CompositeDisposable);
        Model.CompositeDisposable.Follow(Model, model => model.IsPendingActivationOfBattleBooster, isPending =>
            SetBackButtonBlocker(BackButtonBlockedState.BattleBoosters, isPending));
        nativeButtons.OnNativeButtonClicked.Subscribe(_ => OnNativeBackButtonClicked()).AddTo(Model.CompositeDisposable);
        players.Bind(Model.Players);
        stickers.Bind(Model.Stickers);
        battleBoosters.Bind(Model.BattleBoosters);
        Model.CompositeDisposable.Follow(Model, model => model.IsOnboardInProgress, isInProgress => IsBackButtonActive = !isInProgress);
        new GameViewEventMatchmakingViewEnabled().Publish();
    }

    protected override void OnDispose()
    {
        coroutineManager.KillCoroutines(_coroutineTag);
        _startAnimation?.Dispose();
        players.Unbind();
        stickers.Unbind();
        battleBoosters.Unbind();
        base.OnDispose();
    }

    private static string GetPowerColor(int league) => league switch { 0 => "green", 1 => "yellow", _ => "red" };

    private void OnNativeBackButtonClicked()
    {
        if (IsFocused && Model.IsInitialized)
            CloseButtonClickHandler();
    }

    private void PlayStartAnimation()
    {
        var up = new Vector2(0f, HeaderPositionDelta);
        SetBackButtonBlocker(BackButtonBlockedState.Animation, isBlocked: true);
        _startAnimation = tweenManager.BuildTweenChain()
            .Vector2(default, up, HeaderAnimationLength * 0.5f, offset => HeaderPosition = offset, Ease.EaseInBack)
            .TweenAction(() =>
            {
                ShowZombieLevelHeader = true;
                new GameViewEventMatchmakingHeader().Publish();
                IsBackButtonActive = false;
            })
            .Vector2(up, default, HeaderAnimationLength * 0.5f, offset => HeaderPosition = offset, Ease.EaseOutBack)
            .TweenAction(() => coroutineManager.RunCoroutine(ShowLevels(), _coroutineTag))
            .Wait(LevelAnimationLength + Pause + Pause + Pause)
            .TweenAction(() =>
            {
                PlayZombiePowerHeaderEffect = true;
                new GameViewEventMatchmakingEnemyLevelShine().Publish();
            })
            .Sequence();
        _startAnimation.Play();
    }

    private IEnumerator<YieldData> ShowLevels()
    {
        var pause = LevelAnimationLength / Math.Max(1, players.Count);
        foreach (var player in players.Reverse().ToArray())
        {
            player.PlayLevelAnimation();
            yield return pause;
        }
    }

    private void SetBackButtonBlocker(BackButtonBlockedState blocker, bool isBlocked)
    {
        _backButtonBlockers = isBlocked ? _backButtonBlockers | blocker : _backButtonBlockers & ~blocker;
        IsBackButtonInteractable = _backButtonBlockers == BackButtonBlockedState.None;
    }
}

public sealed partial class MatchmakingStickerViewModel(MatchmakingStickerModel model, ILogger log)
    : ViewModelBase<MatchmakingStickerModel, MatchmakingStickerViewModel>(model, log)
{
    public string StickerIcon => $"sticker_{Model.Icon}";

    public void StickerClickHandler() => Model.ShowSticker();
}
