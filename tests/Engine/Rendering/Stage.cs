/*
 * Sets up a scene for rendering tests, photographs it and clears it away. Objects made through Add
 * or Square are remembered until Dispose. Shoot renders the world into the camera's texture and
 * returns the picture, so changes must be made before it.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Tests.Window;

namespace Engine.Tests.Rendering;

/// <summary>A small world, 100 units wide and high with (0, 0) at its bottom left, and a camera that sees all of it.</summary>
internal sealed class Stage : IDisposable
{
    /// <summary>
    /// One pixel per unit makes the sprite one unit wide, so the scale of a square is its size.
    /// </summary>
    private static readonly Sprite Dot = new("Dot", Texture2D.White, new Rect(0, 0, 1, 1), new Vector2(0.5f), 1f);

    private readonly List<SceneObject> _objects = [];

    public Stage(int size = 200)
    {
        Camera = Add<Camera>(new Vector2(50, 50));
        // This is half the visible height: 50 units up and down from the centre at (50, 50).
        Camera.OrthographicSize = 50;
        Camera.TargetTexture = new RenderTexture(size, size);
    }

    public Camera Camera { get; }

    public T Add<T>(Vector2 position, Transform? parent = null)
        where T : Component, new()
    {
        var added = new SceneObject(typeof(T).Name);
        // The parent is set first, so the position is relative to it.
        if (parent is not null)
            added.Transform.SetParent(parent, keepWorld: false);
        added.Transform.LocalPosition = new Vector3(position, 0);
        _objects.Add(added);
        return added.AddComponent<T>();
    }

    public SpriteRenderer Square(float x, float y, float size, Color color, Transform? parent = null)
    {
        var renderer = Add<SpriteRenderer>(new Vector2(x, y), parent);
        renderer.Sprite = Dot;
        renderer.Color = color;
        renderer.Transform.LocalScale = new Vector3(size, size, 0);
        return renderer;
    }

    public Picture Shoot([CallerMemberName] string name = "")
    {
        RenderWorld.Render();
        return Picture.Of(Camera.TargetTexture!, name);
    }

    public void Dispose()
    {
        Camera.TargetTexture?.Dispose();
        // Children are left to their parents. The copy settles which objects are roots before the
        // first one is destroyed.
        foreach (var created in _objects.Where(created => created.Transform.Parent is null).ToList())
            created.DestroyNow();
    }
}
