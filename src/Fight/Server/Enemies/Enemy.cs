/*
 * Runs the server side of an enemy whose life repeats through a pool. Initialize takes settings,
 * weapon and attributes from the descriptor, OnStart builds the physics bodies from them, and
 * OnReturningToGame puts the enemy into the Appearing state. Step then carries it through Walk,
 * Throwing and Dying until it calls Die. The movement body leads: Position, the bullet body and
 * the kinematics sent to clients are copied from it. OnReturningToPool clears the state, parks the
 * bodies and gives the settings back, so Initialize must run again before the next use.
 */
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight.Actors;
using Game.Common.Fight.AttributeSystem;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.SpawnSystem;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Common.Protocol.SyncOptimizations;
using Game.Server.Fight.AttributeBoosters;
using Game.Server.Fight.MatchLogic.Pickups;
using Game.Server.Fight.PathFinding;
using Game.Server.Fight.SpawnSystem;
using Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;
using Game.Server.Fight.StatusEffectsSystem;

namespace Game.Server.Fight.Actors.Enemies;

/// <summary>
/// An enemy of the players. The spawn system creates it, updates it in each tick, and returns it to the pool after its death.
/// </summary>
[ServerSyncedEntity(EntityTypeCode.Enemy)]
public partial class Enemy : TargetableActor, IWeaponHolderBody, IKillAssistance<Enemy>, IInjectableGameNode, IEnemy, IUniversalImpactApi
{
    protected const string AppearTimerName = "AppearTimer";

    private const string DeathDelayTimerName = "DeathDelayTimer";
    private const string DisableTimerName = "DisableTimer";
    private const float AttackSectorAngle = 60f;
    private const float DefaultArmor = 1f;
    private const float DropRadius = 0.2f;

    /// <summary>
    /// Initialize gives base values to these same four types, so keep both lists in step.
    /// </summary>
    private static readonly AttributeType[] EnemyAttributeTypes =
        [AttributeType.EnemyArmor, AttributeType.EnemyDamage, AttributeType.EnemySpeed, AttributeType.EnemyAttackCooldown];

    /// <summary>
    /// Both bodies exist only between OnStart and OnFinish, which is why SetVelocity, EnablePhysics
    /// and SetPhysicsPosition test them for null.
    /// </summary>
    private IPhysicBody? _movementBody;
    private IPhysicBody? _forBulletBody;
    /// <summary>
    /// The velocity that Step applies while the enemy is neither thrown nor unable to act.
    /// OnReturningToGame clears it, so a reused enemy does not continue the walk of its previous
    /// life.
    /// </summary>
    private Vector2 _walkVelocity;
    private IAggrTarget? _aggrTarget;

    [Sync] public partial EnemySettingsInfo EnemyDescriptor { get; set; }

    [Sync] public partial EnemyState State { get; set; }

    /// <summary>Position and velocity in the format that is sent to clients.</summary>
    [Sync] public partial SyncedKinematicsPv SyncedKinematicsPv { get; set; }

    /// <summary>Whether the enemy was killed while it was thrown through the air. It dies when it lands.</summary>
    [Sync] public partial bool DyingFromThrow { get; set; }

    [Sync] public partial int Health { get; set; }

    [Sync] public partial Signal AttackPerformed { get; private set; }

    [Sync] public partial Signal CounterAttackPerformed { get; private set; }

    [Sync] public partial Signal DamageReceived { get; private set; }

    [Sync] public partial byte KilledByNetId { get; set; } = NetPlayerManager.UndefinedNetPlayerId;

    [Sync] public partial bool HasTarget { get; set; }

    [Tracked] public partial NamedTimers NamedTimers { get; set; }

    [Tracked] public partial ZaridoroEntityControllersHolder EntityControllersHolder { get; set; }

    [Tracked] public partial EnemySettingsDataProviderEntity EnemySettingsDataProviderEntity { get; set; }

    public IAttributeBoosterSystem AttributeBoosterSystem { get; set; } = null!;

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    public IPickupSpawnManager PickupSpawnManager { get; set; } = null!;

    public IFightMatrix FightMatrix { get; set; } = null!;

    public Rnd Rnd { get; set; } = null!;

    /// <summary>Whether the enemy was spawned by an event zone and not by a wave.</summary>
    public bool IsNewSpawnSystem { get; set; }

    public EnemyStateController EnemyStateController { get; private set; } = null!;

