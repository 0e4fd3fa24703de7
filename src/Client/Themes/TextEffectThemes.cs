using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;

namespace Client.Themes;

public enum TextEffectThemeId
{
    Default = 0,
    Winner = 1,
    VipPass = 100,
}

/// <summary>The look of a text's letters.</summary>
public interface ITextEffectTheme : IDisposable
{
    Color VertexColor { get; }

    /// <summary>The texture over the letters, or null for plain ones.</summary>
    Texture? EffectTexture { get; }

    /// <summary>The speed at which the texture moves over the letters.</summary>
    Vector2 Speed { get; }

    Material Material { get; }

    void Initialize();
}

/// <summary>The text effects of the configuration.</summary>
public sealed record TextEffectsConfig(
    IReadOnlyList<GradientTextEffectConfig> GradientTextEffectConfigs,
    IReadOnlyList<TextureTextEffectConfig> TextureTextEffectConfigs,
    IReadOnlyList<ColorTextEffectConfig> ColorTextEffectConfigs);

public sealed record GradientTextEffectConfig(TextEffectThemeId TextEffectThemeId, Material Material, Color VertexColor, Gradient Gradient)
{
    /// <summary>In degrees.</summary>
    public float Angle { get; init; }

    public int TextureResolution { get; init; } = 256;

    public TextureWrapMode TextureWrapMode { get; init; } = TextureWrapMode.Mirror;

    public Vector2 Speed { get; init; }
}

public sealed record TextureTextEffectConfig(
    TextEffectThemeId TextEffectThemeId, Material Material, Color VertexColor, Sprite Texture, Vector2 Speed);

public sealed record ColorTextEffectConfig(TextEffectThemeId TextEffectThemeId, Material Material, Color VertexColor);

/// <summary>Letters with a colour gradient.</summary>
public sealed class GradientTextEffectTheme(GradientTextEffectConfig config) : ITextEffectTheme
{
    private Texture2D? _texture;

    public Color VertexColor => config.VertexColor;

    public Texture EffectTexture => _texture ?? throw new InvalidOperationException("GradientTextEffectTheme is not initialized");

    public Vector2 Speed => config.Speed;

    public Material Material => config.Material;

    public void Initialize() =>
        _texture ??= GradientGenerator.GetLinear(config.Gradient, config.TextureResolution, config.Angle, config.TextureWrapMode);

    public void Dispose()
    {
        _texture?.Dispose();
        _texture = null;
    }
}

/// <summary>Letters with a repeating texture.</summary>
public sealed class TextureTextEffectTheme(TextureTextEffectConfig config) : ITextEffectTheme
{
    private Texture2D? _texture;

    public Color VertexColor => config.VertexColor;

    public Texture EffectTexture
    {
        get
        {
            // Created on first use, since the atlas page of the sprite may not be loaded earlier.
            if (_texture is null)
                (_texture = config.Texture.ToTexture()).WrapMode = TextureWrapMode.Repeat;
            return _texture;
        }
    }

    public Vector2 Speed => config.Speed;

    public Material Material => config.Material;

    public void Initialize()
    {
    }

    public void Dispose()
    {
        _texture?.Dispose();
        _texture = null;
    }
}

/// <summary>Letters in one colour.</summary>
public sealed class ColorTextEffectTheme(ColorTextEffectConfig config) : ITextEffectTheme
{
    public Color VertexColor => config.VertexColor;

    public Texture? EffectTexture => null;

    public Vector2 Speed => default;

    public Material Material => config.Material;

    public void Initialize()
    {
    }

    public void Dispose()
    {
    }
}

/// <summary>Creates textures with gradients.</summary>
public static class GradientGenerator
{
    /// <summary>Creates a square texture with a linear gradient that is rotated by an angle in degrees.</summary>
    public static Texture2D GetLinear(Gradient gradient, int resolution, float angle, TextureWrapMode wrapMode)
    {
        var middle = resolution * 0.5f;
        var (sin, cos) = MathF.SinCos(angle * (MathF.PI / 180f));
        return Draw(
            gradient, resolution, resolution, wrapMode, (x, y) => (middle + (x - middle) * cos - (y - middle) * sin) / resolution);
    }

    /// <summary>Creates a texture of one row with a linear gradient.</summary>
    public static Texture2D GetLinear(Gradient gradient, int resolution) =>
        Draw(gradient, resolution, 1, TextureWrapMode.Clamp, (x, _) => (float)x / resolution);

    /// <summary>Creates a square texture with the first half of a gradient, from the middle outwards.</summary>
    public static Texture2D GetRadial(Gradient gradient, int resolution)
    {
        var middle = new Vector2(resolution * 0.5f);
        return Draw(gradient, resolution, resolution, TextureWrapMode.Clamp, (x, y) =>
            Math.Clamp(Vector2.Distance(middle, new Vector2(x, y)), 0f, Math.Max(resolution / 2 - 1, 0)) / resolution);
    }

    private static Texture2D Draw(Gradient gradient, int width, int height, TextureWrapMode wrapMode, Func<int, int, float> getTime)
    {
        var pixels = new Color32[width * height];
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = (Color32)gradient.Evaluate(getTime(i % width, i / width)) with { A = 255 };
        return new Texture2D(width, height, pixels, hasMipmaps: false) { WrapMode = wrapMode };
    }
}
