/*
 * Runs areas that drain krobles from nearby opponents through pipes. In each step, the base class
 * first checks the lifetime, then refreshes the victims and finally calls StepLogic, the hook for
 * subclasses. The zone is the receiver of its pipes but passes speed, capacity and deliveries on
 * to OwnerPlayer, so the owner has to be set before the first step. StealZone follows its owner,
 * while StealCloud uses its own position and can also pull in pickups.
 */
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Counters;
using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.MatchLogic.Pickups;
using Game.Server.Fight.Pipes;
using Game.Server.Fight.StatusEffectsSystem;

namespace Game.Server.Fight.Actors.InteractiveObjects;

/// <summary>An area that steals krobles from opponents for its owner.</summary>
public abstract partial class StealZoneBase : Actor, ISteppable, IManagedLifetime, IInteractiveObject, IKroblesReceiver
{
    protected const int StealingCycleTicks = 4;

    private readonly PipeSet<Player, SenderToReceiverKroblePipe> _pipes;
    private PerkDef? _perkDef;

    /// <summary>
    /// The cast back to Player holds because OpenPipe only assigns players as senders.
    /// </summary>
    protected StealZoneBase() =>
        _pipes = new PipeSet<Player, SenderToReceiverKroblePipe>(this, OpenPipe, static pipe => (Player?)pipe.Sender, IsVictim);

    [Sync] public partial bool IsStealing { get; set; }

    [Sync] public partial Player? OwnerPlayer { get; set; }

    /// <summary>The definition of the perk that has created the area.</summary>
    [Sync] public partial int PerkDefId { get; set; }

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    public IFightMatrix FightMatrix { get; set; } = null!;

    public IGameActivityCounter GameActivityCounter { get; set; } = null!;

    public IStatusEffectSettings StatusEffectSettings { get; set; } = null!;

    /// <summary>The lifetime in ticks.</summary>
    public int Lifetime { get; set; }

    public abstract bool CanReceiveKrobles { get; }

    public abstract bool CanReceiveFromActiveSenders { get; }

    public abstract Vector2 ReceiverPosition { get; }

    public float KrobleReceivingSpeed => OwnerPlayer!.KrobleReceivingSpeed;

    public float SqrRadiusForActiveSenders => 0f;

    public int CapacityLeft => OwnerPlayer!.CapacityLeft;

    public byte OwnerNetId => OwnerPlayer!.PlayerNetId;

    /// <summary>
    /// Pipes see this position instead of the actor's own one, which matters for StealZone, whose
    /// receiving point is its owner.
    /// </summary>
    Vector2 IKroblesReceiver.Position => ReceiverPosition;

    /// <summary>
    /// Looked up once, so PerkDefId has to be set before the first use of the radius or the ability
    /// logic.
    /// </summary>
    protected PerkDef PerkDef => _perkDef ??= BaseDataFacade.Instance.PerkDefs[PerkDefId];

    protected float SqrRadius => PerkDef.AttributeBaseValues[AttributeType.PerkRadius] * PerkDef.AttributeBaseValues[AttributeType.PerkRadius];

    protected abstract int StealingCycleIterationDuration { get; }

    /// <summary>
    /// While this is true, IsVictim rejects every player.
    /// </summary>
    protected virtual bool IsWorkBlocked => false;

    /// <summary>
    /// The owner gets the krobles, and the same amount is counted for the owner's perk activity.
    /// </summary>
    public void TransferKrobles(int amount)
    {
        OwnerPlayer!.TransferKrobles(amount);
        GameActivityCounter.CountKroblesByPerk(OwnerNetId, amount);
    }

    public void OnStart()
    {
    }

    /// <summary>
    /// Closes the pipes so that none of them keeps feeding a zone that has ended.
    /// </summary>
    public virtual void OnFinish() => _pipes.CloseAll();

    public virtual void Step()
    {
        if (NamedTickTimers.Delay("death", Lifetime))
        {
            // Returns right after this, so that an expired zone doesn't open or update pipes.
            this.DestroySelf();
            return;
        }
        _pipes.Update();
        // Has to follow the update, which decides how many pipes there are.
        IsStealing = _pipes.Count > 0;
        StepLogic();
    }

    protected virtual void StepLogic()
    {
    }

