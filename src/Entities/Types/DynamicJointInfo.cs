/*
 * Treats one item of a collection like a property. The entity passed to the accessors must be the
 * collection itself, because both cast it.
 */
using Game.Common.Entities.Collections;

namespace Game.Common.Entities;

/// <summary>The joint of an item in a replicated collection. The rules that read the collection also read its items.</summary>
public sealed class DynamicJointInfo(Node hostNode, int id, Type propertyType, Type declaringType) : JointInfo(id)
{
    private readonly Type _declaringType = declaringType;

    public override Type PropertyType { get; } = propertyType;

    public override string Name => $"Dyn_{Id}";

    /// <summary>
    /// Combines the rule bits of the joints that the host node's holders are stored as, afresh in
    /// each call. Without holders the result is 0.
    /// </summary>
    internal override ulong RulesIn(int word)
    {
        ulong rules = 0;
        foreach (var holder in hostNode.AffectedCompounds)
            rules |= holder.StoredAsJoint.RulesIn(word);
        return rules;
    }

    public override object? GetValue(IEntity entity) => ((PrimitiveCollection)entity).GetByJoint(this);

    public override void SetValue(IEntity entity, object? value) => ((PrimitiveCollection)entity).SetByJoint(this, value);

    /// <summary>
    /// The host node isn't compared, so joints of different collections can be equal. GetHashCode
    /// must use only values compared here.
    /// </summary>
    public override bool Equals(JointInfo? other) =>
        ReferenceEquals(this, other)
        || (other is DynamicJointInfo joint && Id == joint.Id && PropertyType == joint.PropertyType && _declaringType == joint._declaringType);

    public override int GetHashCode() => _declaringType.GetHashCode() ^ (Id + PropertyType.GetHashCode());
}
