namespace Game.Common.Entities;

public enum LifetimeEventType
{
    /// <summary>The entity has its node. Nothing is injected yet, unless the entity comes from a pool.</summary>
    Activating = 0,

    /// <summary>The entity is injected and part of the match, but not initialized yet.</summary>
    Initializing = 1,

    /// <summary>The entity is initialized. A replica has received all its values.</summary>
    Created = 2,

    /// <summary>The entity's <c>OnStart</c> has run. Never raised for replicas and game nodes.</summary>
    OnStarted = 3,

    /// <summary>The entity is being destroyed or returned to its pool.</summary>
    OnDestroyed = 4,
}

/// <summary>A step in the life of an entity. The object is reused after its delivery: don't store it.</summary>
public sealed class LifetimeEvent(IEntity sender) : Event(sender, sender.GetType())
{
    public LifetimeEventType EventType { get; set; }

    internal void Fill(IEntity sender, LifetimeEventType step)
    {
        Sender = sender;
        ForType = sender.GetType();
        EventType = step;
    }

    public override string ToString() => $"{base.ToString()} {EventType}";
}
