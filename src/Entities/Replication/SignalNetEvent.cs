namespace Game.Common.Entities;

public interface ISignalNetEvent : INetEvent
{
    PropertyJointInfo JointInfo { get; }

    /// <summary>Calls the signal on the receiving side, where it is not sent on.</summary>
    void ApplyEvent(IEntity target);
}

/// <summary>A replicated signal without an argument was called.</summary>
public sealed class SignalNetEvent(int senderNodeId, PropertyJointInfo jointInfo) : NetEvent(senderNodeId), ISignalNetEvent
{
    public PropertyJointInfo JointInfo { get; } = jointInfo;

    public void ApplyEvent(IEntity target) => ((SignalBase)JointInfo.GetValue(target)!).Call(null);

    public override string ToString() => $"{base.ToString()}: {JointInfo} => ()";
}

/// <summary>A replicated signal was called with an argument.</summary>
public sealed class SignalNetEvent<TArgs>(int senderNodeId, PropertyJointInfo jointInfo, TArgs arguments)
    : NetEvent(senderNodeId), ISignalNetEvent
{
    public TArgs Arguments { get; } = arguments;

    public PropertyJointInfo JointInfo { get; } = jointInfo;

    public void ApplyEvent(IEntity target) => ((SignalBase)JointInfo.GetValue(target)!).Call(Arguments);

    public override string ToString() => $"{base.ToString()}: {JointInfo} => {Arguments}";
}
