/*
 * Refreshes the list of servers and passes on the error details if that fails. The result true is
 * what InitStepSelectServer requires in its Prerequisites.
 */
using Client.Server;
using Core.Rx;

namespace Client.App;

[InitStepOrder(1, typeof(InitStepUpdateGameLaunchInfo))]
public sealed class InitStepGetServers(IServerDiscoveryService serverDiscovery) : InitStepBase
{
    /// <summary>
    /// The subscription belongs to CompositeDisposable, so it ends with it.
    /// </summary>
    protected override void OnStart() => serverDiscovery.RefreshServersConfig()
        .Subscribe(result =>
        {
            if (result.Code == AppExceptionCode.None)
                Done(true);
            else
                Fail(result.Code, result.Message, result.Exception);
        })
        .AddTo(CompositeDisposable);
}
