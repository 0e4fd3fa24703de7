/*
 * Starts authentication and turns its outcome into the step's own: Success completes the step, and
 * any other code fails it with that code in the message.
 */
using Client.Server;
using Game.Common.Entities.Account;

namespace Client.App;

[InitStepOrder(2, typeof(InitStepVerifyClientIdentity))]
public sealed class InitStepAuth(IAuthenticationManager authenticationManager) : InitStepBase
{
    protected override void OnStart() => authenticationManager.StartAuthenticate(code =>
    {
        if (code == LoginResultTypeCode.Success)
            Done();
        else
            Fail(AppExceptionCode.Auth_AuthFailed, $"Status: {code}");
    });
}
