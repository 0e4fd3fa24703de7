using Core.Client.Utilities;
using Engine;

namespace Core.Client.Vellum;

/// <summary>A component with dependencies, which are injected by calling its methods with <see cref="TankoInjectAttribute"/>.</summary>
public interface ITankoQueueForInject
{
    /// <summary>Set by the injector. Components that were injected together with their view aren't injected again when they awake.</summary>
    bool IsInjected { get; set; }
}

/// <summary>Marks a method of a component that receives its dependencies as arguments.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property)]
public sealed class TankoInjectAttribute : Attribute;

/// <summary>The base of scene components with dependencies, which are injected before <see cref="VellumAwake"/> is called.</summary>
public abstract class TankoBaseWithInject : TankoBase, ITankoQueueForInject
{
    [Authored(false)]
    public bool IsInjected { get; set; }

    protected virtual void VellumAwake()
    {
    }

    protected virtual void VellumDestroy()
    {
    }

    protected sealed override void Awake()
    {
        if (!IsInjected)
            Registry.RegistryAdd<ITankoQueueForInject>(this);
        VellumAwake();
    }

    protected sealed override void OnDestroy()
    {
        Registry.RegistryRemove<ITankoQueueForInject>(this);
        VellumDestroy();
    }
}