    // These four are only valid while the enemy is in the match.
    public IEnemySettingsData SettingsData { get; private set; } = null!;
    public AttributeSet AttributeSet { get; private set; } = null!;
    public PathAgent? PathAgent { get; set; }
    public EnemyWeapon? Weapon { get; set; }

    public Vector2 Direction { get; protected set; } = Vector2.right;

    public override Vector2 Position { get; set; }

    public Vector2 Velocity { get; private set; }

    /// <summary>The net id of the player who has hit the enemy last.</summary>
    public byte HitByNetId { get; set; } = NetPlayerManager.UndefinedNetPlayerId;

    public int MaxHealth { get; private set; }

    /// <summary>The net id of the player whose perk has summoned the enemy.</summary>
    public byte OwnerId { get; protected set; } = NetPlayerManager.UndefinedNetPlayerId;

    public ActorType OwnerType { get; protected set; }

    /// <summary>
    /// Set the target through this property and not through the field, because the setter keeps the
    /// synced HasTarget in line with it.
    /// </summary>
    public IAggrTarget? AggrTarget
    {
        get => _aggrTarget;
        set
        {
            _aggrTarget = value;
            HasTarget = value is not null;
        }
    }

    /// <summary>Whether the enemy never picks a target.</summary>
    public bool IsPassive { get; set; }

    /// <summary>The area in which the enemy walks around without a target.</summary>
    public Circle WanderingCircle { get; set; }

    public virtual ActorType ActorType => ActorType.Enemy;

    /// <summary>Whether the enemy is active even far from all players.</summary>
    public virtual bool DefaultEnabled => false;

    /// <summary>
    /// Dying is not in this list, so a dying enemy can pass this check. Step therefore tests for
    /// Dying separately.
    /// </summary>
    public virtual bool CannotAct => this.IsAllActionsBlocked() || IsDead || !Enabled || State == EnemyState.Appearing;

    public override bool IsEnabled => Enabled && !IsDead && State != EnemyState.Dying;

    /// <summary>
    /// Unlike IsEnabled, this ignores Enabled, so a deactivated enemy can still be hurt. One that
    /// is still appearing passes as well.
    /// </summary>
    public virtual bool CanReceiveDamage => !IsDead && State != EnemyState.Dying;

    /// <summary>Whether others can give the enemy a target or take it away.</summary>
    public virtual bool IsEnableChangeTarget => true;

    /// <summary>
    /// Needs SettingsData, which is null from OnReturningToPool until the next Initialize.
    /// </summary>
    public float Radius => SettingsData.GetRadius();

    public override float BodyRadius => Radius;

    public override float StatusEffectDurationMultiplier => 1f;

    public StatusEffectHolder StatusEffectHolder => (StatusEffectHolder)StatusEffectHolderBase!;

    public Enemy KillAssistReason => this;

    protected static CommonSettings CommonSettings => BaseDataFacade.Instance.CommonSettings;

    /// <summary>
    /// Must run before OnStart and OnReturningToGame, which both read SettingsData. A descriptor of
    /// another type ends the method early with nothing assigned.
    /// </summary>
    public virtual void Initialize(IGameNodeDescriptor? descriptor)
    {
        if (this.CastDescriptor<ServerEnemyDescriptor>(descriptor) is not { } enemyDescriptor)
            return;
        Position = enemyDescriptor.Position;
        EnemyDescriptor = enemyDescriptor.EnemyDescriptor;
        SyncKinematics();
        PathAgent = enemyDescriptor.PathAgent;
        StatusEffectHolderBase = enemyDescriptor.StatusEffectHolder;
        StatusEffectHolder.Target = this;
        // Borrowed from the provider until OnReturningToPool hands it back. The weapon and the
        // attributes below are built from it, so an enemy without settings fails here, before they
        // are touched.
        SettingsData = EnemySettingsDataProviderEntity.GetEnemySettingsData(EnemyDescriptor)
            ?? throw new InvalidOperationException($"There are no settings for {EnemyDescriptor}");
        Weapon = enemyDescriptor.EnemyMainWeapon!;
        Weapon.SetParameters(
            this,
            this,
            SettingsData.GetAttackType(),
            SettingsData.GetRange(),
            AttackSectorAngle,
            SettingsData.GetAttackDelay(),
            SettingsData.GetAttackAnimationDurationMs(),
            SettingsData.GetHitDelayMs());
        // Speed, damage and cooldown start from the settings, armor from a constant. A new set is
        // built each time, so no attribute change from an earlier life carries over.
        AttributeSet = new AttributeSet(
            EnemyAttributeTypes,
            new Dictionary<AttributeType, float>
            {
                [AttributeType.EnemySpeed] = SettingsData.GetMaxSpeed(),
                [AttributeType.EnemyArmor] = DefaultArmor,
                [AttributeType.EnemyDamage] = SettingsData.GetDamagePerHit(),
                [AttributeType.EnemyAttackCooldown] = SettingsData.GetAttackCooldown(),
            },
            BaseDataFacade.Instance.Attributes);
        // Must come after AttributeSet is created, because cooldown and damage are read from it.
        UpdateWeaponParameters();
    }

