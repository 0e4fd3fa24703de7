using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

/// <summary>All settings that come with the content.</summary>
public sealed record ScriptableConfigHolder(IReadOnlyList<BaseScriptableConfig?>? InAssetBundleObjectConfigs)
{
    /// <summary>Allows comments and trailing commas. Unknown names are errors, because typos would otherwise go unnoticed.</summary>
    internal static JsonSerializerOptions Format { get; } = new()
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new JsonStringEnumConverter() },
    };

    /// <summary>Reads the objects, which are named after their classes. Throws a <see cref="JsonException"/> that names the invalid object.</summary>
    /// <param name="json">The content of "settings.json".</param>
    /// <param name="log">If given, invalid objects are logged and left out, so that a typo on the server doesn't disable all settings.</param>
    public static ScriptableConfigHolder Read(byte[] json, ILogger? log = null)
    {
        var types = typeof(BaseScriptableConfig).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(BaseScriptableConfig)))
            .ToDictionary(static type => type.Name);
        var objects = JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(json, Format) ?? [];
        return new ScriptableConfigHolder([.. objects.Select(pair =>
        {
            try
            {
                return types.TryGetValue(pair.Key, out var type)
                    ? Read(pair.Key, pair.Value, type)
                    : throw new JsonException($"There are no settings called {pair.Key}");
            }
            catch (JsonException exception) when (log is not null)
            {
                log.Error("Skipped invalid settings", exception);
                return null;
            }
        })]);
    }

    /// <summary>Validates the file, so that its author learns of mistakes. The game itself would only log them, and leave out invalid settings.</summary>
    /// <param name="path">The path of "settings.json", which may be missing.</param>
    public static void Check(string path)
    {
        if (!File.Exists(path))
            return;
        try
        {
            Read(Encoding.UTF8.GetBytes(File.ReadAllText(path)));
        }
        catch (JsonException exception)
        {
            throw new InvalidOperationException($"{path}: {exception.Message}", exception);
        }
    }

    private static BaseScriptableConfig? Read(string name, JsonElement settings, Type type)
    {
        try
        {
            return (BaseScriptableConfig?)settings.Deserialize(type, Format);
        }
        catch (Exception exception) when (exception is not JsonException)
        {
            // Some settings check their values while they are read.
            throw new JsonException($"{name}: {exception.Message}", exception);
        }
        catch (JsonException exception)
        {
            // The parser counts lines from the start of this object, so its position is left out of the message.
            throw new JsonException($"{name}{exception.Path?.TrimStart('$')}: {exception.Message.Split(" Path: ")[0]}", exception);
        }
    }
}
