namespace Game.Common.Entities;

/// <summary>A reference, stored by its holder: <see cref="InProperty"/> of the holder contains the entity of <see cref="Node"/>.</summary>
public readonly record struct SourceInfo(JointInfo InProperty, Node Node)
{
    public override string ToString() => $"{Node} ({InProperty.Name})";
}

/// <summary>A reference, stored by the referenced node: <see cref="Node"/> is the holder, which references it in the joint.</summary>
public readonly record struct AffectedCompoundInfo(JointInfo StoredAsJoint, Node Node)
{
    public override string ToString() => $"{Node} (has prop: {StoredAsJoint.Name})";
}

/// <summary>An entity that the container created for a property of its owner.</summary>
public readonly record struct SubEntityInfo(PropertyJointInfo InProperty, Node Node);
