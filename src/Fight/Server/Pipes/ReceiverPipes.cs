/*
 * Moves krobles in timed packs from a grave or another sender to one receiver. Both pipes do
 * nothing while the receiver can't receive, and limit a pack by what the source holds and what the
 * receiver can still carry. Otherwise Step transfers when the timer has finished, resets it and
 * starts the next interval.
 */
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.Counters;

namespace Game.Server.Fight.Pipes;

/// <summary>Transfers krobles from a grave to one receiver. Each pack is the same share of the initial amount.</summary>
[ServerSyncedEntity(EntityTypeCode.KrobleReceiverGravePipe)]
public sealed partial class KrobleReceiverGravePipe : Entity, ISteppable
{
    private const string TransferTimer = "transferKroblePack";

    [Sync, Owner] public partial Grave? Grave { get; set; }

    [Sync] public partial IKroblesReceiver? Receiver { get; set; }

    [Tracked] public partial NamedTimers NamedTimers { get; set; }

    public IGameActivityCounter GameActivityCounter { get; set; } = null!;

    public int TransferPackTimeMs { get; set; }

    public float TransferPackMultiplier { get; set; }

    public void Step()
    {
        // The timer isn't reset here, so an interval that has run out meanwhile leads to a
        // transfer as soon as the receiver can receive again.
        if (Receiver is not { CanReceiveKrobles: true } receiver)
            return;
        if (NamedTimers.IsFinished(TransferTimer, TransferPackTimeMs))
        {
            TransferKroblePack(receiver);
            NamedTimers.Reset(TransferTimer);
        }
        if (!NamedTimers.IsInProgress(TransferTimer))
            NamedTimers.Start(TransferTimer);
    }

    private void TransferKroblePack(IKroblesReceiver receiver)
    {
        var grave = Grave!;
        // At least 1, so that small graves empty too: with a multiplier of 0.25, a maximum of 50
        // gives 12, and a maximum of 3 gives 0, which is raised to 1.
        var pack = Math.Max(1, (int)(grave.MaxResourceAmount * TransferPackMultiplier));
        var amount = Math.Min(Math.Min(grave.ResourceAmount, pack), receiver.CapacityLeft);
        if (amount <= 0)
            return;
        receiver.TransferKrobles(amount);
        grave.DecreaseKrobles(amount);
        // Credited to the participant behind the receiver, because the receiver itself may be an
        // object such as a magnet.
        GameActivityCounter.CountKroblesFromGrave(receiver.OwnerNetId, amount);
    }
}

/// <summary>Steals krobles from a player, by default one at a time.</summary>
[ServerSyncedEntity(EntityTypeCode.SenderToReceiverKroblePipe)]
public sealed partial class SenderToReceiverKroblePipe : Entity, ISteppable
{
    private const string StealTimer = "stealIteration";

    [Sync, Owner] public partial IKroblesSender? Sender { get; set; }

    [Sync] public partial IKroblesReceiver? Receiver { get; set; }

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    /// <summary>One tick less than the interval between two transfers.</summary>
    public int StealIterationTime { get; set; }

    public int OneStealingIterationKrobleAmount { get; set; } = 1;

    public void Step()
    {
        if (Receiver is not { CanReceiveKrobles: true } receiver)
            return;
        if (NamedTickTimers.IsFinished(StealTimer, StealIterationTime))
        {
            var amount = Math.Min(Math.Min(OneStealingIterationKrobleAmount, Sender!.KroblesAmount), receiver.CapacityLeft);
            // With an empty sender or a full receiver nothing moves, yet the timer is still reset.
            if (amount > 0)
            {
                Sender.SendKrobles(amount);
                receiver.TransferKrobles(amount);
            }
            NamedTickTimers.Reset(StealTimer);
        }
        // CanSendKrobles is checked only when an interval starts; one that is already running is
        // not broken off by it.
        if (!NamedTickTimers.IsInProgress(StealTimer) && Sender!.CanSendKrobles)
            NamedTickTimers.Start(StealTimer);
    }
}
