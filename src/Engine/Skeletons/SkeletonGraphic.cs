using System.Numerics;
using Engine.Graphics;
using Engine.Ui;
using Formats.Skeletons;

namespace Engine.Skeletons;

/// <summary>Draws a figure on a canvas, at the pivot of its rectangle.</summary>
public sealed class SkeletonGraphic : Graphic
{
    /// <summary>The same as for pictures: what is one unit large in the world is drawn 100 units large on a canvas.</summary>
    private const float UnitsPerWorldUnit = 100f;

    private Skeleton? _skeleton;

    /// <summary>The figure. Nothing is drawn until it is set.</summary>
    [Authored(false)]
    public Skeleton? Skeleton
    {
        get => _skeleton;
        set => Change(ref _skeleton, value);
    }

    /// <summary>The material of pieces that add light.</summary>
    public Material AdditiveMaterial { get; set; } = Material.Additive;

    /// <summary>The material of pieces that darken the background.</summary>
    public Material MultiplyMaterial { get; set; } = Material.Multiply;

    /// <summary>The material of pieces that add light without overexposing the background.</summary>
    public Material ScreenMaterial { get; set; } = Material.Screen;

    /// <summary>The bounding rectangle of all visible parts, in canvas units.</summary>
    public Rect Shape => _skeleton?.Bounds.Transform(Matrix3x2.CreateScale(UnitsPerWorldUnit)) ?? default;

    /// <summary>Creates an object that draws a figure.</summary>
    public static SkeletonGraphic Create(Skeleton skeleton, string name = "Skeleton")
    {
        var graphic = new SceneObject(name).AddComponent<SkeletonGraphic>();
        graphic.IsRaycastTarget = false;
        graphic.Skeleton = skeleton;
        return graphic;
    }

    /// <summary>Advances the animation. With 0 seconds, it just shows changes of the figure immediately.</summary>
    public void Advance(float seconds)
    {
        _skeleton?.Advance(seconds);
        SetVerticesDirty();
    }

    protected internal override void Animate() => Advance(Time.DeltaTime);

    protected override void Populate(UiMesh mesh)
    {
        if (_skeleton is null)
            return;
        var (model, toGraphic) = (_skeleton.Model, _skeleton.ToSkeleton * Matrix3x2.CreateScale(UnitsPerWorldUnit));
        foreach (ref readonly var piece in _skeleton.Pieces)
        {
            var kind = model.Data.Pieces[piece.Index].Kind;
            var tint = kind == PieceKind.Shadow ? new Color(1f, 1f, 1f, Color.A) : Color;
            var color = (Color32)(tint * new Color(1f, 1f, 1f, piece.Fade));
            var corner = Vector2.Transform(piece.Corner, toGraphic);
            var right = Vector2.TransformNormal(piece.Right, toGraphic);
            var up = Vector2.TransformNormal(piece.Up, toGraphic);
            var uv = model.Places[piece.Index];
            mesh.AddQuad(
                model.Texture,
                Ink.Picture,
                new UiVertex(corner, new Vector2(uv.X, uv.Y), color),
                new UiVertex(corner + up, new Vector2(uv.X, uv.W), color),
                new UiVertex(corner + up + right, new Vector2(uv.Z, uv.W), color),
                new UiVertex(corner + right, new Vector2(uv.Z, uv.Y), color),
                kind switch
                {
                    PieceKind.Additive => AdditiveMaterial,
                    PieceKind.Multiply => MultiplyMaterial,
                    PieceKind.Screen => ScreenMaterial,
                    _ => null,
                });
        }
    }
}
