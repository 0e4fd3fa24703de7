namespace Game.Common.Entities;

public enum LifetimeEventType
{
    /// <summary>The entity has its node, nothing is injected yet.</summary>
    Activating = 0,

    /// <summary>Injected and managed, before the initializer.</summary>
    Initializing = 1,

    /// <summary>Only on the side that owns the entity.</summary>
    Created = 2,

    /// <summary>Only on the side that owns the entity.</summary>
    OnStarted = 3,

    /// <summary>Destroyed, or parked in its pool.</summary>
    OnDestroyed = 4,
}

/// <summary>One step in the life of an entity. The object is used again after its delivery: do not keep it.</summary>
public sealed class LifetimeEvent(IEntity sender) : Event(sender, sender.GetType())
{
    public LifetimeEventType EventType { get; set; }

    internal void Fill(IEntity sender, LifetimeEventType step) => (Sender, ForType, EventType) = (sender, sender.GetType(), step);

    public override string ToString() => $"{base.ToString()} {EventType}";
}
