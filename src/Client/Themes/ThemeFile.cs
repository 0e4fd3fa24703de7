/*
 * Turns the JSON of the designers into the configurations of colours and text effects, in two
 * steps. Parse deserializes and checks the text without needing shaders or sprites, and Create
 * then looks those up and builds the configurations. Open runs Parse at once and leaves Create to
 * the first access of the Lazy, while Read runs both at once. Since Parse rejects texts with both
 * a gradient and a texture, Create puts each text into exactly one of its three lists.
 */
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using Engine.Graphics;
using Engine.Rendering;

namespace Client.Themes;

/// <summary>Reads the themes that designers have configured in "themes.json".</summary>
public static class ThemeFile
{
    /// <summary>
    /// Comments and trailing commas are accepted, but unknown or repeated properties throw, so that
    /// a misspelt name is reported instead of being ignored.
    /// </summary>
    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNameCaseInsensitive = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        AllowDuplicateProperties = false,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new ColorConverter(), new JsonStringEnumConverter() },
    };

    /// <summary>Parses the file at once, so that errors are reported before the game starts. The sprites are looked up later.</summary>
    public static Lazy<(ColorThemesConfig Colors, TextEffectsConfig Texts)> Open(string path)
    {
        try
        {
            var file = Parse(File.ReadAllText(path));
            return new(() => Create(file));
        }
        catch (JsonException exception)
        {
            var line = exception.LineNumber is { } number ? $", line {number + 1}" : "";
            throw new InvalidOperationException($"{path}{line}: {exception.Message}", exception);
        }
    }

    /// <summary>Reads themes from JSON. Most errors are thrown as <see cref="JsonException"/>, if possible with their position.</summary>
    public static (ColorThemesConfig Colors, TextEffectsConfig Texts) Read(string json) => Create(Parse(json));

    private static Themes Parse(string json)
    {
        // Deserialize returns null when the JSON is the literal null.
        var file = JsonSerializer.Deserialize<Themes>(json, Options) ?? throw new JsonException("The file is empty");
        if (!file.Texts.ContainsKey(TextEffectThemeId.Default))
            throw new JsonException("TextEffectsConfig must contain Default TextEffectThemeId");
        // If no pair matches, FirstOrDefault returns a default pair, whose Value is null. The
        // outer pattern tests Value to tell that from a match.
        if (file.Texts.FirstOrDefault(static pair => pair.Value is { Gradient: not null, Texture: not null }) is { Value: not null } both)
            throw new JsonException($"{both.Key} has a gradient and a texture");
        // Without this check, each screen with such a text would fail.
        if (file.Texts.FirstOrDefault(static pair => pair.Value.Speed.Length != 2) is { Value: not null } moving)
            throw new JsonException($"the Speed of {moving.Key} needs two numbers");
        return file;
    }

    private static (ColorThemesConfig Colors, TextEffectsConfig Texts) Create(Themes file) => (
        new ColorThemesConfig([.. file.Colors.Select(static pair => new ColorThemeSettings(pair.Key, pair.Value))]),
        new TextEffectsConfig(
            [.. file.Texts.Where(static pair => pair.Value.Gradient is not null).Select(static pair => pair.Value.ToGradient(pair.Key))],
            [.. file.Texts.Where(static pair => pair.Value.Texture is not null).Select(static pair => pair.Value.ToTexture(pair.Key))],
            [
                .. file.Texts.Where(static pair => pair.Value is { Gradient: null, Texture: null })
                    .Select(static pair => new ColorTextEffectConfig(pair.Key, Material.Default, pair.Value.Color)),
            ]));

    private sealed record Themes(Dictionary<ColorThemeCode, ColorTheme> Colors, Dictionary<TextEffectThemeId, TextTheme> Texts);

    /// <summary>
    /// Properties that the JSON omits keep their defaults, so an empty object gives plain white
    /// letters.
    /// </summary>
    private sealed record TextTheme
    {
        public Color Color { get; init; } = Color.White;

        /// <summary>Colours by their positions from 0 to 1.</summary>
        public Dictionary<float, Color>? Gradient { get; init; }

        /// <summary>The name of a sprite, as an alternative to a gradient.</summary>
        public string? Texture { get; init; }

        public float Angle { get; init; }

        /// <summary>
        /// Parse has checked that there are two numbers, X and Y, so the methods below can index
        /// them.
        /// </summary>
        public float[] Speed { get; init; } = [0f, 0f];

        public TextureTextEffectConfig ToTexture(TextEffectThemeId id) =>
            new(id, new Material(Shader.Find("Text/Face")), Color, SpriteLibrary.Find(Texture!), new Vector2(Speed[0], Speed[1]));

        /// <summary>
        /// Resolution and wrap mode can't be set in the JSON, so they stay at 256 and Mirror. The
        /// entries of the dictionary become the pairs of position and colour.
        /// </summary>
        public GradientTextEffectConfig ToGradient(TextEffectThemeId id) => new(
            id,
            new Material(Shader.Find("Text/Face")),
            Color,
            new Gradient([.. Gradient!.Select(static key => (key.Key, key.Value))]))
        {
            Angle = Angle,
            Speed = new Vector2(Speed[0], Speed[1]),
        };
    }

    private sealed class ColorConverter : JsonConverter<Color>
    {
        /// <summary>
        /// Throwing a JsonException lets Open report a bad colour with the path of the file.
        /// </summary>
        public override Color Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            Color.TryParseHtml(reader.GetString(), out var color) ? color : throw new JsonException($"\"{reader.GetString()}\" is no colour");

        public override void Write(Utf8JsonWriter writer, Color value, JsonSerializerOptions options) => throw new NotSupportedException();
    }
}
