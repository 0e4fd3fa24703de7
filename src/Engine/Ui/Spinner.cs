/*
 * Draws a turning ring as a circle of flat quads, a bright arc followed by a faint rest. Each
 * update advances the phase and marks the vertices dirty, so that the mesh is populated again with
 * the arc moved on. Unscaled time drives it, so it doesn't depend on the time scale.
 */
using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>A rotating ring that shows that something is in progress.</summary>
public sealed class Spinner : Graphic
{
    private const int Pieces = 32;
    private const float TurnsPerSecond = 1f;

    private float _turn;

    /// <summary>The width of the ring, as a share of its diameter.</summary>
    public float Width { get; set; } = 0.22f;

    /// <summary>
    /// The target needs a rectangle. Half of its height is used, up to 64: a height of 100 gives
    /// 50, one of 200 gives 64.
    /// </summary>
    internal static Spinner AddTo(SceneObject target)
    {
        var spinnerObject = target.AddChild("Waiting");
        var size = Math.Min(target.Transform.Rect!.Size.Y * 0.5f, 64f);
        spinnerObject.Transform.Rect!.SizeDelta = new Vector2(size);
        spinnerObject.AddComponent<LayoutElement>().IsIgnored = true;
        var spinner = spinnerObject.AddComponent<Spinner>();
        (spinner.IsRaycastTarget, spinner.Color) = (false, new Color(0.165f, 0.1f, 0.27f));
        return spinner;
    }

    protected internal override void Update()
    {
        _turn = (_turn + Time.UnscaledDeltaTime * TurnsPerSecond) % 1f;
        SetVerticesDirty();
    }

    protected override void Populate(UiMesh mesh)
    {
        var area = RectTransform.Rect;
        var (center, outer) = (area.Center, Math.Min(area.Width, area.Height) * 0.5f);
        // Width is a share of the diameter, hence the doubling: 0.22 puts the inner edge at 0.56
        // of the radius.
        var inner = outer * (1f - Width * 2f);
        for (var i = 0; i < Pieces; i++)
        {
            // 32 * 3 / 8 makes pieces 0 to 11 bright.
            var color = (Color32)(i < Pieces * 3 / 8 ? Color : Color.WithAlpha(Color.A * 0.2f));
            var (from, to) = (Direction(i), Direction(i + 1));
            mesh.AddQuad(
                Texture2D.White, Ink.Picture, At(from * inner, color), At(from * outer, color), At(to * outer, color), At(to * inner, color));
        }

        Vector2 Direction(int piece)
        {
            // With the sine as X, a turn of 0 points up and higher pieces follow clockwise.
            var (sin, cos) = MathF.SinCos((_turn + (float)piece / Pieces) * MathF.Tau);
            return new Vector2(sin, cos);
        }

        UiVertex At(Vector2 offset, Color32 color) => new(center + offset, Vector2.Zero, color);
    }
}
