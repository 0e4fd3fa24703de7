using Game.Common.Fight.Actors;
using Game.Server.Fight.Actors;

namespace Game.Server.Fight.Pipes;

// How krobles get from one object to another. Pipes move them over time, a pack per period.

public interface IKroblesReceiver : IEntity
{
    /// <summary>Takes krobles now.</summary>
    bool CanReceiveKrobles { get; }

    /// <summary>Graves may open a pipe to it.</summary>
    bool CanReceiveFromActiveSenders { get; }

    /// <summary>Factor on the time that a pack takes.</summary>
    float KrobleReceivingSpeed { get; }

    Vector2 Position { get; }

    /// <summary>How far it reaches out itself.</summary>
    float SqrRadiusForActiveSenders { get; }

    int CapacityLeft { get; }

    /// <summary>The participant who gets them in the end.</summary>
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
    /// <summary>The largest pack that it takes now.</summary>
    int TransferPackSize { get; }

    /// <summary>False when it refuses the pack: the player keeps it.</summary>
    bool LoadKrobles(Player player, int amount);
}

public interface IStealableCollector : ICollector
{
    int StealPackSize { get; }

    bool HasKrobles { get; }

    /// <summary>False when nothing could be taken, or nothing is left of the collector.</summary>
    bool StealKrobles(int kroblesCount);
}
