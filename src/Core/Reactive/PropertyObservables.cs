namespace Core.Reactive;

/// <summary>
/// The observed properties of one object. It only holds observables with subscribers. Otherwise long-lived objects would accumulate those
/// of closed screens.
/// </summary>
internal sealed class PropertyObservables
{
    // Each list is sorted by the order in which the observables were created, not subscribed to.
    private readonly Dictionary<string, List<PropertyObservable>> _observed = [];
    private long _nextOrder;

    public long NextOrder() => _nextOrder++;

    public void Add(PropertyObservable observable)
    {
        if (!_observed.TryGetValue(observable.Name, out var observed))
            _observed.Add(observable.Name, observed = []);
        observed.Insert(IndexAfter(observed, observable.Order), observable);
    }

    public void Remove(PropertyObservable observable)
    {
        if (_observed.TryGetValue(observable.Name, out var observed))
            observed.Remove(observable);
    }

    public void Notify(string propertyName)
    {
        if (!_observed.TryGetValue(propertyName, out var observed))
            return;
        for (var i = 0; i < observed.Count;)
        {
            var current = observed[i];
            current.Notify();
            // The observers may have added or removed entries, including the current one. Later entries are still notified of this change.
            i = i < observed.Count && observed[i] == current ? i + 1 : IndexAfter(observed, current.Order);
        }
    }

    private static int IndexAfter(List<PropertyObservable> observed, long order)
    {
        var index = observed.Count;
        while (index > 0 && observed[index - 1].Order > order)
            index--;
        return index;
    }
}
