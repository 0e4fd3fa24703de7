namespace Game.Common.Entities;

/// <summary>
/// An event that an entity raises by a call. The container creates the signal in its property; listeners subscribe with <c>Called</c>.
/// </summary>
public abstract class SignalBase(Node node, PropertyJointInfo joint)
{
    public Node Node { get; } = node;

    public PropertyJointInfo Joint { get; } = joint;

    private protected void Notify<TArgs>(TArgs args)
    {
        foreach (var container in Node.ReachedFrom(Joint.Slot))
            container.Call(Node, args);
    }
}

public sealed class Signal(Node node, PropertyJointInfo joint) : SignalBase(node, joint)
{
    public void Call()
    {
        CallHere();
        if (Joint.HasSyncAttr && Node.CanSendNetEvents)
            Node.Dispatcher.NetDispatch(SignalNetEvent.Take(Node.Container.Pool, Node.Id, Joint));
    }

    /// <summary>Notifies only the listeners on this side.</summary>
    internal void CallHere() => Notify<object?>(null);
}

public sealed class Signal<TArgs>(Node node, PropertyJointInfo joint) : SignalBase(node, joint)
{
    public void Call(TArgs args)
    {
        CallHere(args);
        if (Joint.HasSyncAttr && Node.CanSendNetEvents)
            Node.Dispatcher.NetDispatch(SignalNetEvent<TArgs>.Take(Node.Container.Pool, Node.Id, Joint, args));
    }

    /// <summary>Notifies only the listeners on this side.</summary>
    internal void CallHere(TArgs args) => Notify(args);
}
