namespace Game.Common.Entities;

/// <summary>An event in a match, delivered immediately to its subscribers. It is never sent to the other side.</summary>
public abstract class Event(IEntity? sender, Type forType)
{
    /// <summary>The type of the entity that the event is about.</summary>
    public Type ForType { get; private protected set; } = forType;

    /// <summary>The entity that raised the event.</summary>
    public IEntity? Sender { get; private protected set; } = sender;

    public override string ToString() => $"{GetType().GetReadableName()} For:{ForType.GetReadableName()} From:{Sender}";
}
