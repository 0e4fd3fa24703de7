namespace Game.Common.Fight.PhysicSystem;

/// <summary>Steps the physics world of its match.</summary>
public sealed class PhysicWorldStepProviderEntity : Entity, ISingleton, ISharedPhysicSteppable
{
    public IPhysicWorldAdapter WorldAdapter { get; set; } = null!;

    public void SharedPhysicStep() => WorldAdapter.RecalculatePhysicWorldState();
}
