namespace Game.Common.Entities;

/// <summary>
/// Delivers the local events of a match to their subscriptions, and keeps the numbered events that the other side has yet to
/// receive.
/// </summary>
public sealed class Dispatcher(Container container, LoopProvider loopProvider)
{
    /// <summary>How many frames an event stays available.</summary>
    public const int MAXFramesSaved = 20;

    private readonly EventIndexer _index = new();
    private readonly ReplicationBuffer _buffer = new(container.Pool);
    private readonly HashSet<Node> _nodesToPurge = [];
    private ulong[] _followedRules = [];
    private int _registryVersion;
    private int _deliveries;

    // Used for each step of every entity; one within another takes a new one.
    private LifetimeEvent? _lifetimeEvent;

    /// <summary>The number of the newest event that was ever buffered.</summary>
    public int LastEventNumber { get; set; }

    /// <summary>While set, nodes raise no events and replicate nothing.</summary>
    public bool SilentMode { get; set; }

    public int LastAvailableFrame => loopProvider.FrameNumber - MAXFramesSaved;

    /// <summary>The number of the newest buffered event, -1 when there is none.</summary>
    public int LastEventIdx => _buffer.LastEventIdx;

    /// <summary>Grows whenever the rules that a change reaches may be others than before, in the whole match.</summary>
    internal int ReachVersion { get; private set; }

    /// <summary>Numbers the walks through the graph of nodes.</summary>
    internal int Walks { get; set; }

    /// <summary>What a walk up has found so far.</summary>
    internal List<ValueContainer> Found { get; } = [];

    public void NetDispatch(NetEvent netEvent)
    {
        netEvent.Number = ++LastEventNumber;
        if (netEvent.Frame < 0)
            netEvent.Frame = loopProvider.FrameNumber;
        _buffer.Add(netEvent);
    }

    /// <summary>
    /// The events above a number, oldest first. Read them before the match goes on: they are used again later, and the list by the next
    /// call.
    /// </summary>
    public List<NetEvent> GetEventsSince(int lastReadEvent) => _buffer.Since(lastReadEvent);

    public void ClearOldEvents() => _buffer.DropBefore(LastAvailableFrame);

    public void ClearAllEvents() => _buffer.Clear();

    /// <summary>Delivers an event: first to those who target its rule's entity, then to those who watch the type.</summary>
    public void Dispatch(Event raised)
    {
        var ruleEvent = raised as RuleEvent;
        var container = ruleEvent?.RuleNode.FindContainer(ruleEvent.RuleName);
        Deliver(
            raised,
            raised is ValueChangedEvent ? container?.PersonalToValue : container?.PersonalToEvents,
            _index.SubscriptionsFor(new EventIndexKey(raised.GetType(), raised.ForType, ruleEvent?.RuleName)));
    }

    /// <summary>Tells of a step in an entity's life.</summary>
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

    /// <summary>Ends all that a listener has subscribed to.</summary>
    public void RemoveListener(IListener listener) => listener.Node.EndListening();

    /// <summary>Ends all subscriptions that name the entity as their target.</summary>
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

    /// <summary>Drops ended subscriptions; once per tick, outside any delivery.</summary>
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

    /// <summary>The rules that anyone in this match has subscribed to.</summary>
    internal ulong FollowedRules(int word) => _followedRules.Word(word);

    /// <summary>Notices rules that other matches or newly loaded assemblies have brought.</summary>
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
        if ((_followedRules.Word(ruleId / 64) >> (ruleId % 64) & 1) != 0)
            return;
        _followedRules = _followedRules.With(ruleId);
        ReachVersion++;
    }
}
