using System.Text.Json;
using System.Text.Json.Serialization;
using ContentBuilder;
using Game.Server.Definitions;

namespace GameServer.Serving;

/// <summary>The server's part of "services.json". Clients use the rest, and check the whole file.</summary>
public sealed record ServerSettings
{
    private static readonly JsonSerializerOptions Format = new()
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        RespectNullableAnnotations = true,
    };

    // Any other name is an error: if "PrivacyPolicy" were misspelled, no player would be asked to accept the policy.
    private static readonly string[] ClientSettings =
        ["Store", "Feedback", "ErrorReports", "Analytics", "Attribution", "SocialNetwork", "RewardedVideos"];

    public PrivacyPolicyConfig PrivacyPolicy { get; init; } = new();

    /// <summary>The settings that only clients use.</summary>
    [JsonExtensionData]
    public Dictionary<string, JsonElement>? Others { get; init; }

    /// <exception cref="ContentException">
    /// The file is malformed or contains an unknown name, or players have to accept a policy whose URLs are missing or invalid.
    /// </exception>
    public static ServerSettings Read(string contentFolder)
    {
        var path = Path.Combine(contentFolder, "services.json");
        if (!File.Exists(path))
            return new();
        try
        {
            var settings = JsonSerializer.Deserialize<ServerSettings>(File.ReadAllText(path), Format) ?? new();
            if (settings.Others?.Keys.Except(ClientSettings).FirstOrDefault() is { } unknown)
                throw new ContentException($"{path}: there are no settings called {unknown}");
            var (version, policy, terms) = settings.PrivacyPolicy;
            return version <= 0 || (IsPage(policy) && (terms.Length == 0 || IsPage(terms)))
                ? settings
                : throw new ContentException(
                    $"{path}: PrivacyPolicy requires the URL of the policy (\"https://…\"), and a valid URL for the terms if there are any");
        }
        catch (JsonException exception)
        {
            throw new ContentException($"{path}: {exception.Message}", exception);
        }
    }

    private static bool IsPage(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeHttp);
}
