/*
 * Pairs a shader and a blend mode with the values inherited from MaterialProperties, where the
 * colour, main texture and stencil settings are stored as ordinary properties under fixed ids.
 * Setting "_Color" by name therefore does the same as setting Color. The stencil state is
 * assembled from six of these properties when it is first read, then kept until OnChanged, which
 * the base class calls after each write, discards it.
 */
namespace Engine.Graphics;

/// <summary>A shader with its property values and a blend mode.</summary>
public sealed class Material : MaterialProperties
{
    private static readonly int ColorId = Shader.PropertyToId("_Color");
    private static readonly int MainTextureId = Shader.PropertyToId("_MainTex");
    private static readonly int StencilId = Shader.PropertyToId("_Stencil");
    private static readonly int StencilCompareId = Shader.PropertyToId("_StencilComp");
    private static readonly int StencilOperationId = Shader.PropertyToId("_StencilOp");
    private static readonly int StencilReadMaskId = Shader.PropertyToId("_StencilReadMask");
    private static readonly int StencilWriteMaskId = Shader.PropertyToId("_StencilWriteMask");
    private static readonly int ColorMaskId = Shader.PropertyToId("_ColorMask");

    /// <summary>
    /// Null until the state is first read, and again after each property change.
    /// </summary>
    private StencilState? _stencil;

    public Material(Shader shader) => Shader = shader;

    /// <summary>
    /// The property entries are copied, so later changes to one material don't reach the other, but
    /// both refer to the same shader and texture objects.
    /// </summary>
    public Material(Material source)
    {
        Shader = source.Shader;
        Blend = source.Blend;
        Name = source.Name;
        CopyFrom(source);
    }

    /// <summary>The material of everything that has no other.</summary>
    public static Material Default { get; } = new(Shader.Standard) { Name = "Default" };

    public static Material Additive { get; } = new(Shader.Standard) { Name = "Additive", Blend = BlendMode.Additive };

    public static Material Multiply { get; } = new(Shader.Standard) { Name = "Multiply", Blend = BlendMode.Multiply };

    public static Material Screen { get; } = new(Shader.Standard) { Name = "Screen", Blend = BlendMode.Screen };

    public string Name { get; set; } = "";

    public Shader Shader { get; set; }

    public BlendMode Blend { get; set; }

    /// <summary>The colour to multiply pictures by, white by default.</summary>
    public Color Color
    {
        // GetColor would return zeros for a missing value, and multiplying by those would blank
        // the picture.
        get => TryGetVector(ColorId, out var value) ? value : Color.White;
        set => SetColor(ColorId, value);
    }

    public Texture? MainTexture
    {
        get => GetTexture(MainTextureId);
        set => SetTexture(MainTextureId, value);
    }

    /// <summary>The stencil state, as set by the properties "_Stencil", "_StencilComp", "_StencilOp", the two masks and "_ColorMask".</summary>
    public StencilState Stencil => _stencil ??= ReadStencil();

    /// <summary>Copies the stencil state of another material, so that the same masks clip this one.</summary>
    public void TakeStencil(Material other)
    {
        var stencil = other.Stencil;
        // Without this, a material with no stencil properties would gain six entries just to store
        // the defaults.
        if (stencil == Stencil)
            return;
        SetInt(StencilId, stencil.Reference);
        SetInt(StencilCompareId, (int)stencil.Compare);
        SetInt(StencilOperationId, (int)stencil.Operation);
        SetInt(StencilReadMaskId, stencil.ReadMask);
        SetInt(StencilWriteMaskId, stencil.WriteMask);
        SetInt(ColorMaskId, stencil.ColorMask);
    }

    private protected override void OnChanged() => _stencil = null;

    private StencilState ReadStencil()
    {
        // Numbers outside 1 to 8 count as Always, so 0 or 9 acts like a missing property.
        var compare = Get(StencilCompareId, (int)StencilCompare.Always);
        return new StencilState(
            compare is >= 1 and <= 8 ? (StencilCompare)compare : StencilCompare.Always,
            (StencilOperation)Get(StencilOperationId, 0),
            (byte)Get(StencilId, 0),
            (byte)Get(StencilReadMaskId, 255),
            (byte)Get(StencilWriteMaskId, 255),
            (byte)Get(ColorMaskId, 15));

        // Integers are stored as floats in X; the cast drops any fraction, so 2.9 becomes 2.
        int Get(int id, int otherwise) => TryGetVector(id, out var value) ? (int)value.X : otherwise;
    }
}
