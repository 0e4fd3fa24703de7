/*
 * Chooses the server to connect to and prepares the connection to it. OnStart decides between
 * automatic connection, a name filter and a selection view, all of which lead to Select. Its
 * result true lets the steps that need a current host begin.
 */
using Client.Server;
using Core.Client.UI;
using Core.Logging;
using Game.Client.Vellum.GameViewEvents.System;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.App;

[InitStepOrder(1, typeof(InitStepGetServers))]
public sealed class InitStepSelectServer(
    IGameServerApi gameServerApi, IServerDiscoveryService serverDiscovery, ConnectionAdapter connectionAdapter, IUIManager uiManager, ILogger log)
    : InitStepBase
{
    protected override bool Prerequisites() => ProvideStepResult<InitStepGetServers, bool>(out _);

    protected override void OnStart()
    {
        var index = -1;
        if (serverDiscovery.AutoConnectServer is { Length: > 0 } filter)
        {
            // The match is case-sensitive and takes the first hit: with hosts "Alpha" and "Beta",
            // "Bet" gives 1 and "bet" gives -1, which leads to the selection view.
            index = serverDiscovery.Hosts.ToList().FindIndex(host => host.Name.Contains(filter, StringComparison.Ordinal));
            log.Warn($"Auto Connect By Server Filter: {filter} => {index}");
        }
        // Takes precedence over the filter, even if that found a host.
        if (serverDiscovery.IsAutoConnect)
            Select(0);
        else if (index >= 0)
            Select(index);
        else if (uiManager.ShowView<ServerSelectorViewModel, ServerSelectorModel>() is { } selector)
            selector.Set(Select);
        else
            Fail(AppExceptionCode.Discovery_SelectServer, "The server selection can't be shown");
    }

    private void Select(int index)
    {
        new GameViewEventFirstConnectionToServer().Publish();
        try
        {
            gameServerApi.Init();
            serverDiscovery.SelectServer(index);
            // CurrentHost is read only after SelectServer has run with the new index.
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
