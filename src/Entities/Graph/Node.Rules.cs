namespace Game.Common.Entities;

// Finds the rules that a change of a property affects, on this entity and on those that reference it.
public sealed partial class Node
{
    private static readonly ValueContainer[] None = [];

    private readonly PropertyJointInfo[] _slots;
    private List<ValueContainer>? _containers;
    private ValueContainer[]?[]? _reached;
    private int _reachVersion;
    private int _walk;
    private ulong _walkedFor;

    /// <summary>Whether nobody needs to be notified of changes of the property.</summary>
    public bool IsQuiet(int slot) => _slots[slot].IsQuiet;

    /// <summary>Called before an assignment. Saves the values of the rules that read the property, to compare them afterwards.</summary>
    public void SaveRulesFor(int slot)
    {
        if (!IsValid || SourceChangedDisabled)
            return;
        foreach (var container in ReachedFrom(slot))
            container.BeforeChange();
    }

    /// <summary>Called after an assignment. Updates the reference graph, replicates the change and reports rules whose value has changed.</summary>
    public void SourceChanged<TValue>(int slot, TValue oldValue, TValue newValue)
    {
        if (!IsValid || SourceChangedDisabled)
        {
            foreach (var container in ReachedFrom(slot))
                container.Discard();
            return;
        }
        var joint = _slots[slot];
        if (!typeof(TValue).IsValueType && joint.IsEntity)
        {
            if (oldValue is IEntity { Node: { } oldNode })
                DetachSource(joint, oldNode);
            if (newValue is IEntity newEntity)
                AttachSource(joint, newEntity.Node ?? throw new InvalidOperationException($"{joint} was set to an entity that isn't part of a match."));
        }
        if (joint.HasSyncAttr && CanSendNetEvents && !IsSyncDisabledForProperty(joint))
            Dispatcher.NetDispatch(FieldChangedNetEvent<TValue>.Take(Container.Pool, Id, joint, newValue));
        foreach (var container in ReachedFrom(slot))
            container.AfterChange(Entity);
    }

    /// <summary>For setters written by hand.</summary>
    public void SaveRulesFor(string propertyName) => SaveRulesFor(SlotOf(propertyName));

    /// <summary>For setters written by hand.</summary>
    public void SourceChanged<TValue>(string propertyName, TValue oldValue, TValue newValue) =>
        SourceChanged(SlotOf(propertyName), oldValue, newValue);

    public PropertyJointInfo GetJoint(string propertyName) => Metatype.PropertyJointsByNames[propertyName];

    /// <summary>Returns the rules that are affected by a change of this collection's content.</summary>
    public ReadOnlySpan<ValueContainer> AllAffectedRules()
    {
        // The usual case, since a collection is created for one property of its owner.
        if (_compounds.Count == 1)
            return ReachedThrough(AffectedCompounds[0]);
        var all = new OrderedDictionary<ValueContainer, bool>();
        foreach (var compound in AffectedCompounds)
        {
            foreach (var container in ReachedThrough(compound))
                all.TryAdd(container, true);
        }
        return all.Keys.ToArray();
    }

    /// <summary>Called before a change of this collection's content.</summary>
    public void ComplexSave()
    {
        foreach (var container in AllAffectedRules())
            container.BeforeChange();
    }

    /// <summary>Called after a change of this collection's content.</summary>
    public void ComplexCheck()
    {
        foreach (var container in AllAffectedRules())
            container.AfterChange(Entity);
    }

    /// <summary>Returns the rules that are affected by a change of the property, or by a call of the signal in it.</summary>
    internal ValueContainer[] ReachedFrom(int slot)
    {
        var joint = _slots[slot];
        if (!joint.IsRead)
            return None;
        if (_reached is null || _reachVersion != Dispatcher.ReachVersion)
        {
            _reached = new ValueContainer[_slots.Length][];
            _reachVersion = Dispatcher.ReachVersion;
        }
        return _reached[slot] ??= FindReached(joint);
    }

