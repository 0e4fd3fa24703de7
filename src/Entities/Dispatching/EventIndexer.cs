/*
 * Finds the subscriptions that an event reaches by caching one list per raised key. Subscriptions
 * with equal keys share a Record, which remembers the cached lists it feeds. A new raised key is
 * matched against the records and a new record against the cached lists, so either may come first.
 * Ended subscriptions stay listed until Purge, which visits only records marked by PurgeLater.
 */
namespace Game.Common.Entities;

/// <summary>
/// The subscriptions that aren't stored with a target entity. The list of those that a kind of event reaches is created when it is first
/// needed, and updated with each new subscription.
/// </summary>
internal sealed class EventIndexer
{
    private readonly Dictionary<EventIndexKey, SubscriptionList> _reached = [];
    private readonly Dictionary<EventIndexKey, Record> _records = [];
    private readonly HashSet<Record> _dirty = [];

    public SubscriptionList SubscriptionsFor(in EventIndexKey raised)
    {
        if (_reached.TryGetValue(raised, out var list))
            return list;
        _reached[raised] = list = new SubscriptionList();
        foreach (var (key, record) in _records)
        {
            if (raised.Satisfies(key))
                record.Feed(list);
        }
        return list;
    }

    public void Add(Subscription subscription)
    {
        var key = KeyOf(subscription);
        if (!_records.TryGetValue(key, out var record))
        {
            _records[key] = record = new Record();
            foreach (var (raised, list) in _reached)
            {
                if (raised.Satisfies(key))
                    record.Feed(list);
            }
        }
        // A new record is still empty while it is linked above, so its first subscription enters
        // each list only here, once.
        record.Add(subscription);
    }

    /// <summary>
    /// Throws if no subscription with this key was ever added; records stay once created, even when
    /// a purge empties them.
    /// </summary>
    public void PurgeLater(Subscription subscription) => _dirty.Add(_records[KeyOf(subscription)]);

    public void Purge()
    {
        foreach (var record in _dirty)
            record.Purge();
        _dirty.Clear();
    }

    private static EventIndexKey KeyOf(Subscription subscription) =>
        new(subscription.EventType, subscription.ForType, subscription.RuleName);

    /// <summary>The subscriptions with one key, and all lists that contain them.</summary>
    private sealed class Record
    {
        private readonly SubscriptionList _subscriptions = new();
        private readonly List<SubscriptionList> _lists = [];

        public void Feed(SubscriptionList list)
        {
            // The link is permanent, so later additions and purges reach the list too. Feeding the
            // same list twice would duplicate its subscriptions.
            _lists.Add(list);
            for (var i = 0; i < _subscriptions.Count; i++)
                list.Add(_subscriptions[i]);
        }

        public void Add(Subscription subscription)
        {
            _subscriptions.Add(subscription);
            foreach (var list in _lists)
                list.Add(subscription);
        }

        public void Purge()
        {
            _subscriptions.Purge();
            foreach (var list in _lists)
                list.Purge();
        }
    }
}
