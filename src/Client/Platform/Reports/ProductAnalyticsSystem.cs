/*
 * Turns game events into analytics events and user properties, and queues them in an
 * EventCollector for sending. Initialize opens the collector and subscribes to the listed event
 * types and to purchases; the callbacks log what they send and add it to the queue. User
 * properties travel through the same queue, as events called "user". Before Initialize, after
 * Dispose or with an empty key or URL there is no collector, so calls are still logged but send
 * nothing.
 */
using System.Globalization;
using Client.Events.Analytics;
using Core.Logging;
using Core.Reflection;
using Core.Rx;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Storage;

namespace Client.Platform;

/// <summary>Sends the events that <see cref="AnalyticsEvent"/> lists to a product analytics service.</summary>
public sealed class ProductAnalyticsSystem(ProductAnalyticsConfig config, IJsonFacade json, ILogger log)
    : IAnalyticSystem, IAnalyticSharedProperties, IDisposable
{
    private static readonly IReadOnlyDictionary<SharedProperty, string> Names = SharedPropertyHelper.GetNameMap();

    private ICompositeDisposable? _compositeDisposable;
    private EventCollector? _service;

    public IAnalyticSharedProperties Properties => this;

    public void Initialize()
    {
        if (config.ApiKey.Length == 0)
        {
            log.Warn("Analytic is turned off!");
            return;
        }
        if (config.Url.Length == 0)
        {
            log.Warn("Analytic url is empty");
            return;
        }
        // Makes a repeated call start afresh. Otherwise the earlier subscriptions would stay
        // active and each event would be sent twice.
        Dispose();
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        // Has to exist before the properties below are set, because SendUserProperty drops them
        // without a collector.
        _service = new EventCollector("analytics", config.Url, config.ApiKey, json, log);
        foreach (var (type, name, hasParameters) in AnalyticsEvent.Enumerate())
        {
            if (hasParameters)
                _compositeDisposable.Subscribe(type, data => Send(name, GetParameters(data)), GameEventQueue.NextFrame);
            else
                _compositeDisposable.Subscribe(type, () => Send(name, null), GameEventQueue.NextFrame);
        }
        _compositeDisposable.Subscribe<GameEventRevenue>(SendRevenue, GameEventQueue.Immediately);
        // Sessions have different ids, so that only the player's account connects them.
        SetUserProperty("device_id", Guid.NewGuid().ToString("N"));
        SetUserProperty("analytics_schema_version", config.SchemeVersion);
    }

    /// <summary>Sets the id of the user. It isn't logged, because players may share the log.</summary>
    public void SetUserId(long userId)
    {
        log.Info("Analytics: setUserId");
        // Bypasses SetUserProperty, which would write the value to the log.
        SendUserProperty("user_id", userId);
    }

    /// <summary>
    /// A property that is missing from Names throws here, even while analytics is turned off.
    /// </summary>
    public void Set(SharedProperty property, object? value) => SetUserProperty(Names[property], value);

    public void Unset(SharedProperty property) => SetUserProperty(Names[property], null);

    public void Dispose()
    {
        _compositeDisposable?.Dispose();
        _service?.Dispose();
        (_compositeDisposable, _service) = (null, null);
    }

    private IReadOnlyDictionary<string, object?>? GetParameters(IGameEvent data)
    {
        if (data is IAnalyticsEventWithParams withParams)
            return withParams.Parameters;
        log.Error($"Event {data.GetTypeName()} doesn't have parameters!");
        // The event is still sent, only without parameters.
        return null;
    }

    private void Send(string name, IReadOnlyDictionary<string, object?>? parameters)
    {
        // Spares the serialization for the log when the level is disabled. The collector
        // serializes the parameters again by itself.
        if (log.IsEnabled(LogLevel.Information))
            log.Info($"Analytics: sendEvent {name}{(parameters is null ? "" : $" with properties {json.SerializeObject(parameters)}")}");
        _service?.Add(name, parameters);
    }

    /// <summary>Sends a purchase. The receipt is left out of the log.</summary>
    private void SendRevenue(GameEventRevenue revenue)
    {
        log.Info($"Analytics: sendEvent Revenue with properties {{\"productId\":\"{revenue.ProductId}\"}}");
        _service?.Add("Revenue", revenue);
    }

    /// <param name="value">The value, or null to remove the property.</param>
    private void SetUserProperty(string name, object? value)
    {
        if (log.IsEnabled(LogLevel.Information))
        {
            // The switch binds tighter than the plus, so the prefix precedes all three texts.
            // Integer arrays need their own case, as they would otherwise print their type name:
            // the values 1 and 2 give [1, 2].
            log.Info("Analytics: " + value switch
            {
                null => $"unsetUserProperty {name}",
                int[] values => $"setUserProperty {name}, [{string.Join(", ", values)}]",
                _ => string.Create(CultureInfo.InvariantCulture, $"setUserProperty {name}, {value}"),
            });
        }
        SendUserProperty(name, value);
    }

    private void SendUserProperty(string name, object? value) => _service?.Add("user", new Dictionary<string, object?> { [name] = value });
}
