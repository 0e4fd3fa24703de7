namespace Game.Common.Fight.PhysicSystem;

/// <summary>What stops a moving body.</summary>
[Flags]
public enum CollisionMasks
{
    None = 0,
    WithStatic = 2,
    WithDynamic = 4,
    WithAll = WithStatic | WithDynamic,
}
