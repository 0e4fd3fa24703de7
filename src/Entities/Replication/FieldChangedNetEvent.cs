using Game.Common.Base;

namespace Game.Common.Entities;

public interface IFieldChangedNetEvent : INetEvent
{
    /// <summary>Whether a newer change can replace this one in the buffer, as long as no other kind of event lies between them.</summary>
    bool CanCollapse { get; }

    PropertyJointInfo PropertyJoint { get; }

    object? Value { get; }

    /// <summary>Whether the other event is a change of the same property of the same node.</summary>
    bool TryCollapse(IFieldChangedNetEvent other);

    /// <summary>Runs the property's setter on the receiving side.</summary>
    void SetValue(IEntity target);
}

/// <summary>A change of a replicated property.</summary>
public sealed class FieldChangedNetEvent<TValue> : NetEvent, IFieldChangedNetEvent
{
    private static readonly bool IsSkipped = IsNeverSent(typeof(TValue));

    public FieldChangedNetEvent()
        : base(0)
    {
    }

    public FieldChangedNetEvent(int senderNodeId, PropertyJointInfo propertyJoint, TValue newValue)
        : base(senderNodeId) => Set(senderNodeId, propertyJoint, newValue);

    public TValue NewValue { get; private set; } = default!;

    public PropertyJointInfo PropertyJoint { get; private set; } = null!;

    public bool CanCollapse => typeof(TValue) == typeof(Vector2);

    public object? Value => NewValue;

    public override bool ShouldBeSkipped => IsSkipped;

    public bool TryCollapse(IFieldChangedNetEvent other) =>
        other.SenderNodeId == SenderNodeId && other.PropertyJoint.Id == PropertyJoint.Id;

    /// <summary>Reuses the object for another event.</summary>
    public void Set(int senderNodeId, PropertyJointInfo propertyJoint, TValue newValue)
    {
        SenderNodeId = senderNodeId;
        PropertyJoint = propertyJoint;
        NewValue = newValue;
    }

    public void SetValue(IEntity target) => PropertyJoint.SetValue(target, NewValue);

    public override string ToString() => $"{base.ToString()} {PropertyJoint} = {NewValue}";

    internal static FieldChangedNetEvent<TValue> Take(Pool pool, int senderNodeId, PropertyJointInfo propertyJoint, TValue newValue)
    {
        var netEvent = IsUsedOnce<TValue>() ? new FieldChangedNetEvent<TValue>() : Take<FieldChangedNetEvent<TValue>>(pool);
        netEvent.Set(senderNodeId, propertyJoint, newValue);
        return netEvent;
    }

    private protected override void Return(Pool pool) => pool.Return(this);

    // Values and references to ordinary entities are sent. Not sent are sub-entities, which are part of their owner, singletons, which each
    // side finds itself, and other objects.
    private static bool IsNeverSent(Type type) =>
        !type.IsValueLike()
        && (!type.IsDerivedFrom<IEntity>() || type.IsDerivedFrom<ISubEntity>() || type.IsDerivedFrom<ISingleton>());
}