    /// <summary>Updates the weapons with the current attributes.</summary>
    public virtual void UpdateWeaponParameters()
    {
        if (Weapon is not { } weapon)
            return;
        weapon.AttackCooldownMs = AttributeSet.GetCurrentIntValue(AttributeType.EnemyAttackCooldown);
        weapon.Damage = AttributeSet.GetCurrentIntValue(AttributeType.EnemyDamage);
    }

    /// <summary>Creates the physics bodies. They keep their shapes when the enemy is reused.</summary>
    public virtual void OnStart()
    {
        _forBulletBody = PhysicWorldAdapter.CreatePolygonPhysicBody(
            this, SettingsData.GetEnemyViewDef().Polygon, Position, LogicalBodyTypes.EnemyForBulletsBody);
        _movementBody = PhysicWorldAdapter.CreateCirclePhysicBody(this, Radius, Position, LogicalBodyTypes.EnemyMovement);
        // Created together with the bodies and kept between lives. OnReturningToPool only resets
        // it.
        EnemyStateController = new EnemyStateController(this);
    }

    public virtual void OnFinish()
    {
        _movementBody?.Dispose();
        _movementBody = null;
        _forBulletBody?.Dispose();
        _forBulletBody = null;
    }

    /// <summary>
    /// Starts a life at the Position that Initialize has set. The bodies of a reused enemy are
    /// still disabled and stand at the parking place, hence the first two calls.
    /// </summary>
    public virtual void OnReturningToGame()
    {
        EnablePhysics(true);
        SetPhysicsPosition(Position);
        CurrentCapabilities = Capabilities.EnemyCapabilitySet;
        WanderingCircle = new Circle(Position, CommonSettings.EnemyBehaviour.RadiusNearCollector);
        if (PathAgent is { } pathAgent)
            pathAgent.Speed = SettingsData.GetMaxSpeed();
        _lastPosition = Position;
        _walkVelocity = Vector2.zero;
        IsDead = false;
        Enabled = true;
        AggrTarget = PickTarget();
        Health = MaxHealth = SettingsData.GetMaxHealth();
        // Appearing keeps CannotAct true, so the enemy stands still until Step sees the end of the
        // timer started here.
        State = EnemyState.Appearing;
        NamedTimers.Start(AppearTimerName);
    }

    public virtual void OnReturningToPool()
    {
        IsNewSpawnSystem = IsPassive = false;
        OwnerId = NetPlayerManager.UndefinedNetPlayerId;
        OwnerType = ActorType.None;
        EnablePhysics(false);
        CurrentCapabilities = Capabilities.None;
        // Raised at each return to the pool, so the same object has a different number in its next
        // life.
        Incarnation++;
        LoseTarget();
        NamedTimers.ResetAll();
        Enabled = false;
        Velocity = Vector2.zero;
        SetPhysicsPosition(PelmarWorldAdapter.ParkingPlace);
        Position = PelmarWorldAdapter.ParkingPlace;
        // Comes after Velocity and Position are reset, so that the synced value is the parking
        // place at zero speed.
        SyncKinematics();
        EnemyStateController.Reset();
        IsDead = true;
        DyingFromThrow = false;
        State = EnemyState.Walk;
        HitByNetId = KilledByNetId = NetPlayerManager.UndefinedNetPlayerId;
        EnemyDescriptor = default;
        // Needs SettingsData, so it must precede the line that clears it. Nothing after that line
        // may use Radius or other values that read the settings.
        EnemySettingsDataProviderEntity.ReturnEnemySettingsData(SettingsData);
        SettingsData = null!;
        AggrTarget = null;
    }

