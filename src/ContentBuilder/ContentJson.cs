/*
 * Sets up how System.Text.Json reads the game design into typed objects, with Options as the entry
 * point. Its converters turn lists of numbers into vectors, rectangles and polygons, and choose
 * the concrete class where a field is declared with a family base. They call the serializer again
 * with the same options, so nested values follow the same rules. Only reading is supported, and
 * Write throws in each converter.
 */
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Game.Common.Base;
using Game.Common.Protocol;

namespace ContentBuilder;

/// <summary>How the types of the game design stand in JSON.</summary>
internal static class ContentJson
{
    /// <summary>
    /// A field that the target type doesn't have is an error here, so a misspelled name stops the
    /// reading instead of being ignored.
    /// </summary>
    public static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters =
        {
            new JsonStringEnumConverter(),
            new ArrayConverter<Vector2>(2, static values => new Vector2(values[0], values[1])),
            new ArrayConverter<Rect>(4, static values => new Rect(values[0], values[1], values[2], values[3])),
            new PolygonConverter(),
            new FamilyConverterFactory(),
        },
    };

    /// <summary>Short values as plain lists of numbers.</summary>
    private sealed class ArrayConverter<T>(int count, Func<float[], T> create) : JsonConverter<T>
    {
        public override T Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            JsonSerializer.Deserialize<float[]>(ref reader, options) is { } values && values.Length == count
                ? create(values)
                : throw new JsonException($"{count} numbers are expected");

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    private sealed class PolygonConverter : JsonConverter<Polygon>
    {
        /// <summary>
        /// Each point passes through the Vector2 converter and needs exactly two numbers: [[0, 0],
        /// [2, 0], [1, 3]] gives three points.
        /// </summary>
        public override Polygon Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            new(JsonSerializer.Deserialize<Vector2[]>(ref reader, options) ?? []);

        public override void Write(Utf8JsonWriter writer, Polygon value, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    /// <summary>For a base with several classes the field "Is" tells which one is meant.</summary>
    private sealed class FamilyConverterFactory : JsonConverterFactory
    {
        /// <summary>
        /// Inherited attributes don't count. A concrete class without an attribute of its own is
        /// read in the default way, which keeps FamilyConverter from calling itself again.
        /// </summary>
        public override bool CanConvert(Type typeToConvert) => typeToConvert.IsDefined(typeof(ProtoFamilyAttribute), false);

        public override JsonConverter CreateConverter(Type typeToConvert, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(FamilyConverter<>).MakeGenericType(typeToConvert))!;
    }

    private sealed class FamilyConverter<T> : JsonConverter<T>
        where T : class
    {
        private const string Discriminator = "Is";

        private static readonly Dictionary<string, Type> Classes = FindClasses();

        public override T Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
        {
            // The whole object is parsed first, because "Is" can stand after other fields.
            var fields = JsonNode.Parse(ref reader)!.AsObject();
            if (!fields.Remove(Discriminator, out var named) || !Classes.TryGetValue(named!.GetValue<string>(), out var type))
                throw new JsonException($"\"{Discriminator}\" must be one of {string.Join(", ", Classes.Keys)}");
            // "Is" has been removed by now. Left in, it would be rejected as an unmapped field.
            return (T)fields.Deserialize(type, options)!;
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => throw new NotSupportedException();

        private static Dictionary<string, Type> FindClasses()
        {
            var children = (IReadOnlyList<Type>)typeof(T).GetProperty("Children", BindingFlags.Public | BindingFlags.Static)!.GetValue(null)!;
            // The name of a class is the text of its ClassType, which needs an instance to be
            // read. Each child must therefore have a parameterless constructor, and two equal
            // names would throw.
            return children.ToDictionary(static type => type.GetProperty("ClassType")!.GetValue(Activator.CreateInstance(type))!.ToString()!);
        }
    }
}
