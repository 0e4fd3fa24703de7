/*
 * Publishes messages about the leader and the final countdowns, and view events when the current
 * player gains or loses the lead. OnInitialized follows the values of the game mode, whose
 * callbacks either publish at once or, for the last countdown, start a clock. Update advances that
 * clock and publishes when the delay is over. Two flags keep each countdown message to a single
 * showing.
 */
using Client.Hud.Main;
using Client.Hud.Messages;
using Engine;
using Game.Client.Vellum.GameViewEvents;
using KrobleView._Zaridoro.Facade.DI;
using Screens.Events;

namespace KrobleView.MatchView;

/// <summary>The view of all matches except those for the flag. Announces who leads, and when the end is near.</summary>
public sealed class OldMonolithGameView : ScreensGameView<MainHUDViewModel, MainHUDModel>
{
    // In seconds. The last countdown can begin when the leader dies, and the leader changes one tick later.
    private const float LeaderDelay = 0.3f;

    private bool _isFirstTimeLeaderDefined;
    /// <summary>
    /// Seconds since the last countdown began, or null while it isn't running.
    /// </summary>
    private float? _lastTimerSince;
    private bool _isLastTimerDefined;
    private bool _isWeLeader;

    protected override void OnInitialized()
    {
        base.OnInitialized();
        // Without this game mode nothing is followed, the clock stays null, and Update does no
        // more than the base class.
        if (!RxZaridoroFacade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var mode))
            return;
        CompositeDisposable.Follow(mode, mode => mode.IsLastFinalTimerStarted, isStarted => _lastTimerSince = isStarted ? 0f : null);
        CompositeDisposable.Follow(mode, mode => mode.LeaderId, mode => mode.IsFinalTimerStarted, OnFinalTimerStarted);
        CompositeDisposable.Follow(mode, mode => mode.LeaderId, UpdateIsLeader);
    }

    protected override void Update()
    {
        base.Update();
        if (_isLastTimerDefined || _lastTimerSince is not { } since)
            return;
        // With frames of 0.125 seconds the clock reads 0.125, 0.25 and 0.375, so the message comes
        // in the third. If the leader has no profile by then, each further frame tries again,
        // since the flag below is still unset.
        _lastTimerSince = since + Time.DeltaTime;
        if (_lastTimerSince < LeaderDelay || !RxZaridoroFacade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var mode)
            || RxZaridoroFacade.GetProfile(mode.LeaderId) is not { } leader)
        {
            return;
        }
        (leader.IsCurrent ? GameEventMainHUDMessage.VictoryIsClose() : GameEventMainHUDMessage.LastChance()).Publish();
        _isLastTimerDefined = true;
    }

    private void OnFinalTimerStarted(byte leaderId, bool isStarted)
    {
        // The flag is set only after publishing, so a missing profile leaves the message open for
        // the next change of leader or timer.
        if (_isFirstTimeLeaderDefined || !isStarted || RxZaridoroFacade.GetProfile(leaderId) is not { } leader)
            return;
        (leader.IsCurrent
            ? GameEventMainHUDMessage.CurrentPlayerGetKrobles(leader.PlayerDescriptor, leader.UserBadges)
            : GameEventMainHUDMessage.OtherPlayerGetKrobles(leader.Name, leader.PlayerDescriptor, leader.UserBadges)).Publish();
        _isFirstTimeLeaderDefined = true;
    }

    private void UpdateIsLeader(byte leaderId)
    {
        // Only a change publishes an event. As the field starts as false, a first leader who is
        // someone else causes none.
        var isOwn = leaderId == RxZaridoroFacade.GetCurrentPlayerId();
        if (isOwn && !_isWeLeader)
            new GameViewEventGetCrown().Publish();
        else if (!isOwn && _isWeLeader)
            new GameViewEventLoseCrown().Publish();
        _isWeLeader = isOwn;
    }
}
