using Game.Common.Fight.Actors;
using Game.Server.Fight.Actors;

namespace Game.Server.Fight.Pipes;

// The two ends of a transfer of krobles. The pipe between them transfers the krobles over time, in packs.

public interface IKroblesReceiver : IEntity
{
    /// <summary>Whether the object can receive krobles now.</summary>
    bool CanReceiveKrobles { get; }

    /// <summary>Whether graves may transfer krobles to the object.</summary>
    bool CanReceiveFromActiveSenders { get; }

    /// <summary>Multiplies the duration of a transfer.</summary>
    float KrobleReceivingSpeed { get; }

    Vector2 Position { get; }

    /// <summary>The square of the object's own reach towards a grave.</summary>
    float SqrRadiusForActiveSenders { get; }

    int CapacityLeft { get; }

    /// <summary>The net id of the participant who gets the krobles in the end.</summary>
    byte OwnerNetId { get; }

    void TransferKrobles(int amount);
}

public interface IKroblesSender : IEntity
{
    bool CanSendKrobles { get; }

    Vector2 Position { get; }

    int KroblesAmount { get; }

    void SendKrobles(int amount);
}

public interface ICollector : IInteractiveObject
{
    /// <summary>The maximum number of krobles that the collector takes at once now.</summary>
    int TransferPackSize { get; }

    /// <summary>Adds krobles. Returns false if the collector refuses them, so that the player keeps them.</summary>
    bool LoadKrobles(Player player, int amount);
}

public interface IStealableCollector : ICollector
{
    int StealPackSize { get; }

    bool HasKrobles { get; }

    /// <summary>Removes krobles. Returns false if there were none, or if the collector was destroyed because of the loss.</summary>
    bool StealKrobles(int kroblesCount);
}
