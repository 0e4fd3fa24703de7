using Client.Hud;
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
using KrobleView._Zaridoro.Facade.DI;
using Screens.Events;
using Screens.Formatting;

namespace KrobleView.MatchView;

/// <summary>The match as a whole in all modes but that of the flag: opens the screens over it as the match and the own player go on.</summary>
public sealed partial class OldMonolithGameView : GameViewBase
{
    private readonly ICompositeDisposable _compositeDisposable = RxExtensions.CreateCompositeDisposable();
    private MainHUDModel? _mainHudModel;
    private MainHUDHatredModel? _mainHudHatredModel;
    private MainHUDVignetteModel? _mainHudVignetteModel;
    private MainHUDMessageContainerModel? _mainHudMessageContainerModel;
    private StartingMatchModel? _startingMatchModel;
    private bool _isInitialized;
    private bool _isFirstTimeLeaderDefined;
    private bool _isLastTimerDefined;
    private bool _isWeLeader;

    [Authored(false)]
    public IRxZaridoroFacade RxZaridoroFacade { get; private set; } = null!;

    public override void OnFinish()
    {
        base.OnFinish();
        CloseScreens();
    }

    /// <summary>The match is over: its results come before its last state.</summary>
    public void CloseScreens()
    {
        _isInitialized = true;
        _compositeDisposable.Dispose();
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

    private void OnInitialized()
    {
        var tracker = RxZaridoroFacade.GetActivityTracker();
        tracker.OnPlayerDead.Subscribe(OnPlayerDeadHandler).AddTo(_compositeDisposable);
        tracker.OnScoreChanged.Subscribe(OnScoresChanged).AddTo(_compositeDisposable);
        _compositeDisposable.Follow(RxZaridoroFacade.GetMatch(), match => match.State, SetMatchState);
        if (!RxZaridoroFacade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var mode))
            return;
        _compositeDisposable.Follow(mode, mode => mode.LeaderId, mode => mode.IsLastFinalTimerStarted, OnLastFinalTimerStarted);
        _compositeDisposable.Follow(mode, mode => mode.LeaderId, mode => mode.IsFinalTimerStarted, OnFinalTimerStarted);
        _compositeDisposable.Follow(mode, mode => mode.LeaderId, UpdateIsLeader);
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
                    _startingMatchModel?.Start();
                }
                UpdateMainHUDVisible(false);
                new GameViewEventBattleMusic(Resources.GetGraphicalLocationId(RoomIdentity.LocationId).ToStringInvariant()).Publish();
                _compositeDisposable.Follow(RxZaridoroFacade.GetCurrentPlayer()!, player => player.IsDead, UpdateCurrentPlayerIsDead);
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

    private void UpdateCurrentPlayerIsDead(bool isDead)
    {
        if (!isDead)
            Close(ref _mainHudHatredModel);
        UpdateMainHUDVisible(!isDead);
    }

    private void UpdateMainHUDVisible(bool isVisible)
    {
        if (_mainHudModel is null && isVisible)
        {
            _mainHudModel = UIManager.ShowView<MainHUDViewModel, MainHUDModel>();
            if (_mainHudModel is not null)
                _mainHudModel.Cursor = Camera;
        }
        if (_mainHudModel is not null)
            _mainHudModel.IsVisible = isVisible;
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
        GameEventMainHUDMessage.FromActivityRewardParameter(parameters.RewardValue, isFlagReward: false).Publish();
        new GameViewEventPlayerKillAssist().Publish();
    }

    private void OnLastFinalTimerStarted(byte leaderId, bool isStarted)
    {
        if (_isLastTimerDefined || !isStarted || RxZaridoroFacade.GetProfile(leaderId) is not { } leader)
            return;
        (leader.IsCurrent ? GameEventMainHUDMessage.VictoryIsClose() : GameEventMainHUDMessage.LastChance()).Publish();
        _isLastTimerDefined = true;
    }

    private void OnFinalTimerStarted(byte leaderId, bool isStarted)
    {
        if (_isFirstTimeLeaderDefined || !isStarted || RxZaridoroFacade.GetProfile(leaderId) is not { } leader)
            return;
        (leader.IsCurrent
            ? GameEventMainHUDMessage.CurrentPlayerGetKrobles(leader.PlayerDescriptor, leader.UserBadges)
            : GameEventMainHUDMessage.OtherPlayerGetKrobles(leader.Name, leader.PlayerDescriptor, leader.UserBadges)).Publish();
        _isFirstTimeLeaderDefined = true;
    }

    private void UpdateIsLeader(byte leaderId)
    {
        var isOwn = leaderId == RxZaridoroFacade.GetCurrentPlayerId();
        if (isOwn && !_isWeLeader)
            new GameViewEventGetCrown().Publish();
        else if (!isOwn && _isWeLeader)
            new GameViewEventLoseCrown().Publish();
        _isWeLeader = isOwn;
    }
}
