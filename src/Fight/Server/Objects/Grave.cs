using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Pipes;

namespace Game.Server.Fight.Actors.InteractiveObjects;

/// <summary>Holds what a player carried when it died, for whoever comes near, until it is empty.</summary>
[ServerSyncedEntity(EntityTypeCode.Grave)]
public sealed partial class Grave : Actor, ISteppable, IInteractiveObject
{
    private const int CheckReceiverInsideZoneTickInterval = 2;

    private readonly PipeSet<IKroblesReceiver, KrobleReceiverGravePipe> _pipes;
    private GraveDef? _graveDef;

    public Grave() => _pipes = new PipeSet<IKroblesReceiver, KrobleReceiverGravePipe>(this, Pay, static pipe => pipe.Receiver, IsInside);

    [Sync] public partial int ResourceAmount { get; set; }

    [Sync] public partial bool IsTransferring { get; set; }

    /// <summary>The match is being taken down.</summary>
    [Sync] public partial bool ForceDestroy { get; set; }

    /// <summary>No id until it is known: 0 is one.</summary>
    [Sync] public partial int GraveDefId { get; set; } = int.MinValue;

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    [Tracked] public partial Player? OwnerPlayer { get; set; }

    /// <summary>What it held at first.</summary>
    public int MaxResourceAmount { get; set; }

    /// <summary>How much faster than others it is emptied.</summary>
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

    /// <summary>A grave made empty is gone as soon as somebody looks.</summary>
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

    // The squared distance against twice the radius: all graves are tuned to it.
    private bool IsInside(IKroblesReceiver receiver) =>
        receiver.CanReceiveFromActiveSenders
        && receiver.CanReceiveKrobles
        && Math.Max(0f, (receiver.Position - Position).SqrMagnitude() - receiver.SqrRadiusForActiveSenders) < 2f * GraveDef.Radius;

    private KrobleReceiverGravePipe Pay(IKroblesReceiver receiver) => this.Create<KrobleReceiverGravePipe>(pipe =>
    {
        pipe.Grave = this;
        pipe.Receiver = receiver;
        pipe.TransferPackTimeMs = (int)(receiver.KrobleReceivingSpeed * GraveDef.TransferPackLoadTimeMs);
        pipe.TransferPackMultiplier = GraveDef.TransferPackMultiplier * TransferPackFactor;
    });
}
