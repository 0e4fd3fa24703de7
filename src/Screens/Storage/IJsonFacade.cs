/*
 * Wraps System.Text.Json behind IJsonFacade, with one set of options for reading and compact
 * writing, and a copy of it for indented writing.
 */
using System.Text.Json;

namespace Screens.Storage;

public enum Formatting
{
    None = 0,
    Indented = 1,
}

/// <summary>Reads and writes JSON in the format of the game's files and services. Invalid input throws a <see cref="JsonException"/>.</summary>
public interface IJsonFacade
{
    T DeserializeObject<T>(string json);

    T DeserializeObjectFromFile<T>(string path);

    string SerializeObject(object? obj, Formatting formatting = Formatting.None);
}

public sealed class JsonAdapter : IJsonFacade
{
    /// <summary>
    /// Shared because the serializer caches type metadata in its options; new options for each call
    /// would build it again.
    /// </summary>
    private static readonly JsonSerializerOptions Compact = new()
    {
        // Some stored data contains tuples, which only have fields.
        IncludeFields = true,
        PropertyNameCaseInsensitive = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
    };

    private static readonly JsonSerializerOptions Indented = new(Compact) { WriteIndented = true };

    /// <summary>
    /// The JSON literal null deserializes to null for reference types, which becomes an exception
    /// here, so callers never receive null. The text that SerializeObject(null) returns is
    /// therefore refused.
    /// </summary>
    public T DeserializeObject<T>(string json) => JsonSerializer.Deserialize<T>(json, Compact) ?? throw new JsonException("The JSON text contains no value");

    public T DeserializeObjectFromFile<T>(string path)
    {
        using var stream = File.OpenRead(path);
        return JsonSerializer.Deserialize<T>(stream, Compact) ?? throw new JsonException($"{path} is empty");
    }

    /// <summary>
    /// The declared type is object, so the serializer writes the members of the runtime type.
    /// </summary>
    public string SerializeObject(object? obj, Formatting formatting = Formatting.None) => JsonSerializer.Serialize(obj, formatting switch
    {
        Formatting.None => Compact,
        Formatting.Indented => Indented,
        _ => throw new ArgumentOutOfRangeException(nameof(formatting)),
    });
}
