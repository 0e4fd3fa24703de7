using System.Text.Json;
using System.Text.Json.Serialization;
using Game.Server.Definitions;

namespace Client.Platform;

/// <summary>
/// The keys and addresses of external services. A service without them is turned off, and nothing is sent to it. The server rejects unknown services,
/// so a new one must also be added to its <c>ServerSettings</c>.
/// </summary>
public sealed record ServiceSettings
{
    public StoreConfig Store { get; init; } = new();

    public FeedbackConfig Feedback { get; init; } = new();

    public ErrorReportConfig ErrorReports { get; init; } = new();

    public ProductAnalyticsConfig Analytics { get; init; } = new();

    public AttributionConfig Attribution { get; init; } = new();

    public SocialNetworkConfig SocialNetwork { get; init; } = new();

    public RewardedVideoAdsConfig RewardedVideos { get; init; } = new();

    /// <summary>The policy of the server that this program starts. The server sends it to its clients.</summary>
    public PrivacyPolicyConfig PrivacyPolicy { get; init; } = new();

    /// <param name="path">The path of "services.json". Without the file, all services are turned off.</param>
    public static ServiceSettings Read(string path)
    {
        if (!File.Exists(path))
            return new();
        try
        {
            return JsonSerializer.Deserialize<ServiceSettings>(File.ReadAllText(path), ScriptableConfigHolder.Format) ?? new();
        }
        catch (JsonException exception)
        {
            throw new InvalidOperationException($"{path}: {exception.Message}", exception);
        }
    }
}

/// <param name="Key">The project's key for the service.</param>
/// <param name="Url">Receives one report per request.</param>
public sealed record ErrorReportConfig(string Key = "", string Url = "");

/// <param name="ApiKey">The game's key for the service.</param>
/// <param name="SchemeVersion">The version of the event schema, so that events can be compared over the years.</param>
/// <param name="Url">Receives events as lines of JSON.</param>
public sealed record ProductAnalyticsConfig(string ApiKey = "", string SchemeVersion = "", string Url = "");

/// <param name="DevKey">The game's key for the service.</param>
/// <param name="AppId">The id of the game in the store.</param>
/// <param name="Url">Receives events as lines of JSON.</param>
public sealed record AttributionConfig(string DevKey = "", string AppId = "", string Url = "");

/// <param name="AppId">The id of the game in the network. "off" turns the service off, like an empty string.</param>
/// <param name="Url">Receives events as lines of JSON.</param>
public sealed record SocialNetworkConfig(string AppId = "", string Url = "");

/// <param name="Key">The game's key for the service. Has no effect on desktops, where toys perform instead of videos.</param>
/// <param name="IsDevEnvironment">Whether to use the developers' key if there is no other.</param>
/// <param name="AndroidDevApiKey">The developers' key.</param>
public sealed record RewardedVideoAdsConfig(string Key = "", bool IsDevEnvironment = false, string AndroidDevApiKey = "")
{
    [JsonIgnore]
    public string ApiKey => Key.Length > 0 ? Key : IsDevEnvironment ? AndroidDevApiKey : "";
}
