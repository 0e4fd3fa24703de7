namespace Game.Common.Entities;

// The reference graph: which entities reference each other in which joints, and which one owns which.
public sealed partial class Node
{
    private SmallList<SourceInfo> _sources;
    private SmallList<AffectedCompoundInfo> _compounds;
    private SmallList<Node> _destroyListeners;
    private SmallList<SubEntityInfo> _subEntities;

    /// <summary>The entities that this one references.</summary>
    public ReadOnlySpan<SourceInfo> Sources => _sources.Items;

    /// <summary>The joints in which other entities reference this one.</summary>
    public ReadOnlySpan<AffectedCompoundInfo> AffectedCompounds => _compounds.Items;

    /// <summary>The nodes to notify when this one leaves the match. Both nodes store the link.</summary>
    public ReadOnlySpan<Node> DestroyListeners => _destroyListeners.Items;

    public ReadOnlySpan<SubEntityInfo> SubEntities => _subEntities.Items;

    public Node? Owner { get; set; }

    /// <summary>Whether the entity owns what it contains.</summary>
    public bool IsOwning { get; set; }

    /// <summary>The last joint id that this side has assigned to an item of this collection. They count down.</summary>
    public int DynamicJointUk { get; set; } = -1;

    public void AttachSource(JointInfo joint, Node sourceNode)
    {
        var compound = new AffectedCompoundInfo(joint, this);
        if (!_sources.Contains(new SourceInfo(joint, sourceNode)))
        {
            sourceNode._compounds.Add(compound);
            _sources.Add(new SourceInfo(joint, sourceNode));
        }
        sourceNode.ForgetReachedRules(joint);

        if (joint is PropertyJointInfo property)
        {
            if (property.ContainsOwner)
                SetOwnership(sourceNode, false);
            // A collection that was created for the property already has its owner, and setting it again would reset IsOwning.
            if (property.OwnsContent && sourceNode.Owner != this)
                sourceNode.SetOwnership(this, false);
        }
        sourceNode.OppositeOf(Entity)?.SetValue(sourceNode.Entity, Entity);
    }

    public void DetachSource(JointInfo joint, Node sourceNode)
    {
        // Must happen before the link is removed, since the rules that read a collection's items are found through it.
        sourceNode.ForgetReachedRules(joint);
        sourceNode._compounds.Remove(new AffectedCompoundInfo(joint, this));
        for (var i = _sources.Count - 1; i >= 0; i--)
        {
            if (_sources.Items[i].InProperty == joint)
                _sources.RemoveAt(i);
        }

        if (joint is not PropertyJointInfo property)
            return;
        if (property.ContainsOwner)
            Owner = null;
        if (property.IsOneToOne)
            sourceNode.OppositeOf(Entity)?.SetValue(sourceNode.Entity, null);
    }

    public void SetOwnership(Node owner, bool isOwning)
    {
        IsOwning = isOwning;
        Owner = owner;
        (Entity as IPossibleOwner)?.SetOwnership(isOwning);
        Metatype.OwnerJoint?.SetValue(Entity, owner.Entity);
    }

    public void AddDestroyListener(Node node)
    {
        Link(ref _destroyListeners, node);
        Link(ref node._destroyListeners, this);

        static void Link(ref SmallList<Node> listeners, Node node)
        {
            if (!listeners.Contains(node))
                listeners.Add(node);
        }
    }

    public void RemoveDestroyListener(Node node)
    {
        _destroyListeners.Remove(node);
        node._destroyListeners.Remove(this);
    }

    /// <summary>Creates a joint for a new item of this collection.</summary>
    public DynamicJointInfo CreateDynamicJoint(Type itemType) => CreateDynamicJoint(itemType, --DynamicJointUk);

    /// <summary>Creates a joint with an id that the other side has sent.</summary>
    public DynamicJointInfo CreateDynamicJoint(Type itemType, int id) => new(this, id, itemType, Entity.GetType());

    internal void AddSubEntity(PropertyJointInfo joint, Node node)
    {
        _subEntities.Add(new SubEntityInfo(joint, node));
        node.Name = joint.Name;
    }

    /// <summary>Removes all references from and to a destroyed entity, and destroys what it owns.</summary>
    internal void Cleare()
    {
        var subEntities = Container.Pool.GetList(SubEntities);
        foreach (var subEntity in subEntities)
            Container.Destroy(subEntity.Node.Entity);
        Container.Pool.Return(subEntities);
        ReleaseHolders();
        var sources = Container.Pool.GetList(Sources);
        foreach (var source in sources)
        {
            var (joint, sourceNode) = source;
            if (sourceNode.Owner == this)
                Container.Destroy(sourceNode.Entity);
            if (_sources.Contains(source))
                DetachSource(joint, sourceNode);
        }
        Container.Pool.Return(sources);
        // Callbacks may have added references again.
        foreach (var source in Sources)
            source.Node.ForgetHolder(this);
        _compounds.Clear();
        _sources.Clear();
        _destroyListeners.Clear();
        NetPlayer.Entities.Remove(Id);
    }

    /// <summary>Removes the references to an entity that returns to its pool. It keeps its own references.</summary>
    internal void ClearAffectedOnly()
    {
        ReleaseHolders();
        _compounds.Clear();
        NetPlayer.Entities.Remove(Id);
    }

    private void ForgetHolder(Node holder)
    {
        for (var i = _compounds.Count - 1; i >= 0; i--)
        {
            if (_compounds.Items[i].Node == holder)
                _compounds.RemoveAt(i);
        }
    }

    private void ReleaseHolders()
    {
        var compounds = Container.Pool.GetList(AffectedCompounds);
        foreach (var compound in compounds)
        {
            var (joint, holder) = compound;
            // Subscribers that were notified about an earlier holder may have assigned another entity to this holder.
            if (!_compounds.Contains(compound))
                continue;
            if (holder.Owner == this)
                Container.Destroy(holder.Entity);
            else
                holder.DetachSource(joint, this);
            if (joint is PropertyJointInfo)
                joint.SetValue(holder.Entity, null);
            if (_destroyListeners.Contains(holder))
                RemoveDestroyListener(holder);
        }
        Container.Pool.Return(compounds);
    }

    // The one-to-one property that can point back to the given entity.
    private PropertyJointInfo? OppositeOf(IEntity entity)
    {
        foreach (var joint in Metatype.OneToOneJoints)
        {
            if (joint.PropertyType.IsInstanceOfType(entity))
                return joint;
        }
        return null;
    }
}
