using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Screens.Resources;
using Screens.Skeletons;

namespace KrobleView;

/// <summary>The point of a picture that is placed at the position of its object.</summary>
public enum SpriteAlignment
{
    Center,
    TopLeft,
    TopCenter,
    TopRight,
    LeftCenter,
    RightCenter,
    BottomLeft,
    BottomCenter,
    BottomRight,
}

/// <summary>Creates parts of a match's scene that have no template.</summary>
public static class GraphicManager
{
    // The distance from the edge of the ground to the middle of the fog, the width of the fog, and its additional length, in units.
    private const float FogDistance = 2.56f;
    private const float FogWidth = 10.24f;
    private const float FogOverhang = 20f;

    private static readonly Vector2 Centre = new(0.5f);

    /// <summary>Moves the renderer so that a point of the sprite, given relative to its size, is at the parent's position.</summary>
    public static void SetPivot(SpriteRenderer renderer, Vector2 pivotRelative)
    {
        if (renderer.Sprite is not { } sprite)
            return;
        var offset = (sprite.Pivot / sprite.Rect.Size - pivotRelative) * sprite.Size;
        renderer.Transform.LocalPosition = new Vector3(offset, 0f);
    }

    public static SpriteRenderer CreateRectangleSprite(Sprite whiteSprite)
    {
        var renderer = new SceneObject("shadow").AddComponent<SpriteRenderer>();
        renderer.Sprite = whiteSprite;
        renderer.Color = new Color(132f / 255f, 132f / 255f, 126f / 255f);
        renderer.SortingOrder = 100;
        return renderer;
    }

    /// <summary>Creates an instance of a loaded effect.</summary>
    public static Transform CreateFxById(IResourcesLocator resources, string resourceId) =>
        resources.Get<SceneObject>(resourceId) is { } template
            ? template.Instantiate().Transform
            : throw new InvalidOperationException($"Prefab with ResourceId {resourceId} wasn't found");

    /// <summary>Creates a figure whose resources are loaded. The caller has to release its descriptor and dispose it.</summary>
    public static bool TryCreateSkeleton(
        ISkeltaSkeletonManager manager, string resourceId, float scale, [NotNullWhen(true)] out StaticSkeltaSkeletonBuilderResult? result)
    {
        var descriptor = StaticSkeltaSkeletonDescriptor.FromResourceId(resourceId, isForUIs: false, scale, fitInRect: false);
        result = manager.TryCreateNow(descriptor, out var built) ? built as StaticSkeltaSkeletonBuilderResult : null;
        if (result is null)
            manager.Release(descriptor);
        return result is not null;
    }

    public static void AttachSprite(SceneObject parent, SpriteRenderer renderer, Vector2 pivotRelative)
    {
        renderer.Transform.SetParent(parent.Transform, keepWorld: false);
        SetPivot(renderer, pivotRelative);
    }

    public static SpriteRenderer AttachSprite(IResourcesLocator resources, SceneObject parent, SpriteInfo sprite, Vector2? pivotRelative = null)
    {
        var renderer = CreateSpriteRenderer(resources, sprite);
        AttachSprite(parent, renderer, pivotRelative ?? Centre);
        return renderer;
    }

    public static SpriteRenderer CreateSpriteRenderer(IResourcesLocator resources, SpriteInfo sprite) =>
        CreateSpriteRenderer(resources.GetSprite(sprite.Atlas, sprite.Sprite));

    public static SpriteRenderer CreateSpriteRenderer(Sprite sprite)
    {
        var renderer = new SceneObject(sprite.Name).AddComponent<SpriteRenderer>();
        renderer.Sprite = sprite;
        if (sprite.IsTile)
            renderer.DrawMode = SpriteDrawMode.Tiled;
        return renderer;
    }

    /// <summary>Creates a rectangle that shows a whole texture.</summary>
    public static MeshRenderer CreateQuad(string name, Vector2 size, SpriteAlignment pivot)
    {
        var min = -size * PivotOf(pivot);
        var max = min + size;
        var mesh = new Mesh { Name = name };
        mesh.Set(
            [min, new Vector2(max.X, min.Y), new Vector2(min.X, max.Y), max],
            [Vector2.Zero, Vector2.UnitX, Vector2.UnitY, Vector2.One],
            [0, 2, 1, 2, 3, 1]);
        var renderer = new SceneObject(name).AddComponent<MeshRenderer>();
        renderer.Mesh = mesh;
        return renderer;
    }

