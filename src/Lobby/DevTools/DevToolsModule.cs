/*
 * Adds the console's registry, filter, manager and APIs to the Autofac container as one shared
 * instance each, and the overlay drawers with their services as a new object per resolve.
 */
using Autofac;
using Game.Client.DevTools;

namespace Lobby.DevTools;

/// <summary>Registers the developer console.</summary>
public sealed class DevToolsModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<DebugToolsManager>().As<IDebugToolsManager>().As<IAppService>().SingleInstance();
        // Autofac hands the entries to the constructor parameter whose type is exactly the
        // declared type of DevToolCatalogue.Entries.
        builder.RegisterType<DevToolsRegistry>().As<IDevToolsRegistry>().WithParameter(TypedParameter.From(DevToolCatalogue.Entries)).SingleInstance();
        builder.RegisterType<DevToolsCommandsFilter>().As<IDevToolsCommandsFilter>().SingleInstance();
        builder.RegisterType<DebugApiTool>().As<IDebugApiTool>().SingleInstance();
        builder.RegisterType<DevModeToolApi>().As<IDevModeToolApi>().SingleInstance();
        // The container does not dispose externally owned objects, so whoever resolves one has to.
        builder.RegisterType<DebugToolServices>().ExternallyOwned();
        builder.RegisterType<PVPDebugToolDrawer>().ExternallyOwned();
        builder.RegisterType<MetaDebugToolDrawer>().ExternallyOwned();
    }
}
