/*
 * Implements the conditions that end a state: lost health, a touch, a stay in a zone, elapsed
 * time, or the first of several of these. ActivatableState switches its activator with Enable and
 * Disable, which set IsEnabled and then call the subclass hooks. When its condition is met, a
 * subclass calls Activate, which hands the player's net id to the compound parent, if there is
 * one, or else calls State.Activate to run the logic and move the object on. States can repeat, so
 * bodies, triggers and children are kept between uses and released in OnFinish.
 */
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Level.Activatable.Activator;
using Game.Common.Fight.Actors;
using Game.Common.Fight.PhysicSystem;
using Game.Server.Fight.PhysicSystem;

namespace Game.Server.Fight.Actors.Activatables.Activator;

/// <summary>Decides when a state of an activatable object ends, and knows which player has caused it.</summary>
public abstract partial class ActivatorBase : Entity, IActor, IKillAssistance<ActivatorBase>
{
    /// <summary>The index of the activator's state in the object's configuration.</summary>
    [Sync] public partial int Index { get; set; }

    [Sync, Owner] public partial ActivatableObject? Owner { get; set; }

    /// <summary>
    /// Null for the state's own activator. Only this tells it from a first child, since both have
    /// ChildIndex 0.
    /// </summary>
    [Sync] public partial ActivatorCompound? Parent { get; set; }

    [Sync] public partial int ChildIndex { get; set; }

    public ActivatableState State { get; set; } = null!;

    /// <summary>
    /// The player behind the latest activation, or the undefined id if there was none. It is set
    /// before the logic runs, which reads it to give rewards or to attribute damage, and Disable
    /// doesn't reset it.
    /// </summary>
    public byte ActivatedByNetId { get; private set; } = NetPlayerManager.UndefinedNetPlayerId;

    public bool IsEnabled { get; private set; }

    public bool IsDead => !IsEnabled;

    public bool Enabled => IsEnabled;

    public virtual Vector2 Position => Owner!.Position;

    public ActivatorBase KillAssistReason => this;

    public byte GetKillAssistNetId(byte victimNetId) => ActivatedByNetId;

    public void Enable()
    {
        IsEnabled = true;
        OnEnable();
    }

    public void Disable()
    {
        IsEnabled = false;
        OnDisable();
    }

    /// <summary>Ends the state. Works only once per state, because the logic that follows may hit the activator again.</summary>
    protected void Activate(byte netId)
    {
        if (!IsEnabled)
            return;
        ActivatedByNetId = netId;
        // A child only forwards the call and stays enabled until the state's exit disables the
        // whole group. If a second child activates meanwhile, the parent is already disabled and
        // ignores it.
        if (Parent is { } parent)
        {
            parent.Activate(netId);
            return;
        }
        // Has to come before State.Activate. The logic's damage could otherwise trigger this
        // activator again, and an object with one repeating state enables it again inside that
        // call, which a later reset would undo.
        IsEnabled = false;
        State.Activate();
    }

    protected virtual void OnEnable()
    {
    }

    protected virtual void OnDisable()
    {
    }

    /// <summary>
    /// A null or empty list accepts all types.
    /// </summary>
    protected static bool Accepts(List<ActorType>? types, ActorType type) => types is null or { Count: 0 } || types.Contains(type);
}

/// <summary>Activates when damage has reduced its health to 0.</summary>
[ServerSyncedEntity(EntityTypeCode.ActivatableObjectActivatorHealth)]
public sealed partial class ActivatorHealth : ActivatorBase, IUniversalImpactApi, IManagedLifetime
{
    private const float MinRadius = 0.01f;

    private IPhysicBody? _body;

    [Sync] public partial int Health { get; set; }

    public ActivatorConfigHealth Config { get; set; } = null!;

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    public ActorType ActorType => ActorType.Activatable;

    public override Vector2 Position => base.Position + Config.CenterPosition;

    public float Radius => IsRound ? Config.Radius : Math.Min(Config.Size.x, Config.Size.y);

    public bool CanReceiveDamage => IsEnabled;

