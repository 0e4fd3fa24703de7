using Client.Server;

namespace Client.App;

[InitStepOrder(2, typeof(InitStepAuth))]
public sealed class InitStepStartPingState(IPingHandler pingHandler) : InitStepBase
{
    protected override void OnStart()
    {
        try
        {
            // What runs still belongs to the connection before.
            pingHandler.Dispose();
            pingHandler.Initialize();
            Done();
        }
        catch (Exception exception)
        {
            Fail(AppExceptionCode.Network_PingHandlerInitialize, exception);
        }
    }
}
