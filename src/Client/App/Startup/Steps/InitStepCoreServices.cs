/*
 * Initializes four basic services in a fixed order and finishes without waiting for anything. The
 * event bus comes first, so it is ready before the other services and before later steps publish
 * events.
 */
using Client.Platform;
using Client.Server;
using Screens.Events;

namespace Client.App;

/// <summary>The first step: initializes the services that all others rely on.</summary>
[InitStepOrder(0)]
public sealed class InitStepCoreServices(
    IGameEventBus eventBus,
    IDevicePermissionsManager permissions,
    INativeButtonsHandler nativeButtons,
    IServerDiscoveryService serverDiscovery) : InitStepBase
{
    protected override void OnStart()
    {
        eventBus.Initialize();
        permissions.Initialize();
        nativeButtons.Initialize();
        serverDiscovery.Initialize();
        Done();
    }
}