    /// <summary>
    /// A configured radius below the minimum, such as 0, means that the shape is the rectangle
    /// given by Size.
    /// </summary>
    private bool IsRound => Config.Radius >= MinRadius;

    public void OnStart()
    {
        _body = IsRound
            ? PhysicWorldAdapter.CreateCirclePhysicBody(this, Config.Radius, Owner!.Position, LogicalBodyTypes.EnemyForBulletsBody)
            : PhysicWorldAdapter.CreateRectanglePhysicBody(
                this, Config.Size, Position, Config.Rotation, LogicalBodyTypes.EnemyForBulletsBody);
        // If Enable came before the body existed, OnEnable had nothing to switch on, so the flag
        // is applied here. Otherwise the body stays off until its state begins.
        _body.IsEnabled = IsEnabled;
    }

    public void OnFinish()
    {
        _body?.Dispose();
        _body = null;
    }

    public void Impact(IImpactData data)
    {
        ArgumentNullException.ThrowIfNull(data);
        // A null list lets all sources through, and an empty one lets none through.
        if (!IsEnabled || Config.Types?.Contains(data.SourceType) == false)
            return;
        // Other kinds of impact count as 0 damage from no known player.
        var (damage, netId) = data switch
        {
            DamageImpactData hit => (hit.Damage, hit.SourceNetId),
            PushAndDamageImpactData push => (push.Damage, push.SourceNetId),
            _ => (0, NetPlayerManager.UndefinedNetPlayerId),
        };
        // Health stops at 0: with 5 left, a hit of 8 gives 0 and not -3, and the player of that
        // hit is passed on as the one who activated.
        Health = Math.Max(0, Health - damage);
        if (Health < 1)
            Activate(netId);
    }

    protected override void OnEnable()
    {
        // Restores full health each time, so a repeated state has to be shot down anew.
        Health = Config.InitialHealthAmount;
        if (_body is { } body)
            body.IsEnabled = true;
    }

    protected override void OnDisable()
    {
        if (_body is { } body)
            body.IsEnabled = false;
    }
}

/// <summary>Activates when a player touches it.</summary>
[ServerSyncedEntity(EntityTypeCode.ActivatableObjectActivatorPlayerTouch)]
public sealed partial class ActivatorPlayerTouch : ActivatorBase, IManagedLifetime
{
    private IPhysicTrigger<Player>? _trigger;

    public ActivatorConfigPlayerTouch Config { get; set; } = null!;

    public IPhysicTriggersFactory PhysicTriggersFactory { get; set; } = null!;

    public void OnStart()
    {
    }

    public void OnFinish() => _trigger?.Dispose();

    protected override void OnEnable()
    {
        // Created at the first enabling and kept for later ones, so the handler is subscribed only
        // once. Later calls just start the trigger again.
        if (_trigger is null)
        {
            _trigger = PhysicTriggersFactory.GetInCircleTrigger<Player>(Position, Config.Radius);
            _trigger.OnTriggered += OnPlayerTouch;
        }
        _trigger.Start();
    }

    protected override void OnDisable() => _trigger?.Stop();

    private void OnPlayerTouch(Player player)
    {
        if (Accepts(Config.Types, player.ActorType))
            Activate(player.PlayerNetId);
    }
}

/// <summary>Activates when players have stayed in its zone long enough. The time restarts after all of them have left.</summary>
[ServerSyncedEntity(EntityTypeCode.ActivatableObjectActivatorPlayerInZone)]
public sealed partial class ActivatorPlayerInZone : ActivatorBase, IListener, ISteppable, IManagedLifetime
{
    /// <summary>
    /// In order of arrival. The first player still in the list is credited with the activation.
    /// </summary>
    private readonly List<Player> _watched = [];
    private IPhysicTrigger<Player>? _trigger;

    // Set until the trigger has reported the players who are already in the zone.
    private bool _isJustEnabled;

    [Sync] public partial FightTickTimer Timer { get; set; }

    public ActivatorConfigPlayerInZone Config { get; set; } = null!;

    public IPhysicTriggersFactory PhysicTriggersFactory { get; set; } = null!;

