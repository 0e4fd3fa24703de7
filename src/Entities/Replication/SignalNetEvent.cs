/*
 * Carries a call of a replicated signal to the other side as the joint of the signal's property
 * and, in the generic class, the argument. Take obtains an event and fills it with Set, and on the
 * receiving side ApplyEvent reads the signal from the target entity through the joint. After the
 * event has left the buffer, the inherited Recycle calls Return only if the event came from the
 * pool.
 */
namespace Game.Common.Entities;

public interface ISignalNetEvent : INetEvent
{
    PropertyJointInfo JointInfo { get; }

    /// <summary>Calls the signal on the receiving side, which doesn't send it any further.</summary>
    void ApplyEvent(IEntity target);
}

/// <summary>A call of a replicated signal without an argument.</summary>
public sealed class SignalNetEvent : NetEvent, ISignalNetEvent
{
    /// <summary>
    /// The new() constraint of the inherited Take needs this constructor, and Set then replaces the
    /// 0.
    /// </summary>
    public SignalNetEvent()
        : base(0)
    {
    }

    public SignalNetEvent(int senderNodeId, PropertyJointInfo jointInfo)
        : base(senderNodeId) => Set(senderNodeId, jointInfo);

    public PropertyJointInfo JointInfo { get; private set; } = null!;

    /// <summary>Reuses the object for another event.</summary>
    public void Set(int senderNodeId, PropertyJointInfo jointInfo) => (SenderNodeId, JointInfo) = (senderNodeId, jointInfo);

    public void ApplyEvent(IEntity target) => ((Signal)JointInfo.GetValue(target)!).CallHere();

    public override string ToString() => $"{base.ToString()}: {JointInfo} => ()";

    internal static SignalNetEvent Take(Pool pool, int senderNodeId, PropertyJointInfo jointInfo)
    {
        // The inherited Take resets only the base state, so a reused event holds the previous
        // call's node and joint until Set runs.
        var netEvent = Take<SignalNetEvent>(pool);
        netEvent.Set(senderNodeId, jointInfo);
        return netEvent;
    }

    private protected override void Return(Pool pool) => pool.Return(this);
}

/// <summary>A call of a replicated signal with an argument.</summary>
public sealed class SignalNetEvent<TArgs> : NetEvent, ISignalNetEvent
{
    public SignalNetEvent()
        : base(0)
    {
    }

    public SignalNetEvent(int senderNodeId, PropertyJointInfo jointInfo, TArgs arguments)
        : base(senderNodeId) => Set(senderNodeId, jointInfo, arguments);

    public TArgs Arguments { get; private set; } = default!;

    public PropertyJointInfo JointInfo { get; private set; } = null!;

    /// <summary>Reuses the object for another event.</summary>
    public void Set(int senderNodeId, PropertyJointInfo jointInfo, TArgs arguments)
    {
        SenderNodeId = senderNodeId;
        JointInfo = jointInfo;
        Arguments = arguments;
    }

    public void ApplyEvent(IEntity target) => ((Signal<TArgs>)JointInfo.GetValue(target)!).CallHere(Arguments);

    public override string ToString() => $"{base.ToString()}: {JointInfo} => {Arguments}";

    internal static SignalNetEvent<TArgs> Take(Pool pool, int senderNodeId, PropertyJointInfo jointInfo, TArgs arguments)
    {
        // An int argument uses a pooled event, but a string, or a struct with a string field, gets
        // a new one. Its _isPooled stays false, so Recycle doesn't return it.
        var netEvent = IsUsedOnce<TArgs>() ? new SignalNetEvent<TArgs>() : Take<SignalNetEvent<TArgs>>(pool);
        netEvent.Set(senderNodeId, jointInfo, arguments);
        return netEvent;
    }

    private protected override void Return(Pool pool) => pool.Return(this);
}
