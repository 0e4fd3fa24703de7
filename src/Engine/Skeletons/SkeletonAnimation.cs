using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;
using Formats.Skeletons;

namespace Engine.Skeletons;

/// <summary>Draws a figure in the world and animates it, after all updates.</summary>
public sealed class SkeletonAnimation : Renderer
{
    private TranslucentFigure? _translucentFigure;
    private bool _isBeginning;

    /// <summary>The figure. Nothing is drawn until it is set.</summary>
    [Authored(false)]
    public Skeleton? Skeleton { get; set; }

    /// <summary>Whether the animation runs. The figure is drawn in either case.</summary>
    public bool IsMoving { get; set; } = true;

    public Color Color { get; set; } = Color.White;

    /// <summary>The component that draws the figure's shadow below all figures, if there is one.</summary>
    internal SkeletonShadow? Shadow { get; set; }

    /// <summary>Creates an object that draws a figure.</summary>
    public static SkeletonAnimation Create(Skeleton skeleton, string name = "Skeleton")
    {
        var animation = new SceneObject(name).AddComponent<SkeletonAnimation>();
        animation.Skeleton = skeleton;
        return animation;
    }

    /// <inheritdoc cref="Create(Skeleton, string)"/>
    public static SkeletonAnimation Create(SkeletonModel model, string name = "Skeleton") => Create(new Skeleton(model), name);

    /// <param name="batcher">The batcher, in world units.</param>
    /// <param name="skeleton">The figure to draw.</param>
    /// <param name="world">The transformation from the figure's object to the world.</param>
    /// <param name="tint">The colour to multiply the figure's colours by.</param>
    /// <param name="dark">The colour that black parts get.</param>
    /// <param name="parts">The parts to draw.</param>
    /// <param name="material">The batcher's current material if it applies to the whole figure; null for the standard ones.</param>
    internal static void Draw(
        Batcher batcher, Skeleton skeleton, in Matrix3x2 world, Color32 tint, Color32 dark, SkeletonParts parts, Material? material = null)
    {
        var model = skeleton.Model;
        var toWorld = skeleton.ToSkeleton * world;
        foreach (ref readonly var piece in skeleton.Pieces)
        {
            var kind = model.Data.Pieces[piece.Index].Kind;
            var isShadow = kind == PieceKind.Shadow;
            if ((parts & (isShadow ? SkeletonParts.Shadow : SkeletonParts.Body)) == 0)
                continue;
            if (material is null)
            {
                batcher.SetMaterial(kind switch
                {
                    PieceKind.Multiply => Material.Multiply,
                    PieceKind.Screen => Material.Screen,
                    _ => null,
                });
            }
            // Tints, as after a hit, don't apply to the shadow on the ground.
            var color = (isShadow ? Color32.White : tint) with { A = (byte)(tint.A * piece.Fade + 0.5f) };
            batcher.Quad(
                model.Texture,
                Vector2.Transform(piece.Corner, toWorld),
                Vector2.TransformNormal(piece.Right, toWorld),
                Vector2.TransformNormal(piece.Up, toWorld),
                model.Places[piece.Index],
                color,
                kind == PieceKind.Additive ? Ink.Additive : Ink.Picture,
                isShadow ? default : dark);
        }
    }

    protected internal override void Animate()
    {
        if (!IsMoving)
            return;
        Skeleton?.Advance(_isBeginning ? 0f : Time.DeltaTime);
        _isBeginning = false;
    }

    /// <summary>Makes the next frame show the start of the clips. Without this, a short flash could be over before a long frame is drawn.</summary>
    internal void Begin() => _isBeginning = true;

    protected internal override Rect Measure(in Matrix3x2 world) =>
        Skeleton is null ? new Rect(world.M31, world.M32, 0f, 0f) : Skeleton.Bounds.Transform(world);

    protected internal override void OnDestroy()
    {
        _translucentFigure?.Dispose();
        base.OnDestroy();
    }

    protected override void Draw(Batcher batcher, in Matrix3x2 world)
    {
        if (Skeleton is null)
            return;
        var tint = Tint(Color);
        var parts = Shadow is null ? SkeletonParts.All : SkeletonParts.Body;
        if (tint.A is 0 or 255 || Material is not null)
        {
            _translucentFigure?.Dispose();
            if (tint.A > 0)
                Draw(batcher, Skeleton, world, tint, Dark, parts, Material);
            return;
        }
        // The parts of the figure overlap, so covered ones would show through.
        _translucentFigure ??= new TranslucentFigure();
        _translucentFigure.Draw(batcher, Skeleton, world, tint, Dark, parts);
    }
}

[Flags]
internal enum SkeletonParts
{
    Shadow = 1,
    Body = 2,
    All = 3,
}
