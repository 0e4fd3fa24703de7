using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>Everything that can be seen, and the cameras that look at it.</summary>
public static class RenderWorld
{
    private static readonly List<Renderer> Renderers = [];
    private static readonly List<Camera> Cameras = [];
    private static readonly List<SortingGroup> Groups = [];
    private static readonly SortQueue Root = new();
    private static readonly List<int> Order = [];
    private static readonly List<int> Undrawn = [];
    private static Placement[] _placements = [];
    private static bool[] _areSeen = [];
    private static bool _areRenderersSorted = true;
    private static bool _areCamerasSorted = true;
    private static int _arrangement;

    internal static Batcher Batcher { get; } = new();

    /// <summary>Those that the camera sees which is drawing.</summary>
    internal static int DrawnLayers { get; private set; } = ~0;

    /// <summary>Lets all cameras draw, lowest depth first. Without a window it only finds out what they would see.</summary>
    public static void Render()
    {
        Arrange();
        if (!_areCamerasSorted)
        {
            Cameras.Sort(static (a, b) => a.Depth != b.Depth ? a.Depth.CompareTo(b.Depth) : a.Sequence.CompareTo(b.Sequence));
            _areCamerasSorted = true;
        }

        Batcher.Time = Time.Now;
        var canDraw = GraphicsDevice.IsOpen;
        if (canDraw)
            GraphicsDevice.Reset();
        // By index: what a camera's listeners do may add or remove cameras.
        for (var i = 0; i < Cameras.Count; i++)
        {
            if (Cameras[i].IsLooking && !Cameras[i].IsStacked)
                Cameras[i].Draw(canDraw);
        }
        if (canDraw)
        {
            GraphicsDevice.SetTarget(null);
            GraphicsDevice.HandBack();
        }
        // Only while everything still has its place: what listeners changed waits for the next frame.
        for (var i = 0; _areRenderersSorted && i < Renderers.Count; i++)
            Renderers[i].IsVisible = _areSeen[i];
    }

    /// <summary>Finds out where everything is and in which order it is drawn.</summary>
    internal static void Arrange()
    {
        if (!_areRenderersSorted)
            SortRenderers();
        if (_placements.Length < Renderers.Count)
        {
            _placements = new Placement[Math.Max(64, Renderers.Count * 2)];
            _areSeen = new bool[_placements.Length];
        }
        Array.Clear(_areSeen);
        _arrangement++;
        Root.Clear();
        Groups.Clear();
        Order.Clear();
        Undrawn.Clear();

        var renderers = CollectionsMarshal.AsSpan(Renderers);
        for (var i = 0; i < renderers.Length; i++)
        {
            var renderer = renderers[i];
            if (renderer.IsOnCanvas || (!renderer.IsOn && !renderer.SceneObject.IsActive))
                continue;
            var world = renderer.Transform.ToPlane();
            renderer.Place(world, ref _placements[i]);
            if (!renderer.IsOn)
                Undrawn.Add(i);
            else if (renderer.Group is { } group)
                Enter(group).Add(i, renderer.Layer, renderer.SortingOrder, 0f);
            else
                Root.Add(i, renderer.Layer, renderer.SortingOrder, world.M32);
        }
        Collect(Root);
    }

    internal static void Draw(Batcher? batcher, in Rect view, int layers)
    {
        // A listener of the camera before may have changed what there is.
        if (!_areRenderersSorted)
            Arrange();
        DrawnLayers = layers;
        var (min, max) = (view.Min, view.Max);
        var isStandard = false;
        foreach (var index in CollectionsMarshal.AsSpan(Order))
        {
            ref readonly var placement = ref _placements[index];
            if (!placement.IsWithin(min, max) || !IsIn(layers, index))
                continue;
            _areSeen[index] = true;
            if (batcher is null)
                continue;
            if (placement.Sprite is not { } sprite)
            {
                Renderers[index].Paint(batcher, Renderers[index].Transform.ToPlane());
                isStandard = false;
                continue;
            }
            if (!isStandard)
                batcher.SetMaterial(null);
            isStandard = true;
            ref readonly var area = ref placement.Area;
            batcher.Quad(
                sprite.Texture,
                area.Translation,
                new Vector2(area.M11, area.M12),
                new Vector2(area.M21, area.M22),
                sprite.Uv,
                placement.Color,
                dark: placement.Dark);
        }
        foreach (var index in CollectionsMarshal.AsSpan(Undrawn))
            _areSeen[index] |= _placements[index].IsWithin(min, max) && IsIn(layers, index);
    }

    private static bool IsIn(int layers, int index) => layers == ~0 || Renderers[index].IsIn(layers);

    internal static void Add(Renderer renderer)
    {
        renderer.Index = Renderers.Count;
        Renderers.Add(renderer);
        _areRenderersSorted = false;
    }

    internal static void Remove(Renderer renderer)
    {
        if (renderer.Index >= Renderers.Count || Renderers[renderer.Index] != renderer)
            return;
        var last = Renderers[^1];
        Renderers[last.Index = renderer.Index] = last;
        Renderers.RemoveAt(Renderers.Count - 1);
        _areRenderersSorted = false;
    }

    internal static void Add(Camera camera)
    {
        Cameras.Add(camera);
        _areCamerasSorted = false;
    }

    internal static void Remove(Camera camera) => Cameras.Remove(camera);

    internal static void SortCameras() => _areCamerasSorted = false;

    private static void SortRenderers()
    {
        Renderers.Sort(static (a, b) => a.Sequence.CompareTo(b.Sequence));
        for (var i = 0; i < Renderers.Count; i++)
            Renderers[i].Index = i;
        _areRenderersSorted = true;
    }

    /// <summary>The first thing in a group brings the group into the one around it.</summary>
    private static SortQueue Enter(SortingGroup group)
    {
        if (group.Arrangement == _arrangement)
            return group.Content;
        group.Arrangement = _arrangement;
        group.Content.Clear();
        Groups.Add(group);
        var subject = ~(Groups.Count - 1);
        var around = SortingGroup.FindAround(group.Transform.Parent);
        var queue = around is null ? Root : Enter(around);
        queue.Add(subject, group.Layer, group.SortingOrder, group.Transform.ToPlane().M32);
        return group.Content;
    }

    private static void Collect(SortQueue queue)
    {
        queue.Sort();
        foreach (var item in queue.Items)
        {
            var subject = SortQueue.SubjectOf(item);
            if (subject >= 0)
                Order.Add(subject);
            else
                Collect(Groups[~subject].Content);
        }
    }
}
