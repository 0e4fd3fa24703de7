namespace Game.Common.Entities;

/// <summary>
/// Delivers the local events of a match to their subscribers, and buffers the numbered events that are to be sent to the other side.
/// </summary>
public sealed class Dispatcher(Container container, LoopProvider loopProvider)
{
    /// <summary>The number of frames for which an event stays buffered.</summary>
    public const int MAXFramesSaved = 20;

    private readonly EventIndexer _index = new();
    private readonly ReplicationBuffer _buffer = new(container.Pool);
    private readonly HashSet<Node> _nodesToPurge = [];
    private ulong[] _subscribedRules = [];
    private int _registryVersion;
    private int _deliveries;

    // Reused for all lifetime events. Null during a delivery, so that a nested event gets its own object.
    private LifetimeEvent? _lifetimeEvent;

    /// <summary>The number of the newest event, even if it isn't buffered any more.</summary>
    public int LastEventNumber { get; set; }

    /// <summary>Whether nodes neither replicate changes nor raise events, except those about changed values.</summary>
    public bool SilentMode { get; set; }

    public int LastAvailableFrame => loopProvider.FrameNumber - MAXFramesSaved;

    /// <summary>The number of the newest buffered event, or -1 if there is none.</summary>
    public int LastEventIdx => _buffer.LastEventIdx;

    /// <summary>Incremented when changes may reach other rules than before, which invalidates the caches of all nodes in the match.</summary>
    internal int ReachVersion { get; private set; }

    /// <summary>The number of the current traversal of the node graph, by which nodes recognize that they were visited already.</summary>
    internal int Walks { get; set; }

    /// <summary>The rules that the current traversal has found. The list is reused.</summary>
    internal List<ValueContainer> Found { get; } = [];

    public void NetDispatch(NetEvent netEvent)
    {
        netEvent.Number = ++LastEventNumber;
        if (netEvent.Frame < 0)
            netEvent.Frame = loopProvider.FrameNumber;
        _buffer.Add(netEvent);
    }

    /// <summary>
    /// Returns the events after a number, oldest first. Read them at once: the next call reuses the list, and the match reuses the events.
    /// </summary>
    public List<NetEvent> GetEventsSince(int lastReadEvent) => _buffer.Since(lastReadEvent);

    public void ClearOldEvents() => _buffer.DropBefore(LastAvailableFrame);

    public void ClearAllEvents() => _buffer.Clear();

    /// <summary>Delivers an event, first to subscriptions to the rule's entity, then to those to its type.</summary>
    public void Dispatch(Event raised)
    {
        var ruleEvent = raised as RuleEvent;
        var container = ruleEvent?.RuleNode.FindContainer(ruleEvent.RuleName);
        Deliver(
            raised,
            raised is ValueChangedEvent ? container?.PersonalToValue : container?.PersonalToEvents,
            _index.SubscriptionsFor(new EventIndexKey(raised.GetType(), raised.ForType, ruleEvent?.RuleName)));
    }

    /// <summary>Raises a lifetime event of an entity.</summary>
    public void Dispatch(IEntity entity, LifetimeEventType step)
    {
        var raised = _lifetimeEvent ?? new LifetimeEvent(entity);
        _lifetimeEvent = null;
        raised.Fill(entity, step);
        Dispatch(raised);
        _lifetimeEvent = raised;
    }

    /// <summary>Lets a listener declare its subscriptions.</summary>
    public void AddListener(IListener listener) =>
        listener.Rules(new ListenerContext(listener, this, container, container.GetSingleton<Domain>()));

    /// <summary>Ends all subscriptions of a listener.</summary>
    public void RemoveListener(IListener listener) => listener.Node.EndListening();

    /// <summary>Ends all subscriptions with the entity as their target.</summary>
    public void ReleaseTarget(IEntity entity) => entity.Node.EndBeingTarget();

    public void AddSubscription(Subscription subscription)
    {
        if (container.IsDead(subscription.ListenerContext.Listener) || container.IsDead(subscription.TargetEntity))
            return;
        if (subscription.RuleName is { } ruleName)
            Follow(RuleRegistry.IdOf(ruleName));
        subscription.ListenerContext.Listener?.Node.AddMade(subscription);
        subscription.TargetEntity?.Node.AddTargeting(subscription);
        if (subscription.IsPersonal)
            subscription.TargetEntity!.Node.AddPersonal(subscription);
        else
            _index.Add(subscription);
    }

    /// <summary>Removes ended subscriptions. Called once per tick; does nothing during a delivery.</summary>
    public void CleanSubscriptions()
    {
        if (_deliveries > 0)
            return;
        _index.Purge();
        foreach (var node in _nodesToPurge)
            node.PurgeSubscriptions();
        _nodesToPurge.Clear();
    }

    internal SubscriptionList SubscriptionsFor(in EventIndexKey key) => _index.SubscriptionsFor(key);

    internal void Deliver(Event raised, SubscriptionList? toTarget, SubscriptionList toType)
    {
        _deliveries++;
        try
        {
            toTarget?.Deliver(raised);
            toType.Deliver(raised);
        }
        finally
        {
            _deliveries--;
        }
    }

    internal void PurgeLater(Subscription subscription)
    {
        if (subscription.ListenerContext.Listener is { } listener)
            _nodesToPurge.Add(listener.Node);
        if (subscription.TargetEntity is { } target)
            _nodesToPurge.Add(target.Node);
        if (!subscription.IsPersonal)
            _index.PurgeLater(subscription);
    }

    /// <summary>Returns one word of the <see cref="RuleBits"/> of all rules that have subscribers in this match.</summary>
    internal ulong SubscribedRules(int word) => _subscribedRules.Word(word);

    /// <summary>Invalidates the caches if other matches or newly loaded assemblies have added rules.</summary>
    internal void NoticeRules()
    {
        var version = RuleRegistry.Version;
        if (version == _registryVersion)
            return;
        _registryVersion = version;
        ReachVersion++;
    }

    private void Follow(int ruleId)
    {
        NoticeRules();
        if ((_subscribedRules.Word(ruleId / 64) >> (ruleId % 64) & 1) != 0)
            return;
        _subscribedRules = _subscribedRules.With(ruleId);
        ReachVersion++;
    }
}
