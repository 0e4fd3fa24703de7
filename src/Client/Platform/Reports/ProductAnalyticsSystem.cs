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

/// <summary>Sends what the catalogue of events lists to a service for product analytics.</summary>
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
        Dispose();
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _service = new EventCollector("analytics", config.Url, config.ApiKey, json, log);
        foreach (var (type, name, hasParameters) in AnalyticsEvent.Enumerate())
        {
            if (hasParameters)
                _compositeDisposable.Subscribe(type, data => Send(name, GetParameters(data)), GameEventQueue.NextFrame);
            else
                _compositeDisposable.Subscribe(type, () => Send(name, null), GameEventQueue.NextFrame);
        }
        _compositeDisposable.Subscribe<GameEventRevenue>(SendRevenue, GameEventQueue.Immediately);
        // Nobody is to be followed from one start to the next by anything but his account.
        SetUserProperty("device_id", Guid.NewGuid().ToString("N"));
        SetUserProperty("analytics_schema_version", config.SchemeVersion);
    }

    /// <summary>The log may be shown to others, so it doesn't say who it is.</summary>
    public void SetUserId(long userId)
    {
        log.Info("Analytics: setUserId");
        Tell("user_id", userId);
    }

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
        return null;
    }

    private void Send(string name, IReadOnlyDictionary<string, object?>? parameters)
    {
        if (log.IsEnabled(LogLevel.Information))
            log.Info($"Analytics: sendEvent {name}{(parameters is null ? "" : $" with properties {json.SerializeObject(parameters)}")}");
        _service?.Add(name, parameters);
    }

    /// <summary>The receipt is for the service alone.</summary>
    private void SendRevenue(GameEventRevenue revenue)
    {
        log.Info($"Analytics: sendEvent Revenue with properties {{\"productId\":\"{revenue.ProductId}\"}}");
        _service?.Add("Revenue", revenue);
    }

    /// <param name="value">None forgets it.</param>
    private void SetUserProperty(string name, object? value)
    {
        if (log.IsEnabled(LogLevel.Information))
        {
            log.Info("Analytics: " + value switch
            {
                null => $"unsetUserProperty {name}",
                int[] values => $"setUserProperty {name}, [{string.Join(", ", values)}]",
                _ => string.Create(CultureInfo.InvariantCulture, $"setUserProperty {name}, {value}"),
            });
        }
        Tell(name, value);
    }

    private void Tell(string name, object? value) => _service?.Add("user", new Dictionary<string, object?> { [name] = value });
}
