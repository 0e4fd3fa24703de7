/*
 * Drives the HUD and the other screens of a match from reactive state. Update waits for the
 * player's input and then calls OnInitialized once, which subscribes to deaths, scores and the
 * match state. The match state decides which screens open or close, and during the match the
 * current player's death or return toggles the HUD. Derived views extend this through
 * OnInitialized, OnHudOpened and OnHudShown. Subscriptions are collected in CompositeDisposable,
 * and CloseScreens ends them together with the screens.
 */
using Client.App;
using Client.Hud.Main;
using Client.Hud.Messages;
using Client.Hud.Overlays;
using Core.Client.UI;
using Core.Rx;
using Core.Rx.IoC;
using Engine;
using Game.Client.Fight.RxFacade;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Entities.Room;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Input;
using Game.Common.Fight.SignalParameters;
using Screens.Events;
using Screens.Formatting;

namespace KrobleView.MatchView;

/// <summary>Opens and closes the screens over a match, depending on the states of the match and of the current player.</summary>
public abstract class ScreensGameView<THudViewModel, THudModel> : GameViewBase
    where THudViewModel : MatchHUDViewModelBase<THudModel, THudViewModel>
    where THudModel : MatchHUDModelBase<THudModel>
{
    private THudModel? _mainHudModel;
    private MainHUDHatredModel? _mainHudHatredModel;
    private MainHUDVignetteModel? _mainHudVignetteModel;
    private MainHUDMessageContainerModel? _mainHudMessageContainerModel;
    private StartingMatchModel? _startingMatchModel;
    /// <summary>
    /// Also set by CloseScreens, so that a view closed before the input arrived doesn't open its
    /// screens afterwards.
    /// </summary>
    private bool _isInitialized;

    [Authored(false)]
    public IRxZaridoroFacade RxZaridoroFacade { get; private set; } = null!;

    [Authored(false)]
    public IGamePreloader Preloader { get; private set; } = null!;

    /// <summary>
    /// Derived classes add their subscriptions here too, so that they end in CloseScreens.
    /// </summary>
    protected ICompositeDisposable CompositeDisposable { get; } = RxExtensions.CreateCompositeDisposable();

    /// <summary>The location whose music is played. Locations that look the same share their music.</summary>
    protected virtual int MusicLocationId => Resources.GetGraphicalLocationId(RoomIdentity.LocationId);

    /// <summary>Whether kill assists earn flag points instead of krobles.</summary>
    protected virtual bool IsFlagReward => false;

    public override void OnFinish()
    {
        base.OnFinish();
        CloseScreens();
    }

    public override void CloseScreens()
    {
        _isInitialized = true;
        // Subscriptions end before the models are closed, otherwise a late change of state could
        // open a screen again.
        CompositeDisposable.Dispose();
        Close(ref _mainHudModel);
        Close(ref _mainHudHatredModel);
        Close(ref _mainHudVignetteModel);
        Close(ref _mainHudMessageContainerModel);
        Close(ref _startingMatchModel);
    }

    /// <summary>Waits for the input of the current player, since the screens read it and the weapons only once.</summary>
    protected override void Update()
    {
        // Looks at the first input entity only. While there is none, or it has no player yet, the
        // next frame tries again.
        if (_isInitialized || Domain.All<InputManagerEntity>() is not [{ Player: not null }, ..])
            return;
        _isInitialized = true;
        OnInitialized();
    }

    private static void Close<TModel>(ref TModel? model)
        where TModel : class, IModel
    {
        // Some screens close themselves, and all are disposed together with their layers.
        if (model is { IsInitialized: true })
            model.Dispose();
        // The fields are tested for null to decide whether a screen has to be opened, so a closed
        // one must not stay in them.
        model = null;
    }

    protected virtual void OnInitialized()
    {
        var tracker = RxZaridoroFacade.GetActivityTracker();
        tracker.OnPlayerDead.Subscribe(OnPlayerDeadHandler).AddTo(CompositeDisposable);
        tracker.OnScoreChanged.Subscribe(OnScoresChanged).AddTo(CompositeDisposable);
        CompositeDisposable.Follow(RxZaridoroFacade.GetMatch(), match => match.State, SetMatchState);
    }

    private void SetMatchState(MatchState state)
    {
        switch (state)
        {
            case MatchState.Waiting:
                UpdateMainHUDVisible(false);
                break;
            case MatchState.InProgress:
                // The null check keeps a repeated InProgress from opening a second start screen.
                if (!RoomIdentity.GameMode.IsTutorial() && _startingMatchModel is null)
                {
                    _startingMatchModel = UIManager.ShowView<StartingMatchViewModel, StartingMatchModel>();
                    StartWhenSeen();
                }
                // The HUD isn't opened here but by the callback for IsDead below, once the player
                // is known to be alive.
                UpdateMainHUDVisible(false);
                new GameViewEventBattleMusic(MusicLocationId.ToStringInvariant()).Publish();
                CompositeDisposable.Follow(RxZaridoroFacade.GetCurrentPlayer()!, player => player.IsDead, UpdateCurrentPlayerIsDead);
                _mainHudMessageContainerModel = UIManager.ShowView<MainHUDMessageContainerViewModel, MainHUDMessageContainerModel>();
                break;
            case MatchState.Finishing:
                // The HUD is only hidden and keeps its model until CloseScreens, while the
                // vignette and the messages are closed for good.
                UpdateMainHUDVisible(false);
                Close(ref _mainHudVignetteModel);
                Close(ref _mainHudMessageContainerModel);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(state), state, null);
        }
    }

    /// <summary>Shows the goal of the match, after the loading screen has disappeared.</summary>
    private void StartWhenSeen()
    {
        if (!Preloader.IsVisible)
        {
            _startingMatchModel?.Start();
            return;
        }
        // The start screen may be closed before loading ends, hence the null check inside. The
        // subscription ends with the others in CloseScreens.
        Preloader.PreloaderState.Subscribe(isVisible =>
        {
            if (!isVisible)
                _startingMatchModel?.Start();
        }).AddTo(CompositeDisposable);
    }

    private void UpdateCurrentPlayerIsDead(bool isDead)
    {
        // On death the messages end their states. On return the screen about the killer is closed,
        // and the HUD comes back.
        if (isDead)
            _mainHudMessageContainerModel?.EndStates();
        else
            Close(ref _mainHudHatredModel);
        UpdateMainHUDVisible(!isDead);
    }

    /// <summary>Called once, when the HUD is shown for the first time.</summary>
    protected virtual void OnHudOpened()
    {
    }

    protected virtual void OnHudShown(bool isVisible)
    {
    }

    private void UpdateMainHUDVisible(bool isVisible)
    {
        // The HUD is created when it is first needed, so hiding it before that does nothing.
        // OnHudOpened runs before OnHudShown, which lets derived classes build their views before
        // they are told about visibility.
        if (_mainHudModel is null && isVisible)
        {
            _mainHudModel = UIManager.ShowView<THudViewModel, THudModel>();
            if (_mainHudModel is not null)
                _mainHudModel.Cursor = Camera;
            OnHudOpened();
        }
        if (_mainHudModel is not null)
        {
            _mainHudModel.IsVisible = isVisible;
            OnHudShown(isVisible);
        }
        // The vignette stays open while the player is dead, since it fades during that time.
        if (isVisible)
            _mainHudVignetteModel ??= UIManager.ShowView<MainHUDVignetteViewModel, MainHUDVignetteModel>();
    }

    private void OnPlayerDeadHandler(RxDeathReason deathReason)
    {
        // Deaths of other players, and of victims without a profile, open no screen.
        if (RxZaridoroFacade.GetProfile(deathReason.VictimId) is not { IsCurrent: true })
            return;
        // Closes a screen left from an earlier death, whose model would otherwise be overwritten
        // while still open.
        Close(ref _mainHudHatredModel);
        _mainHudHatredModel = UIManager.ShowView<MainHUDHatredViewModel, MainHUDHatredModel>();
        _mainHudHatredModel?.InitFromProfile(deathReason.KillerId, deathReason.PerkIcon, deathReason.RewardValue);
    }

    private void OnScoresChanged(RxActivityRewardParameters parameters)
    {
        // Leaves only kill assists of the current player outside the tutorial. An assist of
        // another player, or a different activity of the current one, publishes nothing.
        if (parameters.NetPlayerId != RxZaridoroFacade.GetCurrentPlayerId()
            || RoomIdentity.RoomType == RoomTypeCode.Tutorial
            || parameters.ActivityType != ActivityType.KillAssist)
        {
            return;
        }
        GameEventMainHUDMessage.FromActivityRewardParameter(parameters.RewardValue, IsFlagReward).Publish();
        new GameViewEventPlayerKillAssist().Publish();
    }
}
