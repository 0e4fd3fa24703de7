/*
 * Plays an attack's states locally while the server's weapon catches up. RunShootSimulation fills
 * the queue and sets IsActing, OnClientTick then works through the queue, and OnServerState
 * compares the progress with the server's states. The prediction ends when the server has
 * confirmed the shots, when the wait for that runs out, or when either side cancels. While
 * IsActing is false, state and aim follow ServerWeaponToWrap, so Init must have set it before an
 * attack starts.
 */
using static Game.Common.Fight.WeaponSystem.WeaponServerStates;

namespace Game.Common.Fight.WeaponSystem.Weapons.Client;

/// <summary>
/// A prediction of the player's own weapon, which shows attacks at once instead of one round trip later. Between attacks it copies the server's
/// weapon.
/// </summary>
public sealed partial class ClientWeaponOwn : BaseWeaponSyncModel, IListener
{
    /// <summary>The maximum number of ticks for which the end of an attack waits for the server's confirmation.</summary>
    public const int AfterShootMaxPingTicks = 5;

    private readonly Queue<WeaponServerStates> _statesQueue = new();
    private readonly Dictionary<WeaponServerStates, int> _statesDurationsInTicks = [];
    /// <summary>
    /// Counts down once per tick. A state opened with a duration of 3 goes to 2, 1 and 0 in the
    /// next three ticks, and the third one opens the next state.
    /// </summary>
    private int _currentStateTickLeft;
    private int _afterShootTickLeft;
    /// <summary>
    /// The predicted Shoot states minus those reported by the server during the prediction. Above
    /// zero, the server is still behind.
    /// </summary>
    private int _notApprovedShoots;

    private static new ILogger Log => field ??= LogManager.GetLogger<ClientWeaponOwn>();

    public IWeaponServerStatesInitializer WeaponServerStatesInitializer { get; set; } = null!;

    [Tracked] public partial ZaridoroWeaponModel? ServerWeaponToWrap { get; set; }

    /// <summary>Whether a predicted attack is in progress.</summary>
    public bool IsActing { get; private set; }

    public override float Range => ServerWeaponToWrap!.Range;

    /// <summary>
    /// Already true while the last state runs, so that a following attack can be queued behind it
    /// without a gap.
    /// </summary>
    public override bool IsReadyToNextShoot => !IsActing || _statesQueue.Count == 0;

    public void Init(ZaridoroWeaponModel serverEntity)
    {
        WeaponServerStatesInitializer = this.GetSingleton<IWeaponServerStatesInitializer>();
        WeaponServerStatesInitializer.InitStatesInfo(serverEntity, _statesDurationsInTicks);
        CurrentServerState = serverEntity.CurrentServerState;
        AttackVector = serverEntity.AttackVector;
        Player = serverEntity.Player;
        ServerWeaponToWrap = serverEntity;
        WeaponDefId = serverEntity.WeaponDefId;
        WeaponSkinDefId = serverEntity.WeaponSkinDefId;
        Profile = serverEntity.Profile;
    }

    public void Rules(ListenerContext context)
    {
        context.For(this).On(weapon => weapon.ServerWeaponToWrap != null ? weapon.ServerWeaponToWrap.CurrentServerState : None)
            .BindToValue(OnServerState);
        context.For(this).On(weapon => weapon.ServerWeaponToWrap != null ? weapon.ServerWeaponToWrap.AttackVector : (Vector2?)null)
            .BindToValue(attackVector =>
            {
                // During a prediction the aim from RunShootSimulation stays, because the server's
                // may still belong to an earlier attack.
                if (!IsActing && attackVector is { } vector)
                    AttackVector = vector;
            });
        context.For(this).On(weapon => weapon.ServerWeaponToWrap!.Player).BindToValue(player => Player = player);
    }

    /// <summary>Starts to predict an attack.</summary>
    public void RunShootSimulation(bool isAutoShoot, bool isAttackContinues, Vector2 attackVector)
    {
        // The states are derived from the server's weapon but go into the local queue, so its own
        // queue isn't touched.
        if (!WeaponServerStatesInitializer.EnqueueShootAction(ServerWeaponToWrap!, _statesQueue, isAutoShoot, isAttackContinues))
        {
            Log.Error("Couldn't simulate weapon shoot on client");
            return;
        }
        IsActing = true;
        _afterShootTickLeft = AfterShootMaxPingTicks;
        AttackVector = attackVector;
    }

    public void OnClientTick()
    {
        if (IsActing)
            ProcessCurrentState();
    }

    public void ProcessCurrentState()
    {
        // The last delay is over, but the server may lag behind, so the state is held instead of
        // falling back to an older one. Counting from 5, the fifth tick of waiting ends the
        // prediction. A new attack fills the queue, which skips this branch.
        if (CurrentServerState == AfterShootDelay && _statesQueue.Count == 0 && _currentStateTickLeft <= 0)
        {
            if (--_afterShootTickLeft <= 0)
                StopSimulation();
            return;
        }
        if (CurrentServerState.IsTimed() && --_currentStateTickLeft > 0)
            return;
        if (!CurrentServerState.IsTimed() && CurrentServerState is not (Idle or Canceled))
            Log.Error($"Can't resolve weapon state {CurrentServerState}. This state can't last in time or doesn't exists");
        OpenNextState();
    }

    /// <summary>Cancels the predicted attack.</summary>
    public void CancelAttack()
    {
        _statesQueue.Clear();
        StopSimulation();
    }

    /// <summary>Ends the prediction and copies the server's weapon again.</summary>
    public void StopSimulation()
    {
        // Leaves the queue alone. If states may still be queued, use CancelAttack, which clears it
        // first; otherwise they would be played at the start of the next attack.
        IsActing = false;
        _notApprovedShoots = 0;
        CurrentServerState = ServerWeaponToWrap!.CurrentServerState;
    }

    private void OpenNextState()
    {
        // The state never becomes Idle here, because only the server's weapon decides that.
        while (_statesQueue.TryDequeue(out var next))
        {
            CurrentServerState = next;
            if (!next.IsTimed())
            {
                Log.Error($"Can't resolve weapon state {next}");
                continue;
            }
            if (next == Shoot)
                _notApprovedShoots++;
            // A state without a known duration takes no time, and the loop goes on to the next
            // one. If the queue runs out, the last state stays.
            if (_statesDurationsInTicks.TryGetValue(next, out _currentStateTickLeft))
                return;
        }
    }

    private void OnServerState(WeaponServerStates state)
    {
        if (!IsActing)
        {
            CurrentServerState = state;
            return;
        }
        switch (state)
        {
            // Ends the prediction only if both sides are in the final delay and no shot is
            // unconfirmed. With three predicted shots and two reported ones, the count is 1, so
            // this AfterShootDelay belongs to an earlier shot and is ignored.
            case AfterShootDelay when CurrentServerState == AfterShootDelay && _statesQueue.Count == 0 && _notApprovedShoots <= 0:
                StopSimulation();
                break;
            case Shoot:
                _notApprovedShoots--;
                break;
            case Canceled:
                CancelAttack();
                break;
        }
    }
}
