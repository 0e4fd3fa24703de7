/*
 * Lets the tutorial script wait until something has happened in the arena, such as a player
 * arriving, enemies dying or krobles changing hands. A concrete goal reports through Condition,
 * which either looks at the arena when asked or reads counters and flags kept by listeners from
 * Rules or by Step. Setters supply the targets before Start, and Reset clears them for the next
 * use. EnemyKilledScenarioGoal departs from this, as it is run once to count in the background and
 * again to wait for the result.
 */
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.GuiElements;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.Tutorial;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.InteractiveObjects;

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps.Goals;

// Steps that wait for something in the arena.

/// <summary>A goal for the players who are in the match when it is checked for the first time.</summary>
public abstract partial class PlayersGoal : BaseScenarioGoal
{
    /// <summary>
    /// Null until the first access, then the same list until Reset, so successive checks compare
    /// the same players.
    /// </summary>
    private List<Player>? _allPlayers;

    protected List<Player> Players => _allPlayers ??= [.. this.GetAll<Player>()];

    public override void Reset()
    {
        base.Reset();
        _allPlayers = null;
    }

    /// <summary>Returns the distance between the point and the edge of the player's body.</summary>
    protected static float GetDistance(Player player, Vector2 point) =>
        Math.Max(0f, Vector2.Distance(player.Position, point) - PlayerCommon.Radius);
}

/// <summary>Waits until a player reaches a point or crosses a line.</summary>
[ServerSyncedEntity(EntityTypeCode.PlayerAtPositionScenarioGoal)]
public sealed partial class PlayerAtPositionScenarioGoal : PlayersGoal
{
    /// <summary>
    /// The players who hadn't crossed the line at the first check, or null before it. Only they can
    /// cross it later.
    /// </summary>
    private List<Player>? _playersBeforeLine;
    private WorkingMode _workingMode;
    private Vector2 _targetPosition;
    private float _tolerance;
    private float _lineCoordinate;
    private Func<Vector2, float, bool> _isPlayerAcrossedLineCheck = null!;

    /// <summary>
    /// These are flags because a point and a line can be set together. Reaching either one is then
    /// enough.
    /// </summary>
    [Flags]
    private enum WorkingMode
    {
        None = 0,
        AtPoint = 1,
        CrossLine = 2,
    }

    public override bool Condition
    {
        get
        {
            // Without a target the goal could never be reached, so it logs an error and counts as
            // reached to keep the script going.
            if (_workingMode == WorkingMode.None)
            {
                Log.Error($"Incorrect value - {_workingMode} of enum {nameof(WorkingMode)}");
                return true;
            }
            // The tolerance must be above 0, because the comparison is strict and the smallest
            // distance is 0. Reading this property can also change state, as the first line check
            // records who is still in front of the line.
            return (_workingMode.HasFlag(WorkingMode.AtPoint) && Players.Exists(player => GetDistance(player, _targetPosition) < _tolerance))
                || (_workingMode.HasFlag(WorkingMode.CrossLine) && IsLineCrossed());
        }
    }

    private static new ILogger Log => field ??= LogManager.GetLogger<PlayerAtPositionScenarioGoal>();

    public void SetPlayerTargetPosition(Vector2 targetPosition, float tolerance)
    {
        (_targetPosition, _tolerance) = (targetPosition, tolerance);
        _workingMode |= WorkingMode.AtPoint;
    }

    public void SetVerticalLineLeftToRight(float lineCoordinate) => SetLine(lineCoordinate, static (position, line) => position.x > line);

    public void SetVerticalLineRightToLeft(float lineCoordinate) => SetLine(lineCoordinate, static (position, line) => position.x < line);

    public void SetHorizontalLineDownToUp(float lineCoordinate) => SetLine(lineCoordinate, static (position, line) => position.y > line);

    public void SetHorizontalLineUpToDown(float lineCoordinate) => SetLine(lineCoordinate, static (position, line) => position.y < line);

    public override void Reset()
    {
        base.Reset();
        (_playersBeforeLine, _workingMode) = (null, WorkingMode.None);
    }

    /// <summary>
    /// Only one line is active, since another call replaces both coordinate and direction. The
    /// checks are strict, so a player exactly on the line isn't across yet.
    /// </summary>
    private void SetLine(float lineCoordinate, Func<Vector2, float, bool> isAcross)
    {
        (_lineCoordinate, _isPlayerAcrossedLineCheck) = (lineCoordinate, isAcross);
        _workingMode |= WorkingMode.CrossLine;
    }

    private bool IsLineCrossed()
    {
        // With a left-to-right line at 10 and players at x = 4 and x = 12, only the first one is
        // recorded, and the goal is reached when that player passes 10. If everybody is already
        // across at the first check, the list is empty and the goal is reached at once.
        _playersBeforeLine ??= Players.FindAll(player => !IsAcross(player));
        return _playersBeforeLine.Count == 0 || _playersBeforeLine.Exists(IsAcross);
    }

