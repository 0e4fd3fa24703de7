using System.Runtime.CompilerServices;

namespace Game.Common.Entities;

public interface INetEvent
{
    /// <summary>The node that the event is about, by its id on the authoritative side.</summary>
    int SenderNodeId { get; }

    /// <summary>Kept in the buffer, never sent.</summary>
    bool ShouldBeSkipped { get; }
}

/// <summary>A change of a match that the other side has to hear of.</summary>
public abstract class NetEvent(int senderNodeId) : INetEvent
{
    private bool _isPooled;

    /// <summary>The running number in the replication buffer, 0 before it is there.</summary>
    public int Number { get; internal set; }

    /// <summary>The frame in which it happened, -1 until it is buffered.</summary>
    public int Frame { get; set; } = -1;

    public int SenderNodeId { get; private protected set; } = senderNodeId;

    public virtual bool ShouldBeSkipped => false;

    /// <summary>Replaced in the buffer by a newer change of the same property.</summary>
    internal bool IsCollapsed { get; set; }

    public override string ToString() => $"{TypeNameFormatter.GetTypeShortName(GetType())}[{SenderNodeId}]";

    /// <summary>The event has left the buffer.</summary>
    internal void Recycle(Pool pool)
    {
        if (_isPooled)
            Return(pool);
    }

    /// <summary>One that has left the buffer, or a new one.</summary>
    private protected static TEvent Take<TEvent>(Pool pool)
        where TEvent : NetEvent, new()
    {
        var taken = pool.Get<TEvent>();
        taken._isPooled = true;
        taken.IsCollapsed = false;
        taken.Frame = -1;
        return taken;
    }

    /// <summary>
    /// Old objects that hold new ones cost each garbage collection more than anything else: whatever carries an object is made anew.
    /// </summary>
    private protected static bool IsUsedOnce<TCarried>() => RuntimeHelpers.IsReferenceOrContainsReferences<TCarried>();

    /// <summary>It waits for its next use.</summary>
    private protected virtual void Return(Pool pool)
    {
    }
}
