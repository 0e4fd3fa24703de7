using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Pipes;

namespace Game.Server.Fight.Actors.InteractiveObjects;

/// <summary>A grave with the krobles of a dead player. Players, magnets and some steal clouds nearby receive them, until it is empty.</summary>
[ServerSyncedEntity(EntityTypeCode.Grave)]
public sealed partial class Grave : Actor, ISteppable, IInteractiveObject
{
    private const int CheckReceiverInsideZoneTickInterval = 2;

    private readonly PipeSet<IKroblesReceiver, KrobleReceiverGravePipe> _pipes;
    private GraveDef? _graveDef;

    public Grave() => _pipes = new PipeSet<IKroblesReceiver, KrobleReceiverGravePipe>(this, OpenPipe, static pipe => pipe.Receiver, IsInside);

    [Sync] public partial int ResourceAmount { get; set; }

    [Sync] public partial bool IsTransferring { get; set; }

    /// <summary>Whether the grave is removed because the match has ended.</summary>
    [Sync] public partial bool ForceDestroy { get; set; }

    /// <summary>The id of the grave's definition, or <see cref="int.MinValue"/> until it is set.</summary>
    [Sync] public partial int GraveDefId { get; set; } = int.MinValue;

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    [Tracked] public partial Player? OwnerPlayer { get; set; }

    /// <summary>The initial number of krobles.</summary>
    public int MaxResourceAmount { get; set; }

    /// <summary>Multiplies the number of krobles that are transferred at once.</summary>
    public float TransferPackFactor { get; set; } = 1f;

    private GraveDef GraveDef => _graveDef ??= BaseDataFacade.Instance.InventoryModel.GraveDefs[GraveDefId];

    public void DecreaseKrobles(int amount) => ResourceAmount -= amount;

    public void Step()
    {
        if (MaxResourceAmount > 0 && ResourceAmount < 1)
        {
            this.DestroySelf();
            return;
        }
        if (NamedTickTimers.Cooldown("checkReceiver", CheckReceiverInsideZoneTickInterval) && !CheckReceivers())
            return;
        IsTransferring = ResourceAmount >= 1 && _pipes.Exists(static pipe => pipe.Receiver?.CanReceiveKrobles == true);
    }

    protected override void OnDie() => _pipes.CloseAll();

    /// <summary>Updates the transfers. If the grave was empty from the start, returns false, and destroys it when a receiver is near.</summary>
    private bool CheckReceivers()
    {
        if (MaxResourceAmount < 1)
        {
            if (this.GetAll<IKroblesReceiver>().Exists(IsInside))
                this.DestroySelf();
            return false;
        }
        _pipes.Update();
        return true;
    }

    // Compares the squared distance, minus the receiver's squared reach, with twice the radius. The radii of all graves are tuned to this.
    private bool IsInside(IKroblesReceiver receiver) =>
        receiver.CanReceiveFromActiveSenders
        && receiver.CanReceiveKrobles
        && Math.Max(0f, (receiver.Position - Position).SqrMagnitude() - receiver.SqrRadiusForActiveSenders) < 2f * GraveDef.Radius;

    private KrobleReceiverGravePipe OpenPipe(IKroblesReceiver receiver) => this.Create<KrobleReceiverGravePipe>(pipe =>
    {
        pipe.Grave = this;
        pipe.Receiver = receiver;
        pipe.TransferPackTimeMs = (int)(receiver.KrobleReceivingSpeed * GraveDef.TransferPackLoadTimeMs);
        pipe.TransferPackMultiplier = GraveDef.TransferPackMultiplier * TransferPackFactor;
    });
}
