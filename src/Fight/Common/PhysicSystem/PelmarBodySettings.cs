namespace Game.Common.Fight.PhysicSystem;

/// <summary>How bodies of one type move and what they can touch. Two bodies touch only if each accepts the other's type.</summary>
/// <param name="UseContinuousCollisions">Whether the whole way of a step is checked, so that fast bodies can't pass through others.</param>
/// <param name="IsStatic">Whether the body never moves by itself and can stop others.</param>
/// <param name="CollisionMask">The bodies that can stop this one.</param>
/// <param name="Touches">The accepted body types, as bits.</param>
/// <param name="SeparateUpdateOnly">Whether the world's step doesn't move the body.</param>
/// <param name="IsAllowMultiCollisions">Whether the body touches each other body only once, as bullets do that fly through their targets.</param>
public sealed record PelmarBodySettings(
    bool UseContinuousCollisions,
    bool IsStatic,
    CollisionMasks CollisionMask,
    int Touches,
    bool SeparateUpdateOnly,
    bool IsAllowMultiCollisions)
{
    public bool Accepts(LogicalBodyTypes kind) => (Touches & (1 << (int)kind)) != 0;
}