    internal ValueContainer? FindContainer(string ruleName)
    {
        foreach (var container in _containers ?? [])
        {
            if (container.Rule.Name == ruleName)
                return container;
        }
        return null;
    }

    private static ValueContainer[] ReachedThrough(AffectedCompoundInfo compound) =>
        compound.StoredAsJoint is PropertyJointInfo { Slot: >= 0 and var slot }
            ? compound.Node.ReachedFrom(slot)
            : compound.Node.FindReached(compound.StoredAsJoint);

    private int SlotOf(string propertyName) =>
        GetJoint(propertyName) is { Slot: >= 0 and var slot }
            ? slot
            : throw new KeyNotFoundException($"{propertyName} of {Metatype.ReadableName} reports no changes.");

    private ValueContainer[] FindReached(JointInfo joint)
    {
        var affectedRules = Dispatcher.Found;
        affectedRules.Clear();
        for (var word = 0; word < RuleRegistry.Words; word++)
        {
            var rules = joint.RulesIn(word) & Dispatcher.SubscribedRules(word);
            if (rules == 0)
                continue;
            _walk = ++Dispatcher.Walks;
            _walkedFor = rules;
            CollectFromHolders(rules, word, affectedRules);
            Collect(rules, word, affectedRules);
        }
        return affectedRules.Count == 0 ? None : [.. affectedRules];
    }

    /// <summary>
    /// Searches the holders upwards, along joints that the rules read. On each path, the search for a rule ends at the first entity that has it.
    /// </summary>
    private void CollectFromHolders(ulong rules, int word, List<ValueContainer> affectedRules)
    {
        var walk = Dispatcher.Walks;
        foreach (var (joint, holder) in AffectedCompounds)
        {
            if (holder._walk != walk)
            {
                holder._walk = walk;
                holder._walkedFor = 0;
            }
            var reaching = rules & joint.RulesIn(word) & ~holder._walkedFor;
            if (reaching == 0)
                continue;
            holder._walkedFor |= reaching;
            var unresolved = reaching & ~holder.Collect(reaching, word, affectedRules);
            if (unresolved != 0)
                holder.CollectFromHolders(unresolved, word, affectedRules);
        }
    }

    private ulong Collect(ulong rules, int word, List<ValueContainer> affectedRules)
    {
        var ownRules = rules & Metatype.RulesIn(word);
        for (var remaining = ownRules; remaining != 0;)
            affectedRules.Add(ContainerOf(RuleBits.TakeFirst(ref remaining, word)));
        return ownRules;
    }

    private ValueContainer ContainerOf(int ruleId)
    {
        _containers ??= [];
        foreach (var container in _containers)
        {
            if (container.Rule.Id == ruleId)
                return container;
        }
        var created = Metatype.RuleOf(ruleId).CreateContainer(Entity);
        _containers.Add(created);
        return created;
    }

    /// <summary>
    /// Clears the cached rules of this node and of those below it, after a joint above has changed. Only rules that read this joint can be
    /// affected.
    /// </summary>
    private void ForgetReachedRules(JointInfo above)
    {
        for (var word = 0; word < RuleRegistry.Words; word++)
        {
            var rules = above.RulesIn(word) & Dispatcher.SubscribedRules(word);
            if (rules == 0)
                continue;
            Dispatcher.Walks++;
            ForgetReachedRules(rules, word);
        }
    }

    private void ForgetReachedRules(ulong rules, int word)
    {
        if (_walk != Dispatcher.Walks)
        {
            _walk = Dispatcher.Walks;
            _walkedFor = 0;
        }
        rules &= ~_walkedFor;
        if (rules == 0)
            return;
        _walkedFor |= rules;
        if (_reached is not null)
        {
            for (var slot = 0; slot < _reached.Length; slot++)
            {
                if (_reached[slot] is not null && (_slots[slot].RulesIn(word) & rules) != 0)
                    _reached[slot] = null;
            }
        }
        foreach (var (joint, source) in Sources)
        {
            var reaching = rules & joint.RulesIn(word);
            if (reaching != 0)
                source.ForgetReachedRules(reaching, word);
        }
    }
}
