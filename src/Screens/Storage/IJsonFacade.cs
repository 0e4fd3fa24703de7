using System.Text.Json;

namespace Screens.Storage;

public enum Formatting
{
    None = 0,
    Indented = 1,
}

/// <summary>Reads and writes JSON as all files and services of the game have it. What can't be read is a <see cref="JsonException"/>.</summary>
public interface IJsonFacade
{
    T DeserializeObject<T>(string json);

    T DeserializeObjectFromFile<T>(string path);

    string SerializeObject(object? obj, Formatting formatting = Formatting.None);
}

public sealed class JsonAdapter : IJsonFacade
{
    private static readonly JsonSerializerOptions Compact = new()
    {
        // Some records have nothing else.
        IncludeFields = true,
        PropertyNameCaseInsensitive = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
    };

    private static readonly JsonSerializerOptions Indented = new(Compact) { WriteIndented = true };

    public T DeserializeObject<T>(string json) => JsonSerializer.Deserialize<T>(json, Compact) ?? throw new JsonException("There is nothing to read");

    public T DeserializeObjectFromFile<T>(string path)
    {
        using var stream = File.OpenRead(path);
        return JsonSerializer.Deserialize<T>(stream, Compact) ?? throw new JsonException($"{path} is empty");
    }

    public string SerializeObject(object? obj, Formatting formatting = Formatting.None) => JsonSerializer.Serialize(obj, formatting switch
    {
        Formatting.None => Compact,
        Formatting.Indented => Indented,
        _ => throw new ArgumentOutOfRangeException(nameof(formatting)),
    });
}