    private bool IsAcross(Player player) => _isPlayerAcrossedLineCheck(player.Position, _lineCoordinate);
}

/// <summary>Waits until a player is near one of several objects.</summary>
public abstract partial class DistanceGoal : PlayersGoal
{
    /// <summary>
    /// Until a distance is set, any distance will do, so one player and one object are enough.
    /// </summary>
    private float _targetDistance = float.MaxValue;

    /// <summary>
    /// The positions are read again at each check, so moving objects are followed. Without any
    /// object or player the goal stays open. A distance equal to the limit counts.
    /// </summary>
    public override bool Condition => GetPositions().Any(point => Players.Exists(player => GetDistance(player, point) <= _targetDistance));

    public void SetupTargetDistance(float targetDistance) => _targetDistance = targetDistance;

    public override void Reset()
    {
        base.Reset();
        _targetDistance = float.MaxValue;
    }

    protected abstract IEnumerable<Vector2> GetPositions();
}

[ServerSyncedEntity(EntityTypeCode.CollectorAtDistanceScenarioGoal)]
public sealed partial class CollectorAtDistanceScenarioGoal : DistanceGoal
{
    public IInteractiveObjectFacade InteractiveObjectFacade { get; set; } = null!;

    protected override IEnumerable<Vector2> GetPositions() =>
        InteractiveObjectFacade.GetAll<Collector>().Select(static collector => collector.Position);
}

/// <summary>Waits until a player is near an enemy, whether or not it has noticed them.</summary>
[ServerSyncedEntity(EntityTypeCode.EnemyAgredScenarioGoal)]
public sealed partial class EnemyAgrredScenarioGoal : DistanceGoal
{
    protected override IEnumerable<Vector2> GetPositions() => this.GetAll<Enemy>().Select(static enemy => enemy.Position);
}

/// <summary>
/// Counts kills while the script continues, and can wait for their number later. Surplus kills count for the next goal. The goal is also reached
/// when no enemy is left.
/// </summary>
[ServerSyncedEntity(EntityTypeCode.EnemyKilledScenarioGoal)]
public sealed partial class EnemyKilledScenarioGoal : BaseScenarioGoal
{
    /// <summary>
    /// Set by WaitGoalSucceeded. The goal then holds up the script, and kills count only while it
    /// is in progress.
    /// </summary>
    private bool _waitGoalSucceed;
    /// <summary>
    /// Set by SetMaxKillsToCount. Start then finishes at once, and kills go on counting after that.
    /// </summary>
    private bool _justTracking;
    private int _killedEnemies;
    private int _maxKilledEnemies;

    /// <summary>
    /// The second part avoids waiting for kills that can't happen. If 3 kills are needed, 2 are
    /// counted and no enemy has health left, the goal is reached.
    /// </summary>
    public override bool Condition =>
        _killedEnemies >= _maxKilledEnemies || !this.GetAll<Enemy>().Exists(static enemy => enemy.Health > 0);

    public bool IsRulesMustWork => _justTracking || (_waitGoalSucceed && IsInProgress);

    /// <summary>
    /// Starts the counting phase. The count isn't set to 0 here, because it may hold surplus kills
    /// from the previous goal. WaitGoalSucceeded later switches to the waiting phase and keeps this
    /// target.
    /// </summary>
    public void SetMaxKillsToCount(int killsToCount)
    {
        if (CurrentStep != ScenarioStepState.JustCreated)
            throw new InvalidOperationException("Currently excpect, that enemies kills max count can't be changed at inprogress");
        (_maxKilledEnemies, _justTracking) = (killsToCount, true);
    }

    public void WaitGoalSucceeded(string? hintKeyIfNotReachedYet)
    {
        (_waitGoalSucceed, _justTracking) = (true, false);
        // The hint appears only if the goal is still open at this moment. Index 0 needs at least
        // one HintScenarioStep to exist.
        if (!Condition && !string.IsNullOrWhiteSpace(hintKeyIfNotReachedYet))
            this.GetAll<HintScenarioStep>()[0].ForceSetHint(hintKeyIfNotReachedYet, TutorialHints.UpperHint);
    }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For<Enemy>().On(enemy => enemy.KilledByNetId).BindToValueFrom((_, killer) =>
        {
            // When an enemy returns to the pool, its killer is reset. This isn't a kill.
            if (killer != NetPlayerManager.UndefinedNetPlayerId && IsRulesMustWork)
                _killedEnemies++;
        });
    }

    public override void Start()
    {
        base.Start();
        if (_justTracking)
            Finish();
    }

    public override void Reset()
    {
        base.Reset();
        // The counting phase ends with a reset too, but the waiting phase still needs the target
        // and the kills.
        if (_justTracking)
            return;
        _waitGoalSucceed = false;
        // With 5 kills and a target of 3, 2 kills carry over. The lower limit of 0 matters when
        // the goal was reached for lack of enemies: 1 kill of 3 leaves 0, not -2.
        _killedEnemies = Math.Max(0, _killedEnemies - _maxKilledEnemies);
        _maxKilledEnemies = 0;
    }
}

