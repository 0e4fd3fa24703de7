namespace Game.Common.Entities;

/// <summary>Something that happened in a match, delivered at once to those who subscribed to it. It never leaves its side.</summary>
public abstract class Event
{
    protected Event()
    {
    }

    protected Event(IEntity sender, Type forType)
    {
        Sender = sender;
        ForType = forType;
    }

    /// <summary>The class of the entity that it is about.</summary>
    public Type? ForType { get; protected set; }

    public IEntity? Sender { get; protected set; }

    public override string ToString() => $"{GetType().GetReadableName()} For:{ForType?.GetReadableName()} From:{Sender}";
}
