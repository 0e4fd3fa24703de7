using System.Text.Json;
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

    public PrivacyPolicyConfig PrivacyPolicy { get; init; } = new();

    /// <exception cref="ContentException">The file is malformed, or players have to accept a policy whose URLs are missing or invalid.</exception>
    public static ServerSettings Read(string contentFolder)
    {
        var path = Path.Combine(contentFolder, "services.json");
        if (!File.Exists(path))
            return new();
        try
        {
            var settings = JsonSerializer.Deserialize<ServerSettings>(File.ReadAllText(path), Format) ?? new();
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
