/*
 * Runs a configured object through its states, one at a time. OnStart builds all states up front
 * and enters the first; from then on the active state's activator calls ActivatableState.Activate,
 * which runs the logic and then asks the owner for NextState. NextState exits the old state before
 * it enters the new one, and either starts over or destroys the object after the last. Activators
 * and logics are entities created through the owner, and they live until OnFinish disposes the
 * states, so a repeated state reuses its own.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Level.Activatable;
using Game.Common.Definitions.Models.Level.Activatable.Activator;
using Game.Common.Definitions.Models.Level.Activatable.Logic;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Actors.Activatables.Activator;

namespace Game.Server.Fight.Actors.Activatables;

/// <summary>A scripted object with a sequence of states. In each state an activator triggers its logic, and then the next state.</summary>
[ServerSyncedEntity(EntityTypeCode.ActivatableObject)]
public sealed partial class ActivatableObject : Actor, IManagedLifetime, IIdentityActor, IActivatableObject
{
    private ActivatableObjectConfig _config = null!;
    private ActivatableState[] _states = [];

    /// <summary>The index of the object's configuration in the location's list.</summary>
    [Sync] public partial int ConfigId { get; set; }

    /// <summary>The index of the current state, or -1 before the first and after the last one.</summary>
    [Sync] public partial int StateIndex { get; set; } = -1;

    [Sync] public partial ActivatorBase? CurrentActivator { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    public ActorType IdentityType => ActorType.Activatable;

    /// <summary>
    /// Can be read only after OnStart, because the configuration is null until then.
    /// </summary>
    public IEnumerable<IdentityTag>? IdentityTags => _config.Tags;

    /// <summary>
    /// With 3 states this is true at index 2. With no states it is true at -1, so a loop that
    /// advances until the last state ends at once.
    /// </summary>
    public bool IsInLastState => StateIndex >= _states.Length - 1;

    public void OnStart()
    {
        // ConfigId has to be set before this runs, since it selects the configuration.
        _config = MatchStaticParameters.GetInteractiveObjectSettings().ActivatableObjects![ConfigId];
        Position = _config.Position;
        _states = [.. _config.States.Select((config, index) => new ActivatableState(this, index, config))];
        NextState();
    }

    public void OnFinish()
    {
        foreach (var state in _states)
            state.Dispose();
        _states = [];
    }

    /// <summary>
    /// Called by the state itself when it has been triggered, and by LogicLotteryBox to push other
    /// boxes to their last state without running their logic.
    /// </summary>
    public void NextState()
    {
        // Before the first state the index is -1, and there is nothing to exit.
        if (StateIndex >= 0 && StateIndex < _states.Length)
            _states[StateIndex].Exit();
        var next = StateIndex + 1;
        if (next >= _states.Length)
        {
            // With 3 states, index 2 leads to 3, which either wraps to 0 or ends the object. The
            // length check keeps a repeating object without states from entering state 0, which
            // doesn't exist.
            if (!_config.RepeatStates || _states.Length == 0)
            {
                StateIndex = -1;
                this.DestroySelf();
                return;
            }
            next = 0;
        }
        StateIndex = next;
        _states[next].Enter();
        CurrentActivator = _states[next].Activator;
    }
}

/// <summary>One state of an activatable object, with its activator and its logic.</summary>
public sealed class ActivatableState : IDisposable
{
    public ActivatableState(ActivatableObject owner, int index, ActivatableObjectStateConfig config)
    {
        ArgumentNullException.ThrowIfNull(config);
        (Owner, Index) = (owner, index);
        // Owner and Index have to be set by now, because Create uses the owner and copies both
        // into the new activator.
        Activator = GetActivator(config.Activator, null, 0);
        Logic = GetLogic(config.Logic);
    }

    public ActivatableObject Owner { get; }

    public int Index { get; }

    public ActivatorBase Activator { get; }

    public Logic.LogicBase Logic { get; }

    /// <summary>
    /// LogicDamageOverTime checks this after its hit, because the hit can destroy a health
    /// activator and so end this very state. Without the check it would restart the timer that Exit
    /// has just stopped.
    /// </summary>
    public bool IsActive { get; private set; }

    public void Activate()
    {
        // The logic runs while this state is still the current one. After NextState the state has
        // been exited, and the object may already be destroyed.
        Logic.Activate();
        Owner.NextState();
    }

    public void Enter()
    {
        IsActive = true;
        Activator.Enable();
        Logic.Enable();
    }

    public void Exit()
    {
        IsActive = false;
        Activator.Disable();
        Logic.Disable();
    }

    /// <summary>
    /// Destroys only the top activator. A compound one destroys its children in its own OnFinish.
    /// </summary>
    public void Dispose()
    {
        Activator.DestroySelf();
        Logic.DestroySelf();
    }

    /// <summary>
    /// Used by the constructor for the state's own activator, with no parent, and by
    /// ActivatorCompound.OnStart for each child. A compound config with a parent is refused, so
    /// nesting is one level deep.
    /// </summary>
    public ActivatorBase GetActivator(ActivatorConfigBase? config, ActivatorCompound? parent, int childIndex)
    {
        // A null config matches no type and ends in the last arm, which throws.
        return config switch
        {
            ActivatorConfigHealth health => Create<ActivatorHealth>(created => created.Config = health),
            ActivatorConfigPlayerTouch touch => Create<ActivatorPlayerTouch>(created => created.Config = touch),
            ActivatorConfigTime time => Create<ActivatorTime>(created => created.Config = time),
            ActivatorConfigCompound compound when parent is null => Create<ActivatorCompound>(created => created.Config = compound),
            ActivatorConfigCompound =>
                throw new InvalidOperationException("Compound activator should not contain another compound activator"),
            ActivatorConfigPlayerInZone zone => Create<ActivatorPlayerInZone>(created => created.Config = zone),
            _ => throw new ArgumentOutOfRangeException(nameof(config), config?.ClassType, "There is no such activator"),
        };

        T Create<T>(Action<T> configure)
            where T : ActivatorBase => Owner.Create<T>(created =>
        {
            // ActivatorCompound.OnStart reads State and Config, so both have to be set in this
            // callback, before the start.
            created.State = this;
            created.Owner = Owner;
            created.Index = Index;
            created.Parent = parent;
            created.ChildIndex = childIndex;
            configure(created);
        });
    }

    private Logic.LogicBase GetLogic(LogicConfigBase? config)
    {
        // As with activators, a null config throws here, so each state needs a logic. For no
        // effect there is LogicConfigNextState.
        return config switch
        {
            LogicConfigNextState => Create<Logic.LogicNextState>(static _ => { }),
            LogicConfigPickupSpawn pickupSpawn => Create<Logic.LogicPickupSpawn>(created => created.Config = pickupSpawn),
            LogicConfigLotteryBox lotteryBox => Create<Logic.LogicLotteryBox>(created => created.Config = lotteryBox),
            LogicConfigDamageOneHit oneHit => Create<Logic.LogicDamageOneHit>(created => created.Config = oneHit),
            LogicConfigDamageOverTime overTime => Create<Logic.LogicDamageOverTime>(created => created.Config = overTime),
            LogicConfigCollectKrobles krobles => Create<Logic.LogicCollectKrobles>(created => created.Config = krobles),
            LogicConfigCollider collider => Create<Logic.LogicCollider>(created => created.Config = collider),
            _ => throw new ArgumentOutOfRangeException(nameof(config), config?.ClassType, "There is no such logic"),
        };

        T Create<T>(Action<T> configure)
            where T : Logic.LogicBase => Owner.Create<T>(created =>
        {
            created.State = this;
            configure(created);
        });
    }
}
