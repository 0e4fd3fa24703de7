using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics.X86;
using Engine.Graphics;
using Engine.Ui;

namespace Engine.Rendering;

/// <summary>All renderers, and the cameras that draw them.</summary>
public static class RenderWorld
{
    private const int PrefetchDistance = 8;

    // In order of creation. A removed renderer leaves a gap until the next arrangement, so that the indexes of the others and the data stored
    // by them stay valid, even during drawing.
    private static readonly List<Renderer?> Renderers = [];
    private static readonly List<Camera> Cameras = [];
    private static readonly List<SortingGroup> Groups = [];
    private static readonly SortQueue Root = new();
    private static readonly List<Camera> WindowCameras = [];
    private static readonly List<Canvas> ShownCanvases = [];
    private static readonly List<int> Order = [];
    private static readonly List<int> Undrawn = [];
    private static Placement[] _placements = [];
    private static bool[] _areVisible = [];
    private static bool[] _wereVisible = [];
    private static bool _areRenderersSettled = true;
    private static bool _areRenderersSorted = true;
    private static int _lastSequence;
    private static bool _areCamerasSorted = true;
    private static int _arrangement;
    private static (int, int) _groupVersion;

    internal static Batcher Batcher { get; } = new();

    /// <summary>The layers of the camera that is currently drawing, one bit per layer.</summary>
    internal static int DrawnLayers { get; private set; } = ~0;

