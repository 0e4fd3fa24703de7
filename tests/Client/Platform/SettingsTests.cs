/*
 * Checks the reading of settings, both those delivered with the game and those that a server
 * sends. ScriptableConfigHolder turns JSON into config objects, whose Init must run before their
 * values are used, and ScriptableConfigCustomFactory loads such a holder as a resource and hands
 * out configs by interface. The tests cover strict and tolerant reading, the location given in
 * error messages, and repeated loading. ServiceSettings and the check for addresses that may be
 * opened are tested here, too.
 */
using System.Text;
using System.Text.Json;
using Client.Features;
using Client.Platform;
using ContentBuilder;
using Core.Coroutines;
using Game.Common.Definitions.Enums;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Resources;

namespace Client.Tests.Platform;

public sealed class SettingsTests
{
    [Fact]
    public void TheSettingsFilesOfTheGameAreValid()
    {
        var holder = ScriptableConfigHolder.Read(File.ReadAllBytes(Path.Combine(ContentCompiler.FindFolder(AppContext.BaseDirectory), "settings.json")));
        // Init runs for every config, so an entry that it cannot process fails here and not in the
        // running game.
        foreach (var config in holder.InAssetBundleObjectConfigs!)
            config!.Init();
        Assert.Equal(
            ["ChampionshipLeagueSpritesConfig", "DeepLinkConfig", "OfferOrderingConfig", "RewardDelayConfig", "ZoviModeItemViewConfig"],
            holder.InAssetBundleObjectConfigs.Select(static config => config!.GetType().Name).Order());
        var services = ServiceSettings.Read(Path.Combine(ContentCompiler.FindFolder(AppContext.BaseDirectory), "services.json"));
        // The whole value is compared, so any further entry in services.json that differs from its
        // default makes the test fail.
        Assert.Equal(new ServiceSettings { Analytics = new ProductAnalyticsConfig(SchemeVersion: "1") }, services);
    }

    [Fact]
    public void AnUnknownNameInTheServiceSettingsIsReported()
    {
        var path = Path.GetTempFileName();
        // Some editors write a byte order mark.
        File.WriteAllText(path, """{ "Analytics": { "ApiKey": "x", "Ulr": "y" } }""", Encoding.UTF8);
        // The misspelt name is only found if the reader gets past the byte order mark, which
        // Encoding.UTF8 puts at the start of the file.
        Assert.Contains("Ulr", Assert.Throws<InvalidOperationException>(() => ServiceSettings.Read(path)).Message, StringComparison.Ordinal);
        File.Delete(path);
    }

    /// <summary>
    /// The message names the place of the mistake, with list positions counted from 0. Check also
    /// rejects two RewardDelays for the same key, whereas reading SlotsWeights with a repeated key
    /// keeps the first entry, as another test here shows.
    /// </summary>
    [Theory]
    [InlineData("""{ "OfferOrderingConfig": { "SlotsWeights": [{ "SlotsId": 1, "Weihgt": 2 }] } }""", "OfferOrderingConfig.SlotsWeights[0]")]
    [InlineData(
        """{ "RewardDelayConfig": { "RewardDelays": [{ "ClientStuffType": "Chest" }, { "ClientStuffType": "Chest" }] } }""",
        "two RewardDelays for Chest")]
    public void MistakesInTheSettingsFileAreReportedWithTheirLocation(string json, string expected)
    {
        var path = Path.GetTempFileName();
        File.WriteAllText(path, json);
        Assert.Contains(expected, Assert.Throws<InvalidOperationException>(() => ScriptableConfigHolder.Check(path)).Message, StringComparison.Ordinal);
        File.Delete(path);
    }

