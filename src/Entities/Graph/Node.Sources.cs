namespace Game.Common.Entities;

// The graph of references: who holds whom in which joint, and who owns whom.
public sealed partial class Node
{
    // Most nodes have one of each, and a match has a thousand nodes.
    private readonly List<SourceInfo> _sources = new(1);
    private readonly List<AffectedCompoundInfo> _compounds = new(1);
    private readonly List<Node> _destroyListeners = [];

    /// <summary>The entities that this one holds.</summary>
    public IReadOnlyList<SourceInfo> Sources => _sources;

    /// <summary>The places where others hold this entity.</summary>
    public IReadOnlyList<AffectedCompoundInfo> AffectedCompounds => _compounds;

    /// <summary>Nodes told when this one leaves; the link is kept on both sides.</summary>
    public IReadOnlyList<Node> DestroyListeners => _destroyListeners;

    public List<SubEntityInfo> SubEntities { get; } = [];

    public Node? Owner { get; set; }

    /// <summary>Whether the entity owns what it contains.</summary>
    public bool IsOwning { get; set; }

    /// <summary>The id last given to an item of this collection.</summary>
    public int DynamicJointUk { get; set; } = -1;

    public void AttachSource(JointInfo joint, Node held)
    {
        var compound = new AffectedCompoundInfo(joint, this);
        if (!_sources.Contains(new SourceInfo(joint, held)))
        {
            held._compounds.Add(compound);
            _sources.Add(new SourceInfo(joint, held));
        }
        held.ForgetReach(joint);

        if (joint is PropertyJointInfo property)
        {
            if (property.ContainsOwner)
                SetOwnership(held, false);
            // A collection made for the property knows its owner already, and that it owns its content.
            if (property.OwnsContent && held.Owner != this)
                held.SetOwnership(this, false);
        }
        held.OppositeOf(Entity)?.SetValue(held.Entity, Entity);
    }

    public void DetachSource(JointInfo joint, Node held)
    {
        // While the link still stands: the items of a collection are read by the rules that read the collection.
        held.ForgetReach(joint);
        held._compounds.Remove(new AffectedCompoundInfo(joint, this));
        for (var i = _sources.Count - 1; i >= 0; i--)
        {
            if (_sources[i].InProperty == joint)
                _sources.RemoveAt(i);
        }

        if (joint is not PropertyJointInfo property)
            return;
        if (property.ContainsOwner)
            Owner = null;
        if (property.IsOneToOne)
            held.OppositeOf(Entity)?.SetValue(held.Entity, null);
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
        Link(_destroyListeners, node);
        Link(node._destroyListeners, this);

        static void Link(List<Node> listeners, Node node)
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

    /// <summary>A slot for a new item of this collection.</summary>
    public DynamicJointInfo CreateDynamicJoint(Type itemType) => CreateDynamicJoint(itemType, --DynamicJointUk);

    /// <summary>A slot whose id comes from the other side.</summary>
    public DynamicJointInfo CreateDynamicJoint(Type itemType, int id) => new(this, id, itemType, Entity.GetType());

    /// <summary>Releases everything when the entity is destroyed.</summary>
    internal void Cleare()
    {
        var subEntities = Container.Pool.GetList(SubEntities);
        foreach (var subEntity in subEntities)
            Container.Destroy(subEntity.Node.Entity);
        Container.Pool.Return(subEntities);
        ReleaseHolders();
        var sources = Container.Pool.GetList(_sources);
        foreach (var source in sources)
        {
            var (joint, held) = source;
            if (held.Owner == this)
                Container.Destroy(held.Entity);
            if (_sources.Contains(source))
                DetachSource(joint, held);
        }
        Container.Pool.Return(sources);
        // What the callbacks on the way have put back.
        foreach (var source in _sources)
            source.Node._compounds.RemoveAll(compound => compound.Node == this);
        _compounds.Clear();
        _sources.Clear();
        _destroyListeners.Clear();
        NetPlayer.Entities.Remove(Id);
    }

    /// <summary>Lets the holders go when the entity is parked; it keeps what it holds.</summary>
    internal void ClearAffectedOnly()
    {
        ReleaseHolders();
        _compounds.Clear();
        NetPlayer.Entities.Remove(Id);
    }

    private void ReleaseHolders()
    {
        var compounds = Container.Pool.GetList(_compounds);
        foreach (var compound in compounds)
        {
            var (joint, holder) = compound;
            // Rules that heard of an earlier holder may have given this one another entity.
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

    // The property that closes a one-to-one pair with the given entity.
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