    /// <summary>
    /// Compares squared distances, with the edge excluded: for a radius of 3, an offset of (2, 2)
    /// gives 8 &lt; 9 and counts, while (3, 0) gives 9 and doesn't. The owner has a separate check,
    /// so the result doesn't depend on how the matrix treats a player paired with itself.
    /// </summary>
    private bool IsVictim(Player player) =>
        !IsWorkBlocked
        && player.CanSendKrobles
        && player != OwnerPlayer
        && !player.StatusEffectHolder.IsActiveOneOf(StatusEffectSettings.ShieldFromAllNegativeEffects)
        && !FightMatrix.IsTeammates(player.PlayerNetId, OwnerNetId)
        && (player.ServerPosition - ReceiverPosition).SqrMagnitude() < SqrRadius;

    private SenderToReceiverKroblePipe OpenPipe(Player player) => this.Create<SenderToReceiverKroblePipe>(pipe =>
    {
        pipe.Sender = player;
        pipe.Receiver = this;
        // Read once when the pipe opens.
        pipe.StealIterationTime = StealingCycleIterationDuration;
    });
}

/// <summary>A zone around its owner, which ends when the owner dies.</summary>
[ServerSyncedEntity(EntityTypeCode.StealZone)]
public sealed partial class StealZone : StealZoneBase
{
    public override bool CanReceiveKrobles => OwnerPlayer!.CanReceiveKrobles;

    public override bool CanReceiveFromActiveSenders => false;

    public override Vector2 ReceiverPosition => OwnerPlayer!.ServerPosition;

    protected override int StealingCycleIterationDuration => StealingCycleTicks;

    /// <summary>
    /// A frozen owner steals nothing, but the zone stays and its lifetime goes on.
    /// </summary>
    protected override bool IsWorkBlocked => OwnerPlayer!.StatusEffectHolder.IsActive(StatusEffectType.Freeze);

    public override void Step()
    {
        // Checked before the base step, so that no pipes are updated for a dead owner.
        if (OwnerPlayer!.IsDead)
            this.DestroySelf();
        else
            base.Step();
    }
}

/// <summary>
/// A zone that stays in its place. With <see cref="AbilityLogic.StealCloudAll"/>, it also takes pickups and the krobles of graves, but steals more
/// slowly from players.
/// </summary>
[ServerSyncedEntity(EntityTypeCode.StealCloud)]
public sealed partial class StealCloud : StealZoneBase, IPickupPuller
{
    /// <summary>
    /// Ticks per cycle, so higher is slower: 12 ticks hold 2 of these cycles but 3 of the normal
    /// ones.
    /// </summary>
    private const int GreedyStealingCycleTicks = 6;

    private readonly PickupPulling _pulling;

    /// <summary>
    /// Passes the services as lambdas, because both properties are still null in the constructor.
    /// </summary>
    public StealCloud() => _pulling = new PickupPulling(this, () => InteractiveObjectFacade, () => PickupManager);

    public IInteractiveObjectFacade InteractiveObjectFacade { get; set; } = null!;

    public IPickupManager PickupManager { get; set; } = null!;

    /// <summary>
    /// Depends on the cloud's own state, where StealZone asks its owner.
    /// </summary>
    public override bool CanReceiveKrobles => !IsDead && Enabled;

    public override bool CanReceiveFromActiveSenders => IsGreedy;

    public override Vector2 ReceiverPosition => Position;

    protected override int StealingCycleIterationDuration => IsGreedy ? GreedyStealingCycleTicks : StealingCycleTicks;

    private bool IsGreedy => PerkDef.AbilityLogic == AbilityLogic.StealCloudAll;

    public override void OnFinish()
    {
        base.OnFinish();
        // Also runs for a cloud that isn't greedy, which has caught nothing because StepLogic
        // returns early.
        _pulling.Release();
    }

    protected override void StepLogic()
    {
        if (!IsGreedy)
            return;
        // Only the search for new pickups is on a cooldown. Collecting runs in every step, so
        // pickups already caught don't wait for the next search.
        if (NamedTickTimers.Cooldown("pull_in_check", PickupPulling.FindPickupsToPullInTickInterval))
            _pulling.Catch(SqrRadius);
        _pulling.Collect();
    }
}
