namespace Game.Common.Entities;

/// <summary>Something that happened in a match, delivered at once to those who subscribed to it. It never leaves its side.</summary>
public abstract class Event(IEntity? sender, Type forType)
{
    /// <summary>The class of the entity that it is about.</summary>
    public Type ForType { get; private protected set; } = forType;

    /// <summary>The entity that raised it.</summary>
    public IEntity? Sender { get; private protected set; } = sender;

    public override string ToString() => $"{GetType().GetReadableName()} For:{ForType.GetReadableName()} From:{Sender}";
}
