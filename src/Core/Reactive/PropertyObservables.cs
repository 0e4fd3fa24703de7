namespace Core.Reactive;

/// <summary>
/// The observed properties of one object. Only those are held that somebody observes, or an object that lives long would collect
/// what closed screens once asked of it.
/// </summary>
internal sealed class PropertyObservables
{
    // Each list in the order in which the observables were made, whenever they are observed.
    private readonly Dictionary<string, List<PropertyObservable>> _observed = [];
    private long _made;

    public long NextOrder() => _made++;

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
            // Its observers may have added or removed some, itself included. Later ones still hear of this change.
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
