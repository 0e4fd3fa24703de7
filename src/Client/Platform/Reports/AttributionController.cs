/*
 * Forwards purchases and two progress milestones to an EventCollector, which posts them to the
 * configured service. Initialize settles the player's attribution id, opens the collector with a
 * start event and then subscribes to game events; the handlers decide whether a milestone is
 * reached and pass it to Send. The collector exists only between a successful Initialize and
 * Dispose, and with an empty key or URL nothing is subscribed.
 */
using System.Globalization;
using Client.App;
using Client.Events.Analytics;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Client.GameEvents;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Storage;

namespace Client.Platform;

/// <summary>Reports to an attribution service when players keep playing or buy something, so that it can measure the effect of advertising.</summary>
public sealed class AttributionController(
    AttributionConfig config, IClientIdentity clientIdentity, ILocalPlayerPrefs preferences, IJsonFacade json, ILogger log) : IAppService
{
    private const string BattleCountKey = "BattleCount";
    private const string IdKey = "AttributionId";
    private const int RetainedBattles = 7;
    private const int Trophies = 1150;

    private ICompositeDisposable? _compositeDisposable;
    private EventCollector? _service;

    public void Initialize()
    {
        if (config.DevKey.Length == 0 || config.Url.Length == 0)
        {
            log.Warn("Attribution is turned off");
            return;
        }
        // Runs only after the check above, so the identity gets no id from here while attribution
        // is turned off.
        clientIdentity.AttributionId = preferences.GetOrAddString(IdKey, Guid.NewGuid().ToString("N"));
        _service = new EventCollector("attribution", config.Url, config.DevKey, json, log);
        _service.Add("start", new { config.AppId, clientIdentity.AttributionId });
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _compositeDisposable.Subscribe<GameEventRevenue>(
            revenue => Send("zq_purchase", new Dictionary<string, string>
            {
                ["zq_currency"] = revenue.CurrencyCode,
                ["zq_revenue"] = revenue.Price.ToString("F2", CultureInfo.InvariantCulture),
                ["zq_quantity"] = revenue.Quantity.ToString(CultureInfo.InvariantCulture),
                ["zq_content_id"] = revenue.ProductId,
                ["zq_order_id"] = revenue.OrderId,
                ["zq_content_type"] = "purchase",
            }),
            GameEventQueue.Immediately);
        _compositeDisposable.Subscribe<GameViewEventMatchResultsViewEnabled>(HandleResults, GameEventQueue.Immediately);
        _compositeDisposable.Subscribe<GameViewEventTrophyRoadChangeReputationMax>(HandleTrophies, GameEventQueue.Immediately);
    }

    public void Dispose()
    {
        // Ends the subscriptions first, so that no event arrives while the collector shuts down,
        // which can block for up to a second.
        _compositeDisposable?.Dispose();
        _service?.Dispose();
        (_compositeDisposable, _service) = (null, null);
    }

    private void HandleResults()
    {
        // Compares for equality, so results shown at 7 battles send the event, and those at 6 or 8
        // don't. Despite its name, the event depends on a stored count of battles and not on days.
        if (preferences.GetInt(BattleCountKey) == RetainedBattles)
            Send("RetainedD7", []);
    }

    private void HandleTrophies(GameViewEventTrophyRoadChangeReputationMax change)
    {
        // Fires when the maximum crosses the threshold: 1140 to 1150 sends the event, while 1150
        // to 1200 doesn't, as the earlier value had already reached it.
        if (change.TotalReputationMax >= Trophies && change.PreviousTotalReputationMax < Trophies)
            Send("1150trophy", []);
    }

    private void Send(string name, Dictionary<string, string> parameters)
    {
        log.Info($"Attribution: {name} {json.SerializeObject(parameters)}");
        _service?.Add(name, parameters);
    }
}
