/*
 * Restarts the ping handler after login, always disposing it before initializing it, and fails the
 * step if either call throws.
 */
using Client.Server;

namespace Client.App;

[InitStepOrder(2, typeof(InitStepAuth))]
public sealed class InitStepStartPingState(IPingHandler pingHandler) : InitStepBase
{
    protected override void OnStart()
    {
        try
        {
            // The handler may still be running for the previous connection.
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
