namespace Game.Common.Entities;

/// <summary>The numbered events of the last frames, which are sent to the other side of the match.</summary>
internal sealed class ReplicationBuffer(Pool pool)
{
    private const int Capacity = 1024;

    private readonly List<NetEvent> _events = new(Capacity);
    private readonly List<NetEvent> _requested = [];

    // The newest change of each collapsible property since the last event of another kind.
    private readonly Dictionary<(int NodeId, int PropertyId), NetEvent> _latest = [];

    public int LastEventIdx => _events.Count == 0 ? -1 : _events[^1].Number;

    public void Add(NetEvent netEvent)
    {
        if (netEvent is not IFieldChangedNetEvent change)
        {
            _latest.Clear();
        }
        else if (change.CanCollapse)
        {
            var key = (netEvent.SenderNodeId, change.PropertyJoint.Id);
            if (_latest.TryGetValue(key, out var older))
                older.IsCollapsed = true;
            _latest[key] = netEvent;
        }
        _events.Add(netEvent);
    }

    public List<NetEvent> Since(int number)
    {
        _requested.Clear();
        for (var i = FirstAbove(number); i < _events.Count; i++)
        {
            if (!_events[i].IsCollapsed)
                _requested.Add(_events[i]);
        }
        return _requested;
    }

    /// <summary>Removes all events before a frame, unless there are no newer ones.</summary>
    public void DropBefore(int frame)
    {
        for (var i = 0; i < _events.Count; i++)
        {
            if (_events[i].Frame < frame)
                continue;
            Drop(i);
            return;
        }
    }

    public void Clear() => Drop(_events.Count);

    private int FirstAbove(int number)
    {
        // Searches backwards, since readers usually request only the newest events.
        var first = _events.Count;
        while (first > 0 && _events[first - 1].Number > number)
            first--;
        return first;
    }

    private void Drop(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var dropped = _events[i];
            if (dropped is IFieldChangedNetEvent { CanCollapse: true } change)
            {
                var key = (dropped.SenderNodeId, change.PropertyJoint.Id);
                if (_latest.TryGetValue(key, out var latest) && latest == dropped)
                    _latest.Remove(key);
            }
            dropped.Recycle(pool);
        }
        _events.RemoveRange(0, count);
    }
}
