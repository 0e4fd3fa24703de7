/*
 * Checks what leaves the game as analytics, attribution and crash reports. The tests publish game
 * events on the static event bus, dispose the reporting system, and then compare the request body
 * that a local HttpCollector received with the expected lines, one JSON object per line. Files are
 * looked up in the user folder, and the test log holds the warnings.
 */
using System.Text.Json;
using Client.Events.Analytics;
using Client.Platform;
using Engine.Storage;
using Game.Client.GameEvents;
using Screens.Events;
using Screens.Storage;

namespace Client.Tests.Platform;

public sealed class ReportTests
{
    private readonly string _folder = UserFolder.Path;
    private readonly FakePreferences _preferences = new();
    private readonly TestLog _log = new();

    /// <summary>
    /// Both systems get a configuration without an address. Each one logs its warning during
    /// Initialize, and the events published afterwards must leave neither another log line nor a
    /// file.
    /// </summary>
    [Fact]
    public void WithoutAnAddressNothingIsCollectedAndOneWarningIsLogged()
    {
        var json = new JsonAdapter();
        using var analytics = new ProductAnalyticsSystem(new ProductAnalyticsConfig("key"), json, _log);
        analytics.Initialize();
        Assert.Equal(["Analytic url is empty"], _log.Take());
        using var attribution = new AttributionController(new AttributionConfig(), new ClientIdentity(_preferences), _preferences, json, _log);
        attribution.Initialize();
        Assert.Equal(["Attribution is turned off"], _log.Take());
        analytics.SetUserId(5);
        new GameEventAppException(1).Publish();
        Buy();
        // Also delivers the events that wait for the next frame.
        GameEventSystemExtensions.EventBus.Reset();
        Assert.Empty(_log.Lines);
        Assert.Empty(Directory.GetFileSystemEntries(_folder));
    }

    [Fact]
    public async Task SentEventsAreAlsoWrittenToALocalFile()
    {
        using var service = new HttpCollector();
        var analytics = new ProductAnalyticsSystem(new ProductAnalyticsConfig("key", "3", service.Address), new JsonAdapter(), _log);
        analytics.Initialize();
        analytics.Properties.Set(SharedProperty.ResourceKroble, 12);
        new GameEventAppException(4001).Publish();
        // Reset delivers the events that wait for the next frame, so the error is reported before
        // the purchase. Without it, the order of the last two lines would not be certain.
        GameEventSystemExtensions.EventBus.Reset();
        Buy();
        analytics.Dispose();

        var (headers, body) = await service.TakeAsync();
        Assert.Contains("Authorization: Bearer key", headers, StringComparison.Ordinal);
        // The file must hold the same lines as the request, in the same order.
        Assert.Equal(body.Split('\n'), File.ReadAllLines(Path.Combine(_folder, "collected", "analytics.jsonl")));
        var lines = body.Split('\n').Select(static line => JsonDocument.Parse(line).RootElement).ToArray();
        Assert.Equal(["user", "user", "user", "GenericError", "Revenue"], lines.Select(static line => line.GetProperty("name").GetString()));
        // The shared property was set after Initialize, and its value of 12 arrives in the third
        // "user" line.
        Assert.Equal(12, lines[2].GetProperty("values").GetProperty("kroble").GetInt32());
        Assert.Equal(4001, lines[3].GetProperty("values").GetProperty("code").GetInt32());
    }

    [Fact]
    public async Task AttributionReportsRetentionTrophiesAndPurchases()
    {
        using var service = new HttpCollector();
        var attribution = new AttributionController(
            new AttributionConfig("key", "app", service.Address), new ClientIdentity(_preferences), _preferences, new JsonAdapter(), _log);
        attribution.Initialize();
        // The count passes 7 on its way from 6 to 8, and only one RetainedD7 may be reported for
        // the three matches.
        foreach (var battles in new[] { 6, 7, 8 })
        {
            _preferences.SetInt("BattleCount", battles);
            GameEventSystemExtensions.EventBus.Publish<GameViewEventMatchResultsViewEnabled>();
        }
        // A trophy is reported if the maximum crosses 1150. From 1149 to 1150 and from 1000 to
        // 1200 it does. From 1150 to 1300 the player already had it, and 1149 is still too low.
        // This makes two reports.
        foreach (var (now, old) in new[] { (1150, 1149), (1300, 1150), (1200, 1000), (1149, 1000) })
            new GameViewEventTrophyRoadChangeReputationMax(now, old).Publish();
        Buy();
        attribution.Dispose();

        var (_, body) = await service.TakeAsync();
        var lines = body.Split('\n').Select(static line => JsonDocument.Parse(line).RootElement).ToArray();
        Assert.Equal(["start", "RetainedD7", "1150trophy", "1150trophy", "zq_purchase"], lines.Select(static line => line.GetProperty("name").GetString()));
        // The revenue is the 5 from Buy with two decimals. It is not multiplied by the 2, which
        // would give 10.00.
        Assert.Equal("5.00", lines[^1].GetProperty("values").GetProperty("zq_revenue").GetString());
    }

    [Fact]
    public void ACrashReportContainsTheErrorAndTheLastLogLines()
    {
        File.WriteAllLines(Path.Combine(_folder, "kroble-arena.log"), Enumerable.Range(0, 300).Select(static number => $"line {number}"));
        using var crashes = new CrashReportingContext(new ClientIdentity(_preferences), _log);
        crashes.Write(new InvalidOperationException("the roof fell in"));
        var story = File.ReadAllText(Assert.Single(Directory.GetFiles(CrashReportingContext.Folder)));
        Assert.Contains("the roof fell in", story, StringComparison.Ordinal);
        Assert.Contains("line 299", story, StringComparison.Ordinal);
        Assert.DoesNotContain("line 99\n", story, StringComparison.Ordinal);
    }

    private static void Buy() => new GameEventRevenue("gold", "order 1", 2, 5, "EUR", "receipt", "signature").Publish();
}
