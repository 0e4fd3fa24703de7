using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;
using Formats.Skeletons;

namespace Engine.Skeletons;

/// <summary>A figure in the world. It moves by itself after all updates.</summary>
public sealed class SkeletonAnimation : Renderer
{
    private FlatPicture? _flat;
    private bool _isBeginning;

    /// <summary>Nothing is to be seen before it is set.</summary>
    [Authored(false)]
    public Skeleton? Skeleton { get; set; }

    /// <summary>Whether time passes for it. It is drawn in either case.</summary>
    public bool IsMoving { get; set; } = true;

    public Color Color { get; set; } = Color.White;

    /// <summary>Draws its shadow below everybody's feet, while it is there.</summary>
    internal SkeletonShadow? Shadow { get; set; }

    /// <summary>On an object of its own.</summary>
    public static SkeletonAnimation Create(Skeleton skeleton, string name = "Skeleton")
    {
        var animation = new SceneObject(name).AddComponent<SkeletonAnimation>();
        animation.Skeleton = skeleton;
        return animation;
    }

    /// <inheritdoc cref="Create(Skeleton, string)"/>
    public static SkeletonAnimation Create(SkeletonModel model, string name = "Skeleton") => Create(new Skeleton(model), name);

    /// <param name="batcher">Takes the units of the world.</param>
    /// <param name="skeleton">What is to be drawn.</param>
    /// <param name="world">From the figure's object to the plane of the world.</param>
    /// <param name="tint">Multiplies its colours.</param>
    /// <param name="dark">Is added where it is dark.</param>
    /// <param name="parts">What of it.</param>
    /// <param name="material">The batcher's, if it isn't the standard one. It changes the whole figure.</param>
    internal static void Draw(
        Batcher batcher, Skeleton skeleton, in Matrix3x2 world, Color32 tint, Color32 dark, SkeletonParts parts, Material? material = null)
    {
        var model = skeleton.Model;
        var place = skeleton.ToSkeleton * world;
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
            // Neither hits nor frost colour the ground.
            var color = (isShadow ? Color32.White : tint) with { A = (byte)(tint.A * piece.Fade + 0.5f) };
            batcher.Quad(
                model.Texture,
                Vector2.Transform(piece.Corner, place),
                Vector2.TransformNormal(piece.Right, place),
                Vector2.TransformNormal(piece.Up, place),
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

    /// <summary>Lets its next frame show how its clips begin, however long that frame takes: a flash is over in the one after it.</summary>
    internal void Begin() => _isBeginning = true;

    protected internal override Rect Measure(in Matrix3x2 world) =>
        Skeleton is null ? new Rect(world.M31, world.M32, 0f, 0f) : Skeleton.Bounds.Transform(world);

    protected internal override void OnDestroy()
    {
        _flat?.Dispose();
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
            _flat?.Dispose();
            if (tint.A > 0)
                Draw(batcher, Skeleton, world, tint, Dark, parts, Material);
            return;
        }
        // Its parts lie over each other, and what is behind would shine through.
        _flat ??= new FlatPicture();
        _flat.Draw(batcher, Skeleton, world, tint, Dark, parts);
    }
}

[Flags]
internal enum SkeletonParts
{
    Shadow = 1,
    Body = 2,
    All = 3,
}
