using Core.Client.Utilities;
using Engine;

namespace Core.Client.Vellum;

/// <summary>A component that asks for its dependencies when it wakes: its methods with <see cref="TankoInjectAttribute"/> are called.</summary>
public interface ITankoQueueForInject
{
    /// <summary>Set by whoever injects it. One that got everything together with its view doesn't ask again.</summary>
    bool IsInjected { get; set; }
}

/// <summary>Marks the method of a component that takes its dependencies.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property)]
public sealed class TankoInjectAttribute : Attribute;

/// <summary>The base of scene components with dependencies, which they have by the time of <see cref="VellumAwake"/>.</summary>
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
