/*
 * Completes at once if the gaming service is ready, and otherwise starts its initialization and
 * waits.
 */
using Client.Platform;
using Core.Rx;

namespace Client.App;

/// <summary>Waits for the online services of the platform.</summary>
[InitStepOrder(1)]
public sealed class InitStepVellumGamingService(IVellumGamingServiceFacade gamingService) : InitStepBase
{
    protected override void OnStart()
    {
        if (gamingService.IsInitialized)
        {
            Done();
            return;
        }
        // Only the error's message is passed on, and the subscription ends with
        // CompositeDisposable.
        gamingService.InitializeAsync()
            .Subscribe(_ => Done(), error => Fail(AppExceptionCode.Plugins_VellumGamingService_Initialize, error.Message))
            .AddTo(CompositeDisposable);
    }
}
