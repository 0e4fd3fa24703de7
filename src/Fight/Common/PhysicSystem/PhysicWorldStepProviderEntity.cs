namespace Game.Common.Fight.PhysicSystem;

/// <summary>Runs the physics step of its match in each tick.</summary>
public sealed class PhysicWorldStepProviderEntity : Entity, ISingleton, ISharedPhysicSteppable
{
    public IPhysicWorldAdapter WorldAdapter { get; set; } = null!;

    public void SharedPhysicStep() => WorldAdapter.RecalculatePhysicWorldState();
}
