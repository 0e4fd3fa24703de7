namespace Game.Common.Entities;

// How a change of a property reaches the rules that read it, here and on the entities that hold this one.
public sealed partial class Node
{
    private static readonly ValueContainer[] None = [];

    private readonly PropertyJointInfo[] _slots;
    private List<ValueContainer>? _containers;
    private ValueContainer[]?[]? _reached;
    private int _reachVersion;
    private int _walk;
    private ulong _walkedFor;

    /// <summary>Whether the property can be set without a word to anyone.</summary>
    public bool IsQuiet(int slot) => _slots[slot].IsQuiet;

    /// <summary>Before an assignment: keeps the values of the rules that read the property.</summary>
    public void SaveRulesFor(int slot)
    {
        if (!IsValid || SourceChangedDisabled)
            return;
        foreach (var container in ReachedFrom(slot))
            container.BeforeChange();
    }

    /// <summary>After an assignment: follows the reference, replicates the change and tells the rules that changed.</summary>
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
                AttachSource(joint, newEntity.Node ?? throw new InvalidOperationException($"{joint} got an entity that is in no match."));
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

    /// <summary>The rules that a change of the content of this collection reaches.</summary>
    public ReadOnlySpan<ValueContainer> AllAffectedRules()
    {
        // Nearly always, since a collection is made for one property of its owner.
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

    /// <summary>Before a change of this collection's content.</summary>
    public void ComplexSave()
    {
        foreach (var container in AllAffectedRules())
            container.BeforeChange();
    }

    /// <summary>After a change of this collection's content.</summary>
    public void ComplexCheck()
    {
        foreach (var container in AllAffectedRules())
            container.AfterChange(Entity);
    }

    /// <summary>The rules that a change of the property, or a call of the signal in it, reaches.</summary>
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
        var found = Dispatcher.Found;
        found.Clear();
        for (var word = 0; word < RuleRegistry.Words; word++)
        {
            var rules = joint.RulesIn(word) & Dispatcher.FollowedRules(word);
            if (rules == 0)
                continue;
            _walk = ++Dispatcher.Walks;
            _walkedFor = rules;
            Climb(rules, word, found);
            Collect(rules, word, found);
        }
        return found.Count == 0 ? None : [.. found];
    }

    /// <summary>
    /// Goes from holder to holder, along joints that the rules read. For each rule the way ends at the first entity that has it.
    /// </summary>
    private void Climb(ulong rules, int word, List<ValueContainer> found)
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
            var rest = reaching & ~holder.Collect(reaching, word, found);
            if (rest != 0)
                holder.Climb(rest, word, found);
        }
    }

    private ulong Collect(ulong rules, int word, List<ValueContainer> found)
    {
        var own = rules & Metatype.RulesIn(word);
        for (var left = own; left != 0;)
            found.Add(ContainerOf(RuleBits.TakeFirst(ref left, word)));
        return own;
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
    /// Forgets which rules are reached from here and below, after a joint above has been filled or emptied: only what that joint
    /// is read by can have changed.
    /// </summary>
    private void ForgetReach(JointInfo above)
    {
        for (var word = 0; word < RuleRegistry.Words; word++)
        {
            var rules = above.RulesIn(word) & Dispatcher.FollowedRules(word);
            if (rules == 0)
                continue;
            Dispatcher.Walks++;
            ForgetReach(rules, word);
        }
    }

    private void ForgetReach(ulong rules, int word)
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
        foreach (var (joint, held) in Sources)
        {
            var reaching = rules & joint.RulesIn(word);
            if (reaching != 0)
                held.ForgetReach(reaching, word);
        }
    }
}