    /// <summary>Moves the enemy, and completes its appearance and its death. <see cref="ScatteredUpdate"/> decides where it moves.</summary>
    public virtual void Step()
    {
        // Done before CannotAct is read below, so the enemy can already move in the tick in which
        // its appearance ends.
        if (State == EnemyState.Appearing && NamedTimers.TryEnd(AppearTimerName, SettingsData.GetEnemyViewDef().AppearAnimationDurationMs))
            State = EnemyState.Walk;
        // Tested before CannotAct, because a deactivated enemy would leave the method at that
        // check in each tick and never finish dying.
        if (NamedTimers.TryEnd(DeathDelayTimerName, SettingsData.GetEnemyViewDef().DeathDelay))
        {
            Drop();
            Die();
            return;
        }
        // An enemy that cannot act stops and loses the rest of its throw and its weapon timers,
        // but its position is still synced. A dying one has disabled bodies, so its position is
        // left as it is.
        if (CannotAct)
        {
            SetVelocity(Vector2.zero);
            EnemyStateController.ThrowingForce = Vector2.zero;
            Weapon?.ResetTimers();
            if (State != EnemyState.Dying)
                FollowBodies();
            return;
        }
        if (NamedTimers.TryEnd(DisableTimerName, BaseDataFacade.Instance.PlayerDef.PlayerSpawnDelayMs))
            Deactivate();
        // Covers both an enemy that was already dying and one whose death Deactivate has just
        // started.
        if (State == EnemyState.Dying)
            return;
        // ThrowOn can end the throw, so IsThrowing is read again after it. An enemy killed in
        // flight thus starts to die in the tick in which it lands.
        if (EnemyStateController.IsThrowing)
        {
            State = EnemyState.Throwing;
            SetVelocity(EnemyStateController.ThrowOn());
            if (!EnemyStateController.IsThrowing && DyingFromThrow)
                StartDieEnemy();
        }
        else
        {
            // CannotAct was false above, but Deactivate may have cleared Enabled since then, so it
            // is read again.
            SetVelocity(CannotAct ? Vector2.zero : _walkVelocity);
            if (State != EnemyState.Walk)
                State = EnemyState.Walk;
        }
        FollowBodies();
    }

    /// <summary>Starts the enemy's death. It lies on the ground until this is over.</summary>
    public void StartDieEnemy()
    {
        EnablePhysics(false);
        // This method does not set IsDead. During the delay it is the Dying state that makes
        // IsEnabled and CanReceiveDamage false, and Step calls Die when the timer ends.
        State = EnemyState.Dying;
        NamedTimers.Start(DeathDelayTimerName);
    }

    /// <summary>
    /// Subclasses add their death effects by overriding this. They must still call the base method,
    /// which releases the target and stops the boosts held for this enemy.
    /// </summary>
    protected override void OnDie()
    {
        LoseTarget();
        AttributeBoosterSystem.ForceStopBoostsForHolder(this);
    }

    /// <summary>
    /// Keeps the body and the Velocity property equal. Without a body, only the property changes.
    /// </summary>
    protected void SetVelocity(Vector2 velocity)
    {
        if (_movementBody is { } body)
            body.Velocity = velocity;
        Velocity = velocity;
    }

    protected void EnablePhysics(bool isEnabled)
    {
        if (_movementBody is { } movementBody)
            movementBody.IsEnabled = isEnabled;
        if (_forBulletBody is { } forBulletBody)
            forBulletBody.IsEnabled = isEnabled;
    }

    /// <summary>Deactivates the enemy and frees its place among a player's followers. If it was killed in flight, it counts as landed.</summary>
    private void Deactivate()
    {
        Enabled = false;
        LoseTarget();
        // From the next Step on, CannotAct is true and the throwing branch is no longer reached,
        // so the landing that normally starts this death would never come.
        if (DyingFromThrow && State != EnemyState.Dying)
            StartDieEnemy();
    }

    private void Drop() => PickupSpawnManager.OpenPickupTableInPoint(SettingsData.GetLootTableDefId(), Position, DropRadius);

    private void SetPhysicsPosition(Vector2 position)
    {
        _movementBody?.ForceSetPosition(position);
        _forBulletBody?.ForceSetPosition(position);
    }

    /// <summary>
    /// Needs both bodies, so call it only between OnStart and OnFinish. A Position set by hand is
    /// overwritten here unless the movement body was moved too.
    /// </summary>
    private void FollowBodies()
    {
        Position = _movementBody!.Position;
        _forBulletBody!.ForceSetPosition(Position);
        SyncKinematics();
    }

    /// <summary>
    /// A change of Position or Velocity gets into the synced value only through this call.
    /// </summary>
    private void SyncKinematics() => SyncedKinematicsPv = SyncedKinematicsPv.FromVectors(Position, Velocity);
}
