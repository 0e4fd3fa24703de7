/*
 * Shows the privacy policy and the server selector without a game server. Each scene registers
 * substitutes for services in Register and shows its view in Open. The scene objects implement an
 * interface themselves, while the API and the error handler of the first scene are proxies that do
 * nothing.
 */
using System.Reflection;
using Autofac;
using Client.App;
using Client.Platform;
using Client.Server;
using Core.Rx;

namespace Visual.App;

public sealed class PrivacyPolicyScene : VisualScene, IShareFeedbackManager
{
    public override void Register(ContainerBuilder builder)
    {
        // ExternallyOwned tells Autofac not to dispose the scene together with the container.
        builder.RegisterInstance<IShareFeedbackManager>(this).ExternallyOwned();
        builder.RegisterInstance(DispatchProxy.Create<IGameServerApi, Nobody>()).ExternallyOwned();
        builder.RegisterInstance(DispatchProxy.Create<IErrorHandler, Nobody>());
        builder.RegisterInstance<IGameServerState>(new GameServerState());
    }

    public override void Open(VisualStage stage) => stage.Manager.ShowView<PrivacyPolicyViewModel, PrivacyPolicyModel>();

    bool IShareFeedbackManager.HasLink(FeedbackLincCode code) => true;

    void IShareFeedbackManager.ShareFeedback(FeedbackLincCode code)
    {
    }
}

public sealed class ServerSelectorScene : VisualScene, IServerDiscoveryEndpoint
{
    public string AutoConnectServer => "";

    public override void Register(ContainerBuilder builder) =>
        builder.RegisterInstance<IServerDiscoveryService>(new ServerDiscoveryService(this)).ExternallyOwned();

    public override void Open(VisualStage stage) => stage.Manager.ShowView<ServerSelectorViewModel, ServerSelectorModel>()?.RefreshHost();

    /// <summary>
    /// StartWith gives each subscriber this response at once. Nothing keeps a reference to the
    /// subject, so no further response or completion follows. The hosts differ in what they leave
    /// unset: "Playground" has no ContentDir and "Bare" has no Content at all.
    /// </summary>
    public IObservable<DiscoveryServerResponse> ServerRequest() => RxExtensions.CreateSubject<DiscoveryServerResponse>().StartWith(new DiscoveryServerResponse
    {
        Hosts =
        [
            new() { Name = "Playground", Content = new() { ResourcesVersion = 5, DefinitionsVersion = 7 } },
            new() { Name = "Dev", Content = new() { ContentDir = "kite", ResourcesVersion = 6, LocaleVersion = 2 } },
            new() { Name = "Bare" },
        ],
    });

    public IObservable<DiscoveryRegionResponse> RegionRequest() => throw new NotSupportedException();

    public void Dispose()
    {
    }
}

/// <summary>A proxy whose methods do nothing and return null.</summary>
public class Nobody : DispatchProxy
{
    /// <summary>
    /// DispatchProxy.Create derives a class from Nobody at run time and sends the interface calls
    /// here, so Nobody must stay unsealed and keep its parameterless constructor.
    /// </summary>
    protected override object? Invoke(MethodInfo? targetMethod, object?[]? args) => null;
}