    /// <summary>
    /// The scheme decides: http, https and mailto are accepted, with any port or query. An address
    /// without a scheme is refused and not completed, so "example.org/policy" cannot be opened.
    /// </summary>
    [Theory]
    [InlineData("https://example.org/policy?v=2", true)]
    [InlineData("http://192.168.0.7:8000/rules.html", true)]
    [InlineData("mailto:help@example.org", true)]
    // A server may send any address, and the system might run it as a program.
    [InlineData("file:///usr/bin/xterm", false)]
    [InlineData("/usr/bin/xterm", false)]
    [InlineData("ms-settings:", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("example.org/policy", false)]
    [InlineData("", false)]
    public void OnlyWebAndMailAddressesCanBeOpened(string address, bool canBeOpened) => Assert.Equal(canBeOpened, Addresses.CanOpen(address));

    [Fact]
    public void TheFirstOfSeveralSettingsWithTheSameKeyIsUsed()
    {
        var holder = ScriptableConfigHolder.Read(Encoding.UTF8.GetBytes("""
            { "OfferOrderingConfig": {
                "OrderingStepsInfo": [
                    { "OrderingStep": "ByExpireTime", "OrderingDirection": "Ascending" },
                    { "OrderingStep": "BySlots", "OrderingDirection": "Descending" }],
                "SlotsWeights": [{ "SlotsId": 1, "Weight": 5 }, null, { "SlotsId": 1, "Weight": 9 }] } }
            """));
        var config = (IOfferOrderingConfig)holder.InAssetBundleObjectConfigs![0]!;
        ((BaseScriptableConfig)config).Init();
        // The steps keep the order of the file, because it decides which criterion is applied
        // first.
        Assert.Equal(
            [(OrderingSteps.ByExpireTime, OrderingDirection.Ascending), (OrderingSteps.BySlots, OrderingDirection.Descending)],
            config.OrderingStepsInfo);
        // The null entry is skipped, and of the two weights for slot 1 the first one, 5, wins over
        // 9.
        Assert.Equal(5, Assert.Single(config.SlotsWeights).Value);
        // The JSON has no currency weights. The dictionary must still exist, and the default
        // weight of 0 applies.
        Assert.Equal(0, config.CurrencyWeights.GetValueOrDefault(ResourceType.Krobles, config.DefaultCurrencyWeight));
    }

    [Fact]
    public void SettingsStayAvailableIfTheyCannotBeLoadedAgain()
    {
        var resources = new FakeResources();
        var log = new TestLog();
        var coroutines = new CoroutineManagerBase(4, 1000, NullLogger.Instance);
        using var factory = new ScriptableConfigCustomFactory(resources, log);
        Assert.Null(factory.GetConfig<IDeepLinkConfig>());
        Assert.Equal(["Config type IDeepLinkConfig was requested but config factory not initialized"], log.Take());

        // The first call stays pending until the resource is delivered. The second one starts
        // meanwhile, only logs a warning, and must not disturb the first.
        var process = coroutines.RunCoroutine(factory.Initialize());
        coroutines.RunCoroutine(factory.Initialize());
        Assert.Equal(["New initialization call before previous was resolved"], log.Take());
        // The null entry is skipped, and the first of the two configs of the same type is kept.
        resources.Deliver(SettingsAssets.ResourceId, new ScriptableConfigHolder([null, new DeepLinkConfig { DeepLinkUrl = "first" }, new DeepLinkConfig()]));
        // The routine notices the delivery in its next update, and is done after it.
        coroutines.Update(0.1f);
        Assert.True(process.IsDone);
        Assert.Equal("first", factory.GetConfig<IDeepLinkConfig>()!.DeepLinkUrl);
        Assert.Null(factory.GetConfig<IOfferOrderingConfig>());
        Assert.Equal(["Config type IOfferOrderingConfig wasn't registered"], log.Take());

        coroutines.RunCoroutine(factory.Initialize());
        // A failed load is logged, but the configs of the previous load remain in use.
        resources.Fail(SettingsAssets.ResourceId);
        Assert.Equal(["Unable to load config holder for ScriptableConfigHolder"], log.Take());
        Assert.Equal("first", factory.GetConfig<IDeepLinkConfig>()!.DeepLinkUrl);

        var cancelled = factory.Initialize();
        coroutines.RunCoroutine(cancelled);
        // Disposing the routine ends the pending call. If it still counted as pending, the next
        // Initialize would be refused with a warning, and the log would not be empty at the end.
        cancelled.Dispose();
        coroutines.RunCoroutine(factory.Initialize());
        resources.Deliver(SettingsAssets.ResourceId, new ScriptableConfigHolder([new DeepLinkConfig { DeepLinkUrl = "second" }]));
        Assert.Equal("second", factory.GetConfig<IDeepLinkConfig>()!.DeepLinkUrl);
        Assert.Empty(log.Lines);
    }

    [Fact]
    public void InvalidSettingsOfAServerDoNotDisableTheOthers()
    {
        var log = new TestLog();
        // With a log, Read is tolerant: the unknown property and the unknown config each cost one
        // log line, and the remaining config is kept. Without a log, as in the next test, the same
        // kind of mistake throws a JsonException.
        var holder = ScriptableConfigHolder.Read(Encoding.UTF8.GetBytes("""
            { "RewardDelayConfig": { "Delays": [] }, "Unknown": {}, "DeepLinkConfig": { "DeepLinkUrl": "x" } }
            """), log);
        Assert.IsType<DeepLinkConfig>(Assert.Single(holder.InAssetBundleObjectConfigs!.OfType<BaseScriptableConfig>()));
        Assert.Equal(2, log.Lines.Length);
    }

    [Theory]
    [InlineData("""{ "Unknown": {} }""", "Unknown")]
    [InlineData("""{ "DeepLinkConfig": { "Ulr": "x" } }""", "Ulr")]
    public void UnknownNamesInSettingsAreReported(string json, string expected) =>
        Assert.Contains(
            expected,
            Assert.Throws<JsonException>(() => ScriptableConfigHolder.Read(Encoding.UTF8.GetBytes(json))).Message,
            StringComparison.Ordinal);
}
