using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.MatchLogic.Pickups;
using Game.Server.Fight.Pipes;

namespace Game.Server.Fight.Actors.InteractiveObjects;

/// <summary>An object that attracts pickups and gives them to its owner.</summary>
public interface IPickupPuller : IKroblesReceiver
{
    Player? OwnerPlayer { get; }
}

/// <summary>The pickups that one object is pulling in.</summary>
internal sealed class PickupPulling(IPickupPuller puller, Func<IInteractiveObjectFacade> facade, Func<IPickupManager> manager)
{
    public const int FindPickupsToPullInTickInterval = 2;

    private const float PickUpDistance = 1f;
    private const float PullInSpeed = 4f;

    // In the order in which they were found.
    private readonly List<Pickup> _pickups = [];

    public void Catch(float sqrRadius)
    {
        foreach (var pickup in facade().GetAll<Pickup>())
        {
            var toPuller = puller.Position - pickup.Position;
            if (pickup.IsDead || pickup.PickedBy is not null || pickup.IsPulledByMagnet || toPuller.SqrMagnitude() >= sqrRadius)
                continue;
            var canTake = puller.OwnerPlayer is { } owner && manager().CanInteract(owner, pickup);
            pickup.Velocity = canTake ? toPuller.normalized * PullInSpeed : Vector2.zero;
            if (!canTake)
                continue;
            pickup.IsPulledByMagnet = true;
            _pickups.Add(pickup);
        }
    }

    /// <summary>Transfers the pickups that have arrived. Those that the owner can't take at the moment wait.</summary>
    public void Collect()
    {
        for (var i = 0; i < _pickups.Count; i++)
        {
            var pickup = _pickups[i];
            if (pickup.IsDead || !pickup.IsPulledByMagnet)
            {
                // Its lifetime has ended on the way, and it may already have been reused elsewhere.
                _pickups.RemoveAt(i--);
                continue;
            }

            if (Vector2.Distance(pickup.Position, puller.Position) > PickUpDistance)
                continue;
            manager().HandleInteraction(puller, pickup);
            if (pickup.IsDead)
                _pickups.RemoveAt(i--);
            else
                pickup.Velocity = Vector2.zero;
        }
    }

    public void Release()
    {
        foreach (var pickup in _pickups)
        {
            if (pickup.Node.State == NodeState.Destroyed)
                continue;
            pickup.Velocity = Vector2.zero;
            pickup.IsPulledByMagnet = false;
        }
        _pickups.Clear();
    }
}