    /// <param name="parent">The parent of the ground.</param>
    /// <param name="texture">The texture, which is tiled if its wrap mode is <see cref="TextureWrapMode.Repeat"/>.</param>
    /// <param name="resolution">The size of the ground in pixels, independent of the texture's size.</param>
    /// <param name="pixelPerUnit">The number of pixels per unit.</param>
    public static MeshRenderer CreateHugeBackground(Transform parent, Texture2D texture, Vector2 resolution, float pixelPerUnit)
    {
        var isTiled = texture.WrapMode == TextureWrapMode.Repeat;
        var material = new Material(isTiled ? Shader.Find("Unlit/TilingShader") : Shader.Standard) { MainTexture = texture };
        if (isTiled)
        {
            material.SetFloat("_ScaleX", 0.25f);
            material.SetFloat("_ScaleY", 0.33f);
        }
        var back = CreateQuad("huge_back", resolution / pixelPerUnit, SpriteAlignment.Center);
        back.Material = material;
        back.Transform.SetParent(parent);
        return back;
    }

    /// <summary>Copies the ground outside of the arena to a layer above the puddles, since it contains the fence.</summary>
    public static MeshRenderer CreateSurroundings(MeshRenderer ground, Rect arena)
    {
        var groundArea = ground.Bounds;
        float[] columns = [groundArea.X, arena.X, arena.XMax, groundArea.XMax];
        float[] rows = [groundArea.Y, arena.Y, arena.YMax, groundArea.YMax];
        var corners = new Vector2[16];
        var uvs = new Vector2[16];
        var triangles = new List<int>();
        for (var i = 0; i < corners.Length; i++)
        {
            var (row, column) = Math.DivRem(i, 4);
            corners[i] = new Vector2(columns[column], rows[row]);
            uvs[i] = (corners[i] - groundArea.Min) / groundArea.Size;
            if (row < 3 && column < 3 && (row, column) != (1, 1))
                triangles.AddRange([i, i + 4, i + 1, i + 4, i + 5, i + 1]);
        }
        var mesh = new Mesh { Name = "surroundings" };
        mesh.Set(corners, uvs, triangles.ToArray());
        var renderer = new SceneObject(mesh.Name).AddComponent<MeshRenderer>();
        (renderer.Mesh, renderer.Material) = (mesh, ground.Material);
        renderer.Transform.SetParent(ground.Transform);
        return renderer;
    }

    /// <summary>Creates fog along the four edges of the ground, which is centred in the world.</summary>
    public static SceneObject CreateBorderFog(MeshRenderer hugeBack, SceneObject fogTemplate)
    {
        var ground = hugeBack.Bounds;
        var borders = new SceneObject("borders");
        Add(new Vector2(ground.Min.X - FogDistance, 0f), 180f, ground.Height);
        Add(new Vector2(ground.XMax + FogDistance, 0f), 0f, ground.Height);
        Add(new Vector2(0f, ground.YMax + FogDistance), 90f, ground.Width);
        Add(new Vector2(0f, ground.Min.Y - FogDistance), -90f, ground.Width);
        return borders;

        void Add(Vector2 position, float angle, float length)
        {
            var fog = fogTemplate.Instantiate();
            fog.SetActive(true);
            fog.Transform.Position = new Vector3(position, 0f);
            fog.Transform.LocalAngle = angle;
            fog.Transform.SetParent(borders.Transform);
            if (fog.GetComponentInChildren<SpriteRenderer>() is { } renderer)
                renderer.Size = new Vector2(FogWidth, length + FogOverhang);
        }
    }

    private static Vector2 PivotOf(SpriteAlignment pivot) => pivot switch
    {
        SpriteAlignment.Center => Centre,
        SpriteAlignment.TopLeft => new Vector2(0f, 1f),
        SpriteAlignment.TopCenter => new Vector2(0.5f, 1f),
        SpriteAlignment.TopRight => Vector2.One,
        SpriteAlignment.LeftCenter => new Vector2(0f, 0.5f),
        SpriteAlignment.RightCenter => new Vector2(1f, 0.5f),
        SpriteAlignment.BottomLeft => Vector2.Zero,
        SpriteAlignment.BottomCenter => new Vector2(0.5f, 0f),
        SpriteAlignment.BottomRight => Vector2.UnitX,
        _ => throw new ArgumentOutOfRangeException(nameof(pivot)),
    };
}
