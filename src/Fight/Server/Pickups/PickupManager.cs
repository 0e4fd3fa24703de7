using Game.Common.Definitions.Enums;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.Counters;
using Game.Server.Fight.Pipes;

namespace Game.Server.Fight.MatchLogic.Pickups;

/// <param name="player">The player who gets the resource.</param>
/// <param name="receiver">The object that receives it for the player: a magnet, for example, or the player.</param>
/// <param name="amount">The amount in the pickup.</param>
public delegate void HandlerOfTransferResourceToPlayer(Player player, IKroblesReceiver receiver, float amount);

/// <summary>Decides whether a player can take a pickup, and transfers its contents.</summary>
public interface IPickupManager
{
    /// <summary>Whether the player can receive the contents of the pickup now. Players with full health, for example, can't receive health.</summary>
    bool CanInteract(Player player, Pickup pickup);

    void RegisterTransferHandler(ArenaResourceType resourceType, HandlerOfTransferResourceToPlayer handler);

    void HandleInteraction(Player player, Pickup pickup);

    /// <summary>Transfers a pickup that an object has pulled in for its owner.</summary>
    void HandleInteraction(IPickupPuller puller, Pickup pickup);
}

public sealed class PickupManager(IGameActivityCounter gameActivityCounter) : IPickupManager
{
    private readonly Dictionary<ArenaResourceType, List<HandlerOfTransferResourceToPlayer>> _transferHandlers = [];

    public bool CanInteract(Player player, Pickup pickup) => CanReceiveResource(player, player, pickup.ResourceType);

    public void RegisterTransferHandler(ArenaResourceType resourceType, HandlerOfTransferResourceToPlayer handler)
    {
        if (!_transferHandlers.TryGetValue(resourceType, out var handlers))
            _transferHandlers.Add(resourceType, handlers = new List<HandlerOfTransferResourceToPlayer>(1));
        handlers.Add(handler);
    }

    public void HandleInteraction(Player player, Pickup pickup)
    {
        if (pickup.IsPulledByMagnet || !TryTransfer(player, player, pickup))
            return;
        pickup.PickedBy = player;
    }

    public void HandleInteraction(IPickupPuller puller, Pickup pickup)
    {
        if (puller.OwnerPlayer is { } owner)
            TryTransfer(owner, puller, pickup);
    }

    // A player who can't carry any more receives no krobles, not even through an object such as a magnet.
    private static bool CanReceiveResource(Player player, IKroblesReceiver receiver, ArenaResourceType resourceType) => resourceType switch
    {
        ArenaResourceType.Krobles => receiver is { CanReceiveKrobles: true, CapacityLeft: > 0 },
        ArenaResourceType.Health => player.Health < player.MaxHealth,
        ArenaResourceType.RageEnergy => player.Profile!.RageModel is { IsRageWeaponBlocked: true },
        ArenaResourceType.Flag => true,
        _ => false,
    };

    private bool TryTransfer(Player player, IKroblesReceiver receiver, Pickup pickup)
    {
        if (player.IsDead || pickup.IsDead || !CanReceiveResource(player, receiver, pickup.ResourceType))
            return false;
        TransferResourceToPlayer(player, receiver, pickup.ResourceType, pickup.ResourceAmount);
        pickup.Die();
        return true;
    }

    private void TransferResourceToPlayer(Player player, IKroblesReceiver receiver, ArenaResourceType resourceType, float amount)
    {
        switch (resourceType)
        {
            case ArenaResourceType.RageEnergy:
                var rageModel = player.Profile!.RageModel!;
                rageModel.CurrentEnergyCount = (int)Math.Min(rageModel.CurrentEnergyCount + amount, rageModel.MaxEnergyCount);
                break;
            case ArenaResourceType.Health:
                player.ImpactHealth((int)MathF.Ceiling(amount * 0.01f * player.MaxHealth), null);
                break;
            case ArenaResourceType.Krobles:
                receiver.TransferKrobles(Math.Clamp((int)amount, 0, receiver.CapacityLeft));
                break;
        }
        if (_transferHandlers.TryGetValue(resourceType, out var handlers))
        {
            foreach (var handler in handlers)
                handler(player, receiver, amount);
        }
        gameActivityCounter.CountResourceCollected(player, resourceType);
    }
}
