/*
 * Registers the connection, server calls, pinging and account handling as single instances, so the
 * whole client shares one session. The services marked as resettable are also added to Registry
 * once created, and can then be reset without being replaced.
 */
using Autofac;
using Client.Server;

namespace Client.App.Composition;

/// <summary>Registers the connection to the server, authentication and the player's accounts.</summary>
public sealed class ServerModule : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // Registered without an interface, so classes have to ask for ConnectionAdapter itself.
        builder.RegisterType<ConnectionAdapter>().SingleInstance();
        builder.RegisterType<GameStateMachine>().As<IGameStateMachine>().SingleInstance();
        builder.RegisterType<ServerDiscoveryEndpoint>().As<IServerDiscoveryEndpoint>().SingleInstance();
        builder.RegisterType<ServerDiscoveryService>().As<IServerDiscoveryService>().SingleInstance().AsResettable();
        builder.RegisterType<AsyncOperationBlocker>().As<IAsyncOperationBlocker>().SingleInstance().AsResettable();
        // At shutdown AppController closes the screens and then waits on this instance for the
        // replies, so it has to be the one that the screens send through.
        builder.RegisterType<GameServerApi>().As<IGameServerApi>().SingleInstance().AsResettable();
        builder.RegisterType<GlobalMessagesListener>().As<IGlobalMessagesListener>().SingleInstance();
        // AppController disposes this when the window is minimized and may initialize it again
        // when it is restored. The same instance comes back, so Dispose must leave it ready for
        // another Initialize.
        builder.RegisterType<PingHandler>().As<IPingHandler>().SingleInstance().AsResettable();
        builder.RegisterType<GameServerState>().As<IGameServerState>().SingleInstance();
        builder.RegisterType<TimerManager>().As<ITimerManager>().SingleInstance().AsResettable();
        builder.RegisterType<AuthenticationProviderManager>().As<IAuthenticationProviderManager>().SingleInstance();
        builder.RegisterType<AuthenticationManager>().As<IAuthenticationManager>().SingleInstance();
        builder.RegisterType<UnknownPlatformProviderContext>().As<ISocialProviderContext>().SingleInstance();
        builder.RegisterType<SocialProviderManager>().As<ISocialProviderManager>().SingleInstance();
        builder.RegisterType<AccountLinkProvider>().As<IAccountLinkProvider>().SingleInstance();
        builder.RegisterType<UserAccountContext>().As<IUserAccountContext>().SingleInstance();
    }
}
