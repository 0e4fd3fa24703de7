/*
 * Replicates each running transfer as references to its two ends, from a grave or a sender to a
 * receiver. Either reference can be null, so readers have to check both.
 */
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.InteractiveObjects;

namespace Game.Client.Fight.Pipes;

// Running transfers of krobles. Views draw a link between both ends.

[ClientSyncedEntity(EntityTypeCode.KrobleReceiverGravePipe)]
public sealed partial class KrobleReceiverGravePipe : Entity
{
    [Sync] public partial Grave? Grave { get; set; }

    /// <summary>
    /// Can be a Magnet or a steal zone, among others.
    /// </summary>
    [Sync] public partial IKroblesReceiver? Receiver { get; set; }
}

[ClientSyncedEntity(EntityTypeCode.SenderToReceiverKroblePipe)]
public sealed partial class SenderToReceiverKroblePipe : Entity
{
    [Sync] public partial IKroblesSender? Sender { get; set; }

    [Sync] public partial IKroblesReceiver? Receiver { get; set; }
}
