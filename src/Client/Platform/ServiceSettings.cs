using System.Text.Json;
using System.Text.Json.Serialization;
using Game.Server.Definitions;

namespace Client.Platform;

/// <summary>Keys and addresses of services outside. Whatever is empty is off, and nothing leaves the machine for it.</summary>
public sealed record ServiceSettings
{
    public StoreConfig Store { get; init; } = new();

    public FeedbackConfig Feedback { get; init; } = new();

    public ErrorReportConfig ErrorReports { get; init; } = new();

    public ProductAnalyticsConfig Analytics { get; init; } = new();

    public AttributionConfig Attribution { get; init; } = new();

    public SocialNetworkConfig SocialNetwork { get; init; } = new();

    public RewardedVideoAdsConfig RewardedVideos { get; init; } = new();

    /// <summary>Of the server that is started from here. It tells its clients.</summary>
    public PrivacyPolicyConfig PrivacyPolicy { get; init; } = new();

    /// <param name="path">Of "services.json"; without the file everything is off.</param>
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

/// <param name="Key">Of the project there.</param>
/// <param name="Url">Takes one report at a time.</param>
public sealed record ErrorReportConfig(string Key = "", string Url = "");

/// <param name="ApiKey">Of the game there.</param>
/// <param name="SchemeVersion">Goes with every event, for those who compare them over the years.</param>
/// <param name="Url">Takes lines of JSON.</param>
public sealed record ProductAnalyticsConfig(string ApiKey = "", string SchemeVersion = "", string Url = "");

/// <param name="DevKey">Of the game there.</param>
/// <param name="AppId">How the store calls the game.</param>
/// <param name="Url">Takes lines of JSON.</param>
public sealed record AttributionConfig(string DevKey = "", string AppId = "", string Url = "");

/// <param name="AppId">How the network calls the game; "off" is as good as none.</param>
/// <param name="Url">Takes lines of JSON.</param>
public sealed record SocialNetworkConfig(string AppId = "", string Url = "");

/// <param name="Key">Of the game there.</param>
/// <param name="IsDevEnvironment">Without a key that of developers is taken.</param>
/// <param name="AndroidDevApiKey">Of developers.</param>
public sealed record RewardedVideoAdsConfig(string Key = "", bool IsDevEnvironment = false, string AndroidDevApiKey = "")
{
    [JsonIgnore]
    public string ApiKey => Key.Length > 0 ? Key : IsDevEnvironment ? AndroidDevApiKey : "";
}
