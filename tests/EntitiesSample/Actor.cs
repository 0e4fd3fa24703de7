/*
 * Provides the sample actors that the entity tests create, destroy and observe through synced
 * properties and signals.
 */
using Game.Common.Base;
using Game.Common.Entities;

namespace Sample;

public interface IActor : IEntity
{
    bool IsDead { get; }
}

public abstract partial class Actor : Entity, IActor
{
    [Sync] public partial bool IsDead { get; set; }

    /// <summary>
    /// Virtual, so that a derived entity such as Ghost can compute its position while the value
    /// stays stored here.
    /// </summary>
    [Sync] public virtual partial Vector2 Position { get; set; }
}

public partial class Player : Actor
{
    [Sync] public partial int Health { get; set; } = 10;

    [Sync] public partial Player? Leader { get; set; }

    [Sync] public partial Timer Respawn { get; set; }

    [Sync] public partial Timer Shield { get; set; }

    [Sync] public partial Signal<int> Hit { get; private set; }

    [Sync] public partial Signal Died { get; private set; }
}
