namespace Game.Common.Entities;

/// <summary>In the holder's list: it holds the entity of <see cref="Node"/> in the joint.</summary>
public readonly record struct SourceInfo(JointInfo InProperty, Node Node)
{
    public override string ToString() => $"{Node} ({InProperty.Name})";
}

/// <summary>In the held node's list: <see cref="Node"/> holds its entity in the joint.</summary>
public readonly record struct AffectedCompoundInfo(JointInfo StoredAsJoint, Node Node)
{
    public override string ToString() => $"{Node} (has prop: {StoredAsJoint.Name})";
}

/// <summary>An entity that the container made for a property of its owner.</summary>
public readonly record struct SubEntityInfo(PropertyJointInfo InProperty, Node Node);
