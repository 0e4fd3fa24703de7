using System.Runtime.CompilerServices;

namespace Game.Common.Entities;

public interface INetEvent
{
    /// <summary>The id of the node that the event is about, as assigned by the server.</summary>
    int SenderNodeId { get; }

    /// <summary>Whether the event is only buffered, but never sent.</summary>
    bool ShouldBeSkipped { get; }
}

/// <summary>A change in a match that is sent to the other side.</summary>
public abstract class NetEvent(int senderNodeId) : INetEvent
{
    private bool _isPooled;

    /// <summary>The sequence number in the replication buffer, assigned when the event is buffered.</summary>
    public int Number { get; internal set; }

    /// <summary>The frame of the event, -1 until it is buffered.</summary>
    public int Frame { get; set; } = -1;

    public int SenderNodeId { get; private protected set; } = senderNodeId;

    public virtual bool ShouldBeSkipped => false;

    /// <summary>Whether a newer change of the same property has replaced this event in the buffer.</summary>
    internal bool IsCollapsed { get; set; }

    public override string ToString() => $"{TypeNameFormatter.GetTypeShortName(GetType())}[{SenderNodeId}]";

    /// <summary>Called when the event has left the buffer. Returns it to the pool if it came from there.</summary>
    internal void Recycle(Pool pool)
    {
        if (_isPooled)
            Return(pool);
    }

    /// <summary>Returns an event from the pool, or a new one.</summary>
    private protected static TEvent Take<TEvent>(Pool pool)
        where TEvent : NetEvent, new()
    {
        var netEvent = pool.Get<TEvent>();
        netEvent._isPooled = true;
        netEvent.IsCollapsed = false;
        netEvent.Frame = -1;
        return netEvent;
    }

    /// <summary>
    /// Whether events with this type of value are not pooled, because it contains references. Old objects that reference new ones slow down
    /// garbage collections more than anything else.
    /// </summary>
    private protected static bool IsUsedOnce<TCarried>() => RuntimeHelpers.IsReferenceOrContainsReferences<TCarried>();

    /// <summary>Returns the event to the pool.</summary>
    private protected virtual void Return(Pool pool)
    {
    }
}
