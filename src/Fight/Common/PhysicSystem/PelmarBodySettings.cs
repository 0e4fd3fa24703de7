namespace Game.Common.Fight.PhysicSystem;

/// <summary>How bodies of one kind move and what they may touch. Two bodies touch when each accepts the other's kind.</summary>
/// <param name="UseContinuousCollisions">The body is swept along its way, so that no speed carries it through another.</param>
/// <param name="IsStatic">The body never moves by itself and can stop others.</param>
/// <param name="CollisionMask">What stops the body.</param>
/// <param name="Touches">The kinds that the body accepts, as bits.</param>
/// <param name="SeparateUpdateOnly">The world's step leaves the body alone.</param>
/// <param name="IsAllowMultiCollisions">The body flies on after a touch and touches each other body once.</param>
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
