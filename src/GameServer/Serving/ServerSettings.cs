using System.Text.Json;
using ContentBuilder;
using Game.Server.Definitions;

namespace GameServer.Serving;

/// <summary>What a server takes from "services.json". The rest is for clients, which check all of it.</summary>
internal sealed record ServerSettings
{
    private static readonly JsonSerializerOptions Format = new() { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    public PrivacyPolicyConfig PrivacyPolicy { get; init; } = new();

    /// <exception cref="ContentException">Players would be asked to agree to what they cannot read.</exception>
    public static ServerSettings Read(string contentFolder)
    {
        var path = Path.Combine(contentFolder, "services.json");
        if (!File.Exists(path))
            return new();
        try
        {
            var settings = JsonSerializer.Deserialize<ServerSettings>(File.ReadAllBytes(path), Format) ?? new();
            return settings.PrivacyPolicy is not { Version: > 0 } policy || policy.PolicyUrl.StartsWith("https://", StringComparison.Ordinal)
                ? settings
                : throw new ContentException($"{path}: the privacy policy needs its address, \"https://…\"");
        }
        catch (JsonException exception)
        {
            throw new ContentException($"{path}: {exception.Message}", exception);
        }
    }
}