    /// <summary>Draws with all cameras, lowest depth first. Without a window, only determines what they would see.</summary>
    /// <returns>Whether the window has a new picture.</returns>
    public static bool Render()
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
        if (canDraw && ShowsInterfaceOnly())
        {
            var isNew = WindowPicture.Update(WindowCameras, ShownCanvases);
            GraphicsDevice.HandBack();
            // The visibility isn't updated here, because canvases that weren't redrawn are still visible.
            return isNew;
        }
        WindowPicture.Forget();
        Array.Clear(_areVisible);
        // By index, because a camera's listeners may add or remove cameras.
        for (var i = 0; i < Cameras.Count; i++)
        {
            if (Cameras[i].IsRendering && !Cameras[i].IsStacked)
                Cameras[i].Draw(canDraw);
        }
        if (canDraw)
        {
            GraphicsDevice.SetTarget(null);
            GraphicsDevice.HandBack();
        }
        UpdateVisibility();
        return true;
    }

    /// <summary>Determines whether there is nothing but canvases in the window, and collects them with their cameras.</summary>
    private static bool ShowsInterfaceOnly()
    {
        WindowCameras.Clear();
        ShownCanvases.Clear();
        if (Camera.HasListeners)
            return false;
        foreach (var camera in Cameras)
        {
            if (!camera.IsRendering)
                continue;
            if (camera.TargetTexture is not null || camera.IsStacked || camera.Stack.Count > 0)
                return false;
            WindowCameras.Add(camera);
        }
        foreach (var index in Order)
        {
            if (Renderers[index] is not Canvas canvas || canvas.Camera is null || !WindowCameras.Contains(canvas.Camera))
                return false;
            ShownCanvases.Add(canvas);
        }
        return ShownCanvases.Count > 0;
    }

    /// <summary>Determines the positions of all renderers and the order in which they are drawn.</summary>
    internal static void Arrange()
    {
        if (!_areRenderersSettled)
            SettleRenderers();
        if (SortingGroup.HaveChanged(ref _groupVersion))
            RefreshAll();
        _arrangement++;
        Root.Clear();
        Groups.Clear();
        Order.Clear();
        Undrawn.Clear();

        var renderers = CollectionsMarshal.AsSpan(Renderers);
        for (var i = 0; i < renderers.Length; i++)
        {
            ref var placement = ref _placements[i];
            if (placement.Moving is { } moving)
            {
                ref readonly var toWorld = ref moving.LocalToWorld;
                placement.Move(toWorld.W.AsVector2(), toWorld.X.AsVector2(), toWorld.Y.AsVector2());
                Root.Add(i, placement.Rank, toWorld.M42);
                continue;
            }
            var renderer = renderers[i]!;
            if (renderer.IsOnCanvas || (!renderer.IsOn && !renderer.SceneObject.IsActive))
                continue;
            var world = renderer.Transform.ToPlane();
            renderer.Place(world, ref placement);
            placement.Rank = SortQueue.RankOf(renderer.Layer, renderer.SortingOrder);
            if (!renderer.IsOn)
            {
                Undrawn.Add(i);
            }
            else if (renderer.Group is { } group)
            {
                Enter(group).Add(i, placement.Rank, 0f);
            }
            else
            {
                Root.Add(i, placement.Rank, world.M32);
                placement.Moving = placement.Sprite is null ? null : renderer.Transform;
            }
        }
        Collect(Root);
    }

    internal static void Draw(Batcher? batcher, in Rect view, int layers)
    {
        // Listeners of the previous camera may have added or removed renderers.
        if (!_areRenderersSettled)
            Arrange();
        DrawnLayers = layers;
        var (center, size) = (view.Center, view.Size);
        var isStandard = false;
        var order = CollectionsMarshal.AsSpan(Order);
        for (var i = 0; i < order.Length; i++)
        {
            var index = order[i];
            Fetch(order[Math.Min(i + PrefetchDistance, order.Length - 1)]);
            ref readonly var placement = ref _placements[index];
            if (!placement.IsWithin(center, size) || !IsIn(layers, index))
                continue;
            _areVisible[index] = true;
            if (batcher is null)
                continue;
            if (placement.Sprite is not { } sprite)
            {
                // A renderer that was drawn before may have destroyed this one.
                if (Renderers[index] is { } renderer)
                    renderer.Paint(batcher, renderer.Transform.ToPlane());
                isStandard = false;
                continue;
            }
            if (!isStandard)
                batcher.SetMaterial(null);
            isStandard = true;
            batcher.Quad(
                sprite.Texture, placement.Corner, placement.Right, placement.Up, sprite.Uv, placement.Color, dark: placement.Dark);
        }
        foreach (var index in CollectionsMarshal.AsSpan(Undrawn))
            _areVisible[index] |= _placements[index].IsWithin(center, size) && IsIn(layers, index);
    }

    /// <summary>Prefetches a placement into the processor's cache while others are being drawn.</summary>
    private static unsafe void Fetch(int index)
    {
        if (Sse.IsSupported)
            Sse.Prefetch0(Unsafe.AsPointer(ref _placements[index]));
    }

    private static bool IsIn(int layers, int index) => layers == ~0 || Renderers[index]?.IsIn(layers) == true;

    internal static void Add(Renderer renderer)
    {
        renderer.Index = Renderers.Count;
        Renderers.Add(renderer);
        _areRenderersSettled = false;
        _areRenderersSorted &= renderer.Sequence > _lastSequence;
        _lastSequence = Math.Max(_lastSequence, renderer.Sequence);
    }

    internal static void Remove(Renderer renderer)
    {
        if (renderer.Index >= Renderers.Count || Renderers[renderer.Index] != renderer)
            return;
        Renderers[renderer.Index] = null;
        _areRenderersSettled = false;
    }

    /// <summary>Checks everything about a renderer in the next frame, not only its transform.</summary>
    internal static void Refresh(Renderer renderer)
    {
        // The index may belong to another renderer by now, which does no harm.
        if (renderer.Index < _placements.Length)
            _placements[renderer.Index].Moving = null;
    }

    internal static void Add(Camera camera)
    {
        Cameras.Add(camera);
        _areCamerasSorted = false;
    }

    internal static void Remove(Camera camera) => Cameras.Remove(camera);

    internal static void SortCameras() => _areCamerasSorted = false;

    /// <summary>Closes the gaps of removed renderers, and makes room for new ones.</summary>
    private static void SettleRenderers()
    {
        if (_placements.Length < Renderers.Count)
        {
            Array.Resize(ref _placements, Math.Max(64, Renderers.Count * 2));
            Array.Resize(ref _areVisible, _placements.Length);
            Array.Resize(ref _wereVisible, _placements.Length);
        }
        var (before, count) = (Renderers.Count, 0);
        for (var i = 0; i < before; i++)
        {
            if (Renderers[i] is not { } renderer)
                continue;
            if (i != count)
            {
                Renderers[renderer.Index = count] = renderer;
                _placements[count] = _placements[i];
                _areVisible[count] = _areVisible[i];
                _wereVisible[count] = _wereVisible[i];
            }
            count++;
        }
        Renderers.RemoveRange(count, before - count);
        Array.Clear(_placements, count, before - count);
        Array.Clear(_areVisible, count, before - count);
        Array.Clear(_wereVisible, count, before - count);
        if (!_areRenderersSorted)
            SortRenderers();
        _areRenderersSettled = true;
    }

    /// <summary>Restores the order of creation, after a renderer was added that is older than others in the list.</summary>
    private static void SortRenderers()
    {
        Renderers.Sort(static (a, b) => a!.Sequence.CompareTo(b!.Sequence));
        for (var i = 0; i < Renderers.Count; i++)
        {
            Renderers[i]!.Index = i;
            _areVisible[i] = _wereVisible[i] = Renderers[i]!.IsVisible;
        }
        _areRenderersSorted = true;
        RefreshAll();
    }

    /// <summary>Updates <see cref="Renderer.IsVisible"/> of the few renderers that have appeared or vanished, without touching others.</summary>
    private static void UpdateVisibility()
    {
        // Renderers that were added during drawing are updated in the next frame.
        var count = Math.Min(Renderers.Count, _areVisible.Length);
        var now = _areVisible.AsSpan(0, count);
        var before = _wereVisible.AsSpan(0, count);
        for (var i = 0; (i += now[i..].CommonPrefixLength(before[i..])) < count; i++)
        {
            before[i] = now[i];
            if (Renderers[i] is { } renderer)
                renderer.IsVisible = now[i];
        }
    }

    private static void RefreshAll() => Array.Clear(_placements);

    /// <summary>Returns the queue of a group. The first call in a frame adds the group to the queue of the one around it.</summary>
    private static SortQueue Enter(SortingGroup group)
    {
        if (group.Arrangement == _arrangement)
            return group.Content;
        group.Arrangement = _arrangement;
        group.Content.Clear();
        Groups.Add(group);
        var subject = ~(Groups.Count - 1);
        var outerGroup = SortingGroup.FindAround(group.Transform.Parent);
        var queue = outerGroup is null ? Root : Enter(outerGroup);
        queue.Add(subject, SortQueue.RankOf(group.Layer, group.SortingOrder), group.Transform.ToPlane().M32 + group.SortingRise);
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
