/*
 * Listens to changes of inputs, weapons, the match state and the leader, and forwards them to the
 * GameActivityCounter. Rules connects the sources with the handlers. The time as leader is
 * measured with two fields: _lastLeaderNetId says who leads, and _leaderFrame says since when that
 * time has not been credited yet.
 */
using Game.Common.Fight.Actors;
using Game.Common.Fight.Input;
using Game.Common.Fight.WeaponSystem;
using Game.Server.Fight.Actors;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.GameModes.BattleForKrobles;
using Game.Server.Fight.MatchLogic;

namespace Game.Server.Fight.Counters;

/// <summary>Counts activities that are only visible as changes of entities.</summary>
public sealed partial class GameStatsCounterEntity : Entity, ISingleton, IListener
{
    private byte _lastLeaderNetId;
    private int _leaderFrame;

    public IGameActivityCounter GameActivityCounter { get; set; } = null!;

    [Tracked] public partial ActivityTracker ActivityTracker { get; set; }

    public LoopProvider LoopProvider { get; set; } = null!;

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For<InputDTO>().On(input => input.AttackAxisState).BindToValueFrom((input, state) =>
        {
            if (state.IsManualAttack())
                GameActivityCounter.CountManualAim(input.OwnerId);
        });
        // A death needs a victim, but its reason may be null.
        context.For(ActivityTracker).On(tracker => tracker.PlayerDead)
            .Called(dead => GameActivityCounter.CountDeath(dead.Victim!.NetId, dead.Reason));
        context.For<BaseWeaponSyncModel>().On(weapon => weapon.CurrentServerState).BindToValueFrom((weapon, state) =>
        {
            if (state == WeaponServerStates.Shoot)
                GameActivityCounter.CountShot(weapon.Profile!.NetId);
        });
        context.For<GameModeBase>().On(mode => mode.State).BindToValue(OnMatchState);
        context.For<BattleForKroblesGameModeLogic>().On(logic => logic.Leader).BindToValueFrom((_, leader) => OnLeader(leader));
    }

    private void OnMatchState(MatchState state)
    {
        var frame = Node.Container.CurrentFrameId;
        if (state == MatchState.InProgress)
        {
            GameActivityCounter.SetStartFrame(frame);
            return;
        }
        // Every state other than InProgress moves the last frame and credits the leader, who would
        // otherwise lose the time since taking the lead.
        GameActivityCounter.SetLastFrame(frame);
        CreditLeader();
    }

    private void OnLeader(Player? leader)
    {
        // Must come before _lastLeaderNetId is overwritten, because the time belongs to the
        // previous leader.
        CreditLeader();
        if (leader is not null)
            GameActivityCounter.CountBecomeLeader(leader.PlayerNetId);
        _lastLeaderNetId = leader?.PlayerNetId ?? 0;
    }

    private void CreditLeader()
    {
        // The id 0 means that nobody leads. For example, a leader since frame 100 who is credited
        // in frame 250 gets 150 frames.
        if (_lastLeaderNetId != 0)
            GameActivityCounter.CountFramesAsLeader(_lastLeaderNetId, LoopProvider.FrameNumber - _leaderFrame);
        // The next credit starts here, so no frame is counted twice.
        _leaderFrame = LoopProvider.FrameNumber;
    }
}
