namespace Game.Common.Entities;

/// <summary>
/// Subscriptions in the order in which they were added. Deliveries iterate over the list itself, so ended subscriptions stay in it until the
/// next purge, which never happens during a delivery.
/// </summary>
internal sealed class SubscriptionList
{
    private Subscription[] _items = [];

    public int Count { get; private set; }

    public Subscription this[int index] => _items[index];

    public void Add(Subscription subscription)
    {
        if (Count == _items.Length)
            Array.Resize(ref _items, Math.Max(2, Count * 2));
        _items[Count++] = subscription;
    }

    public void Deliver(Event raised)
    {
        // Subscriptions that are added during the delivery don't receive this event.
        var count = Count;
        for (var i = 0; i < count; i++)
        {
            var subscription = _items[i];
            if (subscription.Accepts(raised))
                subscription.Callback(raised);
        }
    }

    public void Purge()
    {
        var kept = 0;
        for (var i = 0; i < Count; i++)
        {
            if (!_items[i].Removed)
                _items[kept++] = _items[i];
        }
        Array.Clear(_items, kept, Count - kept);
        Count = kept;
    }
}