/// <summary>Waits until half of the krobles that the richest player carries are in a collector.</summary>
[ServerSyncedEntity(EntityTypeCode.KroblesCollectedScenarioGoal)]
public sealed partial class KroblesCollectedScenarioGoal : BaseScenarioGoal
{
    private bool _isCollectorCapacityCorrected;
    private bool _autoCalcKrobles;
    private int _collectedKrobles;
    private int _maxKroblesCount;

    public override bool Condition => _collectedKrobles >= _maxKroblesCount;

    private static new ILogger Log => field ??= LogManager.GetLogger<KroblesCollectedScenarioGoal>();

    public void SetHalfAsMaxKroblesToCount()
    {
        if (CurrentStep != ScenarioStepState.JustCreated)
        {
            Log.Error("Currently excpect, that krobles max count can't be changed at inprogress");
            return;
        }
        // Halves are rounded down, so 7 krobles give a target of 3. A single kroble is treated
        // apart, because 1 / 2 is 0 and the goal would be reached without a delivery. Max throws
        // if there is no player.
        var maxKrobles = this.GetAll<Player>().Max(static player => player.Krobles);
        (_autoCalcKrobles, _maxKroblesCount) = (true, maxKrobles == 1 ? 1 : maxKrobles / 2);
    }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For<Player>().On(player => player.KroblesCollected).Called(OnKroblesCollected);
    }

    public override void Reset()
    {
        base.Reset();
        _isCollectorCapacityCorrected = false;
        _autoCalcKrobles = false;
        _collectedKrobles = 0;
        _maxKroblesCount = 0;
    }

    private void OnKroblesCollected(KroblesCollectedParameters delivery)
    {
        if (!IsInProgress)
            return;
        if (_autoCalcKrobles && !_isCollectorCapacityCorrected)
        {
            // The first delivery shows which collector is in use, and its own capacity is set to
            // the target. This happens once per use of the goal. Single throws unless exactly one
            // collector has this id.
            this.GetAll<Collector>().Single(collector => collector.Node.Id == delivery.CollectorId).OwnCapacity = _maxKroblesCount;
            _isCollectorCapacityCorrected = true;
        }
        _collectedKrobles += delivery.Krobles;
    }
}

/// <summary>Waits until enough krobles were picked up. They count even if they are lost again.</summary>
[ServerSyncedEntity(EntityTypeCode.KroblesPickedUpScenarioGoal)]
public sealed partial class KroblesPickedUpScenarioGoal : BaseScenarioGoal
{
    private int _maxKroblesCount;
    private int _pickedUpKrobles;
    private int _lastUserKroblesCount;

    public override bool Condition => _pickedUpKrobles >= _maxKroblesCount;

    public void SetMaxKroblesToCount(int maxKroblesCount)
    {
        if (CurrentStep != ScenarioStepState.JustCreated)
            throw new InvalidOperationException("Currently excpect, that krobles max count can't be changed at inprogress");
        _maxKroblesCount = maxKroblesCount;
    }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For<Player>().On(player => player.Krobles).BindToValueFrom((_, krobles) =>
        {
            if (!IsInProgress)
                return;
            // Only increases are added, so losses don't reduce the sum. Starting from 0, the
            // counts 5, 2 and 4 add 5, 0 and 2, which makes 7.
            _pickedUpKrobles += Math.Max(0, krobles - _lastUserKroblesCount);
            _lastUserKroblesCount = krobles;
        });
    }

    public override void Reset()
    {
        base.Reset();
        (_maxKroblesCount, _pickedUpKrobles) = (0, 0);
    }
}

/// <summary>Waits until a grave has disappeared because it is empty.</summary>
[ServerSyncedEntity(EntityTypeCode.GraveCollectGoal)]
public sealed partial class GraveCollectGoal : BaseScenarioGoal
{
    private bool _collected;

    public override bool Condition => _collected;

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // The destruction of any grave counts, and its remaining content isn't checked.
        context.For<Grave>().When(LifetimeEventType.OnDestroyed).Do(_ => _collected = true);
    }

    public override void Start()
    {
        base.Start();
        // The listener also runs while the goal isn't in progress, so a grave destroyed earlier
        // has to be forgotten here.
        _collected = false;
    }

    public override void Reset()
    {
        base.Reset();
        _collected = false;
    }
}

[ServerSyncedEntity(EntityTypeCode.ZombiesQuantityGoalStep)]
public sealed partial class ZombiesQuantityGoalStep : BaseScenarioGoal
{
    private bool _allZombiesAreDead;

    public override bool Condition => _allZombiesAreDead;

    public override void Start()
    {
        base.Start();
        _allZombiesAreDead = false;
    }

    public override void Step()
    {
        base.Step();
        // Once no enemy was found, the result stays true until the next Start, even if new enemies
        // spawn. Enemies are counted whatever their health, so a dead one still holds the goal
        // open while GetAll returns it.
        _allZombiesAreDead = _allZombiesAreDead || this.GetAll<Enemy>().Count == 0;
    }
}
