namespace Game.Common.Entities;

/// <summary>
/// A one-shot event of an entity. The container puts it into its property; listeners subscribe with <c>Called</c>.
/// </summary>
public abstract class SignalBase(Node node, PropertyJointInfo joint)
{
    public Node Node { get; } = node;

    public PropertyJointInfo Joint { get; } = joint;

    /// <summary>Tells the listeners on this side only.</summary>
    internal void Call(object? args)
    {
        foreach (var container in Node.ReachedFrom(Joint.Slot))
            Node.Dispatch(new SignalEvent(container.Rule.Name, container.Node, Node.Entity) { Arguments = args });
    }
}

public sealed class Signal(Node node, PropertyJointInfo joint) : SignalBase(node, joint)
{
    public void Call()
    {
        Call(null);
        if (Joint.HasSyncAttr && Node.CanSendNetEvents)
            Node.Dispatcher.NetDispatch(new SignalNetEvent(Node.Id, Joint));
    }
}

public sealed class Signal<TArgs>(Node node, PropertyJointInfo joint) : SignalBase(node, joint)
{
    public void Call(TArgs args)
    {
        base.Call(args);
        if (Joint.HasSyncAttr && Node.CanSendNetEvents)
            Node.Dispatcher.NetDispatch(new SignalNetEvent<TArgs>(Node.Id, Joint, args));
    }
}
