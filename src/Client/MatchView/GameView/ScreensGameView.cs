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

/// <summary>Opens the screens over a match as it and the own player go on.</summary>
public abstract class ScreensGameView<THudViewModel, THudModel> : GameViewBase
    where THudViewModel : MatchHUDViewModelBase<THudModel, THudViewModel>
    where THudModel : MatchHUDModelBase<THudModel>
{
    private THudModel? _mainHudModel;
    private MainHUDHatredModel? _mainHudHatredModel;
    private MainHUDVignetteModel? _mainHudVignetteModel;
    private MainHUDMessageContainerModel? _mainHudMessageContainerModel;
    private StartingMatchModel? _startingMatchModel;
    private bool _isInitialized;

    [Authored(false)]
    public IRxZaridoroFacade RxZaridoroFacade { get; private set; } = null!;

    [Authored(false)]
    public IGamePreloader Preloader { get; private set; } = null!;

    protected ICompositeDisposable CompositeDisposable { get; } = RxExtensions.CreateCompositeDisposable();

    /// <summary>Locations that look alike sound alike.</summary>
    protected virtual int MusicLocationId => Resources.GetGraphicalLocationId(RoomIdentity.LocationId);

    /// <summary>What helping to get somebody earns is paid by the flag.</summary>
    protected virtual bool IsFlagReward => false;

    public override void OnFinish()
    {
        base.OnFinish();
        CloseScreens();
    }

    public override void CloseScreens()
    {
        _isInitialized = true;
        CompositeDisposable.Dispose();
        Close(ref _mainHudModel);
        Close(ref _mainHudHatredModel);
        Close(ref _mainHudVignetteModel);
        Close(ref _mainHudMessageContainerModel);
        Close(ref _startingMatchModel);
    }

    /// <summary>Weapons and sticks of the own player come a little later than the match, and the screens take them once.</summary>
    protected override void Update()
    {
        if (_isInitialized || Domain.All<InputManagerEntity>() is not [{ Player: not null }, ..])
            return;
        _isInitialized = true;
        OnInitialized();
    }

    private static void Close<TModel>(ref TModel? model)
        where TModel : class, IModel
    {
        // Some close themselves, and all end with their layers.
        if (model is { IsInitialized: true })
            model.Dispose();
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
                if (!RoomIdentity.GameMode.IsTutorial() && _startingMatchModel is null)
                {
                    _startingMatchModel = UIManager.ShowView<StartingMatchViewModel, StartingMatchModel>();
                    StartWhenSeen();
                }
                UpdateMainHUDVisible(false);
                new GameViewEventBattleMusic(MusicLocationId.ToStringInvariant()).Publish();
                CompositeDisposable.Follow(RxZaridoroFacade.GetCurrentPlayer()!, player => player.IsDead, UpdateCurrentPlayerIsDead);
                _mainHudMessageContainerModel = UIManager.ShowView<MainHUDMessageContainerViewModel, MainHUDMessageContainerModel>();
                break;
            case MatchState.Finishing:
                UpdateMainHUDVisible(false);
                Close(ref _mainHudVignetteModel);
                Close(ref _mainHudMessageContainerModel);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(state), state, null);
        }
    }

    /// <summary>The goal is told once, and nobody reads it behind the loading screen.</summary>
    private void StartWhenSeen()
    {
        if (!Preloader.IsVisible)
        {
            _startingMatchModel?.Start();
            return;
        }
        Preloader.PreloaderState.Subscribe(isVisible =>
        {
            if (!isVisible)
                _startingMatchModel?.Start();
        }).AddTo(CompositeDisposable);
    }

    private void UpdateCurrentPlayerIsDead(bool isDead)
    {
        if (isDead)
            _mainHudMessageContainerModel?.EndStates();
        else
            Close(ref _mainHudHatredModel);
        UpdateMainHUDVisible(!isDead);
    }

    /// <summary>Once, when there is something to see.</summary>
    protected virtual void OnHudOpened()
    {
    }

    protected virtual void OnHudShown(bool isVisible)
    {
    }

    private void UpdateMainHUDVisible(bool isVisible)
    {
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
        // It stays while the player is down: that is what it fades for.
        if (isVisible)
            _mainHudVignetteModel ??= UIManager.ShowView<MainHUDVignetteViewModel, MainHUDVignetteModel>();
    }

    private void OnPlayerDeadHandler(RxDeathReason deathReason)
    {
        if (RxZaridoroFacade.GetProfile(deathReason.VictimId) is not { IsCurrent: true })
            return;
        Close(ref _mainHudHatredModel);
        _mainHudHatredModel = UIManager.ShowView<MainHUDHatredViewModel, MainHUDHatredModel>();
        _mainHudHatredModel?.InitFromProfile(deathReason.KillerId, deathReason.PerkIcon, deathReason.RewardValue);
    }

    private void OnScoresChanged(RxActivityRewardParameters parameters)
    {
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
