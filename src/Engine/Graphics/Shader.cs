using System.Collections.Concurrent;
using System.Numerics;

namespace Engine.Graphics;

/// <summary>
/// A shader, identified by its name. Each file in a subfolder of "Shaders" is one. Simple shaders are only names for the standard shader,
/// because draws with the same shader can be merged.
/// </summary>
public sealed class Shader
{
    // Names for the standard shader, which covers pictures, text and strokes in vertex colours.
    private static readonly string[] StandardNames =
        ["Sprites/Default", "ShapeRenderer/Stroke", "Skeleton/Tint", "Skeleton/Plain", "UI/Default", "Text/Default"];

    private const string Folder = "Shaders/";
    private const string Ending = ".glsl";

    private static readonly ConcurrentDictionary<string, int> PropertyIds = new();
    private static readonly Dictionary<string, Shader> Shaders = [];

    private readonly string _source;
    private readonly ShaderProgram?[] _programs = new ShaderProgram?[BitOperations.Log2(Batcher.MaxTextures) + 1];

    /// <param name="name">The name for log messages.</param>
    /// <param name="source">GLSL code; Common.glsl describes what it has to define.</param>
    public Shader(string name, string source)
    {
        Name = name;
        _source = source;
    }

    /// <summary>The shader for pictures, text and strokes.</summary>
    public static Shader Standard { get; } = new("Standard", ReadSource("Standard")!);

    // Software renderers execute the whole shader for every pixel, so they get variants without the parts that a texture doesn't need.
    private static readonly Shader Pictures = new("Pictures", "#define ONLY_PICTURES\n" + ReadSource("Standard"));
    private static readonly Shader TintedPictures = new("Tinted pictures", "#define ONLY_TINTED_PICTURES\n" + ReadSource("Standard"));
    private static readonly Shader Letters = new("Letters", "#define ONLY_TEXT\n" + ReadSource("Standard"));
    private static readonly Shader Shapes = new("Shapes", "#define ONLY_SHAPES\n" + ReadSource("Standard"));

    private static readonly Shader Flat = new("Flat", "#define ONLY_COLOR\n" + ReadSource("Standard"));

    /// <summary>Returns the simplest variant of the standard shader for a draw with a single texture.</summary>
    internal static Shader StandardFor(Texture texture, bool hasDark) =>
        texture is GlyphPage ? Letters
        : texture == Texture2D.White ? Shapes
        : texture == Texture2D.Plain ? Flat
        : hasDark ? TintedPictures : Pictures;

    /// <summary>The standard shader for masks. It discards transparent pixels, so that they don't become part of the mask.</summary>
    public static Shader Mask { get; } = new("Mask", "#define MASK\n" + ReadSource("Standard"));

    /// <summary>The replacement for missing and broken shaders.</summary>
    public static Shader Missing { get; } = new("Missing", ReadSource("Missing")!);

    /// <summary>The names of the shader files in subfolders, such as "UI/ButtonFlare".</summary>
    internal static IEnumerable<string> Names => typeof(Shader).Assembly.GetManifestResourceNames()
        .Where(static name => name.StartsWith(Folder, StringComparison.Ordinal))
        .Select(static name => name[Folder.Length..^Ending.Length])
        .Where(static name => name.Contains('/'));

    public string Name { get; }

    /// <summary>Whether the shader is compiled, which happens when it is first used.</summary>
    internal bool IsBuilt => _programs.Any(static program => program is not null);

    /// <summary>Returns a shader by name. If there is none, logs an error and returns <see cref="Missing"/>.</summary>
    public static Shader Find(string name)
    {
        lock (Shaders)
        {
            if (Shaders.TryGetValue(name, out var shader))
                return shader;
            if (StandardNames.Contains(name))
            {
                shader = Standard;
            }
            else if (ReadSource(name) is { } source)
            {
                shader = new Shader(name, source);
            }
            else
            {
                GraphicsLog.ErrorOnce($"Shader {name} wasn't found.");
                shader = Missing;
            }
            return Shaders[name] = shader;
        }
    }

    public static int PropertyToId(string name)
    {
        if (PropertyIds.TryGetValue(name, out var existingId))
            return existingId;
        lock (PropertyIds)
            return PropertyIds.GetOrAdd(name, PropertyIds.Count);
    }

    /// <summary>Returns the program for draws with this many textures, compiling it on first use.</summary>
    internal ShaderProgram Program(int textureCount)
    {
        var size = BitOperations.Log2((uint)textureCount * 2 - 1);
        return _programs[size] ??= Build(1 << size);
    }

    private static string? ReadSource(string name)
    {
        using var stream = typeof(Shader).Assembly.GetManifestResourceStream(Folder + name + Ending);
        if (stream is null)
            return null;
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd();
    }

    private ShaderProgram Build(int slots)
    {
        var program = ShaderProgram.TryBuild(ReadSource("Common")!, _source, ReadSource("Main")!, slots, out var error);
        if (program is not null)
            return program;
        if (this == Missing)
            throw new InvalidOperationException($"Shaders can't be built here: {error}");
        GraphicsLog.ErrorOnce($"Shader {Name} can't be built: {error}");
        return Missing.Program(slots);
    }
}
