namespace Game.Common.Fight.PhysicSystem;

/// <summary>The bodies that can stop a moving one.</summary>
[Flags]
public enum CollisionMasks
{
    None = 0,
    WithStatic = 2,
    WithDynamic = 4,
    WithAll = WithStatic | WithDynamic,
}
