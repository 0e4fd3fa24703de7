/*
 * Sends an activation event and later purchases through an EventCollector once tracking is
 * permitted. Initialize starts a coroutine that waits for the permission request and then calls
 * Activate, which opens the collector and subscribes to purchases. Deactivate undoes both, after
 * which Activate can be called again.
 */
using Client.App;
using Client.Events.Analytics;
using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Storage;

namespace Client.Platform;

/// <summary>Reports launches and purchases to a social network, if the player permits tracking.</summary>
public interface ISocialNetworkSdk
{
    void Activate();

    void Deactivate();
}

public sealed class SocialNetworkSdk(
    SocialNetworkConfig config, IDevicePermissionsManager permissions, ICoroutineManager coroutineManager, IJsonFacade json, ILogger log)
    : ISocialNetworkSdk, IAppService
{
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private ICompositeDisposable? _compositeDisposable;
    private EventCollector? _service;

    public void Initialize() => coroutineManager.RunCoroutine(ActivateIfAllowed(), _coroutineTag);

    /// <summary>
    /// Doesn't look at the permission, which only ActivateIfAllowed checks.
    /// </summary>
    public void Activate()
    {
        if (config.AppId is "" or "off" || config.Url.Length == 0)
        {
            log.Warn("The social network is turned off");
            return;
        }
        // A second call would otherwise replace the collector and subscribe again, so that
        // purchases were reported twice.
        if (_service is not null)
            return;
        _service = new EventCollector("social", config.Url, config.AppId, json, log);
        _service.Add("activate");
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _compositeDisposable.Subscribe<GameEventRevenue>(
            revenue => _service?.Add("purchase", new
            {
                product_id = revenue.ProductId,
                currency = revenue.CurrencyCode,
                price = revenue.Price,
                quantity = revenue.Quantity,
            }),
            GameEventQueue.Immediately);
    }

    public void Deactivate()
    {
        // Stops the coroutine first, if it still waits for the permission. It could otherwise call
        // Activate after this method and open a new collector.
        coroutineManager.KillCoroutines(_coroutineTag);
        _compositeDisposable?.Dispose();
        _service?.Dispose();
        (_compositeDisposable, _service) = (null, null);
    }

    public void Dispose() => Deactivate();

    private IEnumerator<YieldData> ActivateIfAllowed()
    {
        yield return new YieldData(permissions.Validate(DevicePermissionType.AppTrackingTransparency));
        // Read only after the wait, since the player may have answered in the meantime.
        if (permissions.HasPermission(DevicePermissionType.AppTrackingTransparency))
            Activate();
        else
            log.Error("ATT is denied by user!");
    }
}
