/*
 * Tints or replaces vertex colors with a blend of four corner colors. The base class turns each
 * corner's curve into a progress; ModifyVertex uses it to fade that corner from start to end
 * color, then mixes the corners by the vertex's place in the rectangle.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Ui;

namespace Screens.Widgets.MeshEffects;

public enum ColorEffectMode
{
    /// <summary>Multiplies the existing colors.</summary>
    Tint = 0,
    Replace = 1,
}

/// <summary>Fades each corner from one color to another.</summary>
public sealed class UIMeshEffectVertexColor : UIMeshEffectCorners
{
    // By default, the start colors are shown for one second.
    private static readonly AnimationCurve StartColorCurve = AnimationCurve.Linear(0f, 0f, 1f, 0f);

    /// <summary>
    /// A corner left on this curve still counts one second towards the duration, so a 0.4-second
    /// curve on another corner gives a 1-second effect, unless UseTopLeftForAll is set.
    /// </summary>
    public UIMeshEffectVertexColor() => TopLeftCurve = TopRightCurve = BottomLeftCurve = BottomRightCurve = StartColorCurve;

    public ColorEffectMode Mode { get; set; }

    public bool UseTopLeftForAll { get; set; }

    public Color TopLeftStart { get; set; } = Color.White;

    public Color TopLeftEnd { get; set; } = Color.White;

    public Color TopRightStart { get; set; } = Color.White;

    public Color TopRightEnd { get; set; } = Color.White;

    public Color BottomLeftStart { get; set; } = Color.White;

    public Color BottomLeftEnd { get; set; } = Color.White;

    public Color BottomRightStart { get; set; } = Color.White;

    public Color BottomRightEnd { get; set; } = Color.White;

    /// <summary>
    /// Must stay below the order of the whole-shape transform, because Mix compares vertex
    /// positions with the untransformed rectangle.
    /// </summary>
    internal override int Order => 2;

    private protected override bool HasOneCorner => UseTopLeftForAll;

    public override void ModifyVertex(ref UiVertex vertex, int index)
    {
        var topLeft = At(0, TopLeftStart, TopLeftEnd);
        var color = (Color32)(Color)(UseTopLeftForAll
            ? topLeft
            : Mix(
                vertex,
                topLeft,
                At(1, TopRightStart, TopRightEnd),
                At(2, BottomLeftStart, BottomLeftEnd),
                At(3, BottomRightStart, BottomRightEnd)));
        vertex.Color = Mode == ColorEffectMode.Replace ? color : color * vertex.Color;
    }

    private Vector4 At(int corner, Color start, Color end) => Vector4.Lerp(start, end, GetProgress(corner));
}