    public void OnStart()
    {
    }

    public void OnFinish() => _trigger?.Dispose();

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(activator => activator.Timer.IsFinished).BindToValue(isFinished =>
        {
            // The list may be empty when the timer finishes, and then there is nobody to credit.
            if (isFinished && _watched.Count > 0)
                Activate(_watched[0].PlayerNetId);
        });
    }

    public void Step()
    {
        if (!IsEnabled)
            return;
        // The trigger only adds players, so those who have left are removed here by distance. A
        // player exactly at the radius counts as outside.
        _watched.RemoveAll(player => player.DistanceToBody(Position) >= Config.Radius);
        // A running timer isn't restarted by newcomers. If A enters, B follows and A leaves, the
        // time since A's arrival still counts, and B is now first in the list.
        if (_watched.Count > 0 && !Timer.IsStarted)
            Timer.Start(Config.TicksToActivate);
        else if (_watched.Count == 0 && !_isJustEnabled)
            Timer.Stop();
        // Only the first step after enabling tolerates an empty list. From the next one on, an
        // empty zone stops the timer.
        _isJustEnabled = false;
    }

    protected override void OnEnable()
    {
        if (_trigger is null)
        {
            _trigger = PhysicTriggersFactory.GetInCircleTrigger<Player>(Position, Config.Radius);
            _trigger.OnTriggered += Watch;
        }
        _trigger.Start();
        _isJustEnabled = true;
    }

    protected override void OnDisable()
    {
        _trigger?.Stop();
        // Players still inside have to be reported by the trigger again after the next enabling.
        _watched.Clear();
    }

    private void Watch(Player player)
    {
        // The trigger may report a player more than once, but the player is listed once and keeps
        // the original place.
        if (Accepts(Config.Types, player.ActorType) && !_watched.Contains(player))
            _watched.Add(player);
    }
}

/// <summary>Activates after a fixed time.</summary>
[ServerSyncedEntity(EntityTypeCode.ActivatableObjectActivatorTime)]
public sealed partial class ActivatorTime : ActivatorBase, IListener
{
    [Sync] public partial FightTickTimer Timer { get; set; }

    public ActivatorConfigTime Config { get; set; } = null!;

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(activator => activator.Timer.IsFinished).BindToValue(isFinished =>
        {
            // Time has no player behind it, so the logic gets the undefined id.
            if (isFinished)
                Activate(NetPlayerManager.UndefinedNetPlayerId);
        });
    }

    protected override void OnEnable() => Timer.Start(Config.Ticks);

    /// <summary>
    /// Needed when something else ends the state first, such as a sibling in a compound activator,
    /// so that the timer doesn't run on.
    /// </summary>
    protected override void OnDisable() => Timer.Stop();
}

/// <summary>Activates as soon as one of its children does.</summary>
[ServerSyncedEntity(EntityTypeCode.ActivatableObjectActivatorCompound)]
public sealed partial class ActivatorCompound : ActivatorBase, IManagedLifetime
{
    /// <summary>The children. Set once as a whole, because changes inside a plain list aren't replicated.</summary>
    [Sync] public partial List<ActivatorBase> Activators { get; private set; } = null!;

    public ActivatorConfigCompound Config { get; set; } = null!;

    /// <summary>
    /// Passing this as the parent makes the children report here instead of ending the state
    /// themselves. It has to run before the first Enable, because the list is null until then.
    /// </summary>
    public void OnStart() => Activators = [.. Config.Configs.Select((config, index) => State.GetActivator(config, this, index))];

    /// <summary>
    /// The state destroys only the compound activator, so the children have to be destroyed here.
    /// </summary>
    public void OnFinish()
    {
        foreach (var activator in Activators)
            activator.DestroySelf();
    }

    protected override void OnEnable()
    {
        foreach (var activator in Activators)
            activator.Enable();
    }

    /// <summary>
    /// Also switches off the children that haven't activated, so their bodies, triggers and timers
    /// don't outlast the state.
    /// </summary>
    protected override void OnDisable()
    {
        foreach (var activator in Activators)
            activator.Disable();
    }
}
