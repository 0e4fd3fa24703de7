using System.Text.Json;
using System.Text.Json.Serialization;

namespace Client.Platform;

/// <summary>All settings that come with the content.</summary>
public sealed record ScriptableConfigHolder(IReadOnlyList<BaseScriptableConfig?>? InAssetBundleObjectConfigs)
{
    /// <summary>As people write settings. A slip is told, or they would wonder why nothing happens.</summary>
    internal static JsonSerializerOptions Format { get; } = new()
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new JsonStringEnumConverter() },
    };

    /// <summary>Each object is called like its class. A mistake is a <see cref="JsonException"/> with its place.</summary>
    public static ScriptableConfigHolder Read(byte[] json)
    {
        var types = typeof(BaseScriptableConfig).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(BaseScriptableConfig)))
            .ToDictionary(static type => type.Name);
        var objects = JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(json, Format) ?? [];
        return new ScriptableConfigHolder([.. objects.Select(pair => types.TryGetValue(pair.Key, out var type)
            ? (BaseScriptableConfig?)pair.Value.Deserialize(type, Format)
            : throw new JsonException($"There are no settings called {pair.Key}"))]);
    }
}
