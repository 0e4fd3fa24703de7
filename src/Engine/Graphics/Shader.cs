using System.Collections.Concurrent;
using System.Numerics;

namespace Engine.Graphics;

/// <summary>
/// A way to colour triangles, known by name. Each file below "Shaders" is one; the simple ones share the standard shader,
/// because what is drawn with one shader goes out in one draw.
/// </summary>
public sealed class Shader
{
    // Pictures, text and strokes in vertex colours need nothing more.
    private static readonly string[] StandardNames =
        ["Sprites/Default", "ShapeRenderer/Stroke", "Skeleton/Tint", "Skeleton/Plain", "UI/Default", "Text/Default"];

    private const string Folder = "Shaders/";
    private const string Ending = ".glsl";

    private static readonly ConcurrentDictionary<string, int> PropertyIds = new();
    private static readonly List<string> PropertyNames = [];
    private static readonly Dictionary<string, Shader> Known = [];

    private readonly string _source;
    private readonly ShaderProgram?[] _programs = new ShaderProgram?[BitOperations.Log2(Batcher.MaxTextures) + 1];

    /// <param name="name">The name for log lines.</param>
    /// <param name="source">GLSL as described at the head of the common part.</param>
    public Shader(string name, string source)
    {
        Name = name;
        _source = source;
    }

    /// <summary>The shader that most things share.</summary>
    public static Shader Standard { get; } = new("Standard", ReadSource("Standard")!);

    // Software renderers run all of a shader for every pixel, so they get the part that a texture needs.
    private static readonly Shader Pictures = new("Pictures", "#define ONLY_PICTURES\n" + ReadSource("Standard"));
    private static readonly Shader TintedPictures = new("Tinted pictures", "#define ONLY_TINTED_PICTURES\n" + ReadSource("Standard"));
    private static readonly Shader Letters = new("Letters", "#define ONLY_TEXT\n" + ReadSource("Standard"));
    private static readonly Shader Shapes = new("Shapes", "#define ONLY_SHAPES\n" + ReadSource("Standard"));

    private static readonly Shader Flat = new("Flat", "#define ONLY_COLOR\n" + ReadSource("Standard"));

    /// <summary>The part of the standard shader for what is drawn with one texture.</summary>
    internal static Shader StandardFor(Texture texture, bool hasDark) =>
        texture is GlyphPage ? Letters
        : texture == Texture2D.White ? Shapes
        : texture == Texture2D.Plain ? Flat
        : hasDark ? TintedPictures : Pictures;

    /// <summary>The standard shader for masks, which leaves out what has no colour.</summary>
    public static Shader Mask { get; } = new("Mask", "#define MASK\n" + ReadSource("Standard"));

    /// <summary>What stands for a shader that is missing or broken.</summary>
    public static Shader Missing { get; } = new("Missing", ReadSource("Missing")!);

    /// <summary>Those that can be found, but for the standard one. They lie in folders of their own.</summary>
    internal static IEnumerable<string> Names => typeof(Shader).Assembly.GetManifestResourceNames()
        .Where(static name => name.StartsWith(Folder, StringComparison.Ordinal))
        .Select(static name => name[Folder.Length..^Ending.Length])
        .Where(static name => name.Contains('/'));

    public string Name { get; }

    /// <summary>Something has been drawn with it.</summary>
    internal bool IsBuilt => _programs.Any(static program => program is not null);

    /// <summary>The shader of a name; a missing one gives <see cref="Missing"/> and a log line.</summary>
    public static Shader Find(string name)
    {
        lock (Known)
        {
            if (Known.TryGetValue(name, out var shader))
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
            return Known[name] = shader;
        }
    }

    public static int PropertyToId(string name)
    {
        if (PropertyIds.TryGetValue(name, out var known))
            return known;
        lock (PropertyNames)
        {
            return PropertyIds.GetOrAdd(name, static added =>
            {
                PropertyNames.Add(added);
                return PropertyNames.Count - 1;
            });
        }
    }

    internal static string PropertyName(int id)
    {
        lock (PropertyNames)
            return PropertyNames[id];
    }

    /// <summary>The program that serves at least so many textures in one draw.</summary>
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
