using Client.Server;
using Core.Logging;
using Game.Client.Vellum.GameViewEvents.System;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.App;

/// <summary>Lets the player choose a server, where there is a choice.</summary>
public interface IServerSelector
{
    void Select(IReadOnlyList<ConfigHost> hosts, Action<int> onSelect);
}

/// <summary>Takes the first one, until there is a screen to choose on.</summary>
public sealed class FirstServer : IServerSelector
{
    public void Select(IReadOnlyList<ConfigHost> hosts, Action<int> onSelect) => onSelect(0);
}

[InitStepOrder(1, typeof(InitStepGetServers))]
public sealed class InitStepSelectServer(
    IGameServerApi gameServerApi, IServerDiscoveryService serverDiscovery, ConnectionAdapter connectionAdapter, IServerSelector selector, ILogger log)
    : InitStepBase
{
    protected override bool Prerequisites() => ProvideStepResult<InitStepGetServers, bool>(out _);

    protected override void OnStart()
    {
        var index = -1;
        if (serverDiscovery.AutoConnectServer is { Length: > 0 } filter)
        {
            index = serverDiscovery.Hosts.ToList().FindIndex(host => host.Name.Contains(filter, StringComparison.Ordinal));
            log.Warn($"Auto Connect By Server Filter: {filter} => {index}");
        }
        if (serverDiscovery.IsAutoConnect)
            Select(0);
        else if (index >= 0)
            Select(index);
        else
            selector.Select(serverDiscovery.Hosts, Select);
    }

    private void Select(int index)
    {
        new GameViewEventFirstConnectionToServer().Publish();
        try
        {
            gameServerApi.Init();
            serverDiscovery.SelectServer(index);
            connectionAdapter.SetServerHost(serverDiscovery.CurrentHost!);
        }
        catch (Exception exception)
        {
            Fail(AppExceptionCode.Discovery_SelectServer, exception);
            return;
        }
        Done(true);
    }
}
