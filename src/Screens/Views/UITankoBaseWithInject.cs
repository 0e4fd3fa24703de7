/*
 * Queues a component for injection by adding it to the registry in Awake, unless IsInjected is
 * already set, and removes it in OnDestroy. Both are sealed, so subclasses put their own code into
 * VellumAwake and VellumDestroy.
 */
using Core.Client.Utilities;
using Engine;

namespace Core.Client.Vellum;

/// <inheritdoc cref="TankoBaseWithInject"/>
public abstract class UITankoBaseWithInject : UITankoBase, ITankoQueueForInject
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
