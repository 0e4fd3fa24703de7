/*
 * Gives UI tests a small world of their own: a canvas drawn to a texture, an event system and
 * simulated input. A test adds parts or shows a view, queues input, and calls Step to let one
 * frame react to it. Disposing the stage releases the input, which outlives it, and destroys the
 * objects.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Graphics;
using Engine.Input;
using Engine.Rendering;
using Engine.Running;
using Engine.Tests.Input;
using Engine.Tests.Window;
using Engine.Ui;
using Engine.Views;

namespace Engine.Tests.Ui;

/// <summary>A canvas, by default of 100 × 100 units, on a texture with as many pixels, and simulated input.</summary>
internal sealed class CanvasStage : IDisposable
{
    private readonly SceneObject _events = new("Events");
    private readonly RenderTexture _screen;

    public CanvasStage(int width = 100, int height = 100)
    {
        Canvas = Canvas.Create("Canvas");
        // The window, which all tests share, may have another size.
        _screen = new RenderTexture(width, height);
        Canvas.Camera!.TargetTexture = _screen;
        Canvas.ReferenceSize = new Vector2(width, height);
        Canvas.Fit();
        _events.AddComponent<EventSystem>();
        // One frame passes before the test gets the stage.
        Step();
    }

    public Canvas Canvas { get; }

    /// <summary>Adds a part with its lower left corner at a position in its parent.</summary>
    public T Add<T>(float x, float y, float width, float height, Transform? parent = null, string name = "")
        where T : Component
    {
        var sceneObject = (parent?.SceneObject ?? Canvas.SceneObject).AddChild(name.Length > 0 ? name : typeof(T).Name);
        // With both anchors in the lower left corner, the offsets are plain coordinates: (0, 50,
        // 100, 30) reaches from (0, 50) to (100, 80).
        sceneObject.Transform.Rect!.SetAnchors(Vector2.Zero, Vector2.Zero);
        sceneObject.Transform.Rect.SetOffsets(new Vector2(x, y), new Vector2(x + width, y + height));
        var added = sceneObject.GetOrAddComponent<T>();
        if (added is Image image)
            image.Sprite = Sprite.White;
        return added;
    }

    /// <summary>Creates a view from the text of a view file.</summary>
    public SceneObject Show(string text, string name, object? model = null)
    {
        var library = new ViewLibrary();
        library.Add("test.view", text);
        var view = library.Instantiate(name, Canvas.Transform);
        // The model is connected before the view is activated, so its values are bound by then.
        if (model is not null)
            Binder.Connect(view, model);
        view.SetActive(true);
        return view;
    }

    public void Step(float time = 0.02f)
    {
        // The input goes first, so that the frame after it already sees what was queued.
        InputDevices.Step();
        FrameLoop.Step(time);
    }

    public void Click(float x, float y)
    {
        InputDevices.MoveMouse(new Vector2(x, y));
        InputDevices.Press(Key.MouseLeft);
        // Press and release need a frame each; the button is seen as held in the first and as let
        // go in the second.
        Step();
        InputDevices.Release(Key.MouseLeft);
        Step();
    }

    public Picture Shoot(int size = 200, [CallerMemberName] string name = "")
    {
        using var texture = new RenderTexture(size, size);
        Canvas.Camera!.TargetTexture = texture;
        Canvas.Camera.Clear = CameraClear.Color;
        Canvas.Fit();
        // This renders without a step, so no time passes for animations.
        RenderWorld.Render();
        Canvas.Camera.TargetTexture = _screen;
        // The picture is taken before the texture is disposed at the end of the method.
        return Picture.Of(texture, name);
    }

    public void Dispose()
    {
        SharedInput.Release();
        _events.DestroyNow();
        Canvas.SceneObject.DestroyNow();
        // The texture goes last, as the canvas's camera draws to it until it is destroyed.
        _screen.Dispose();
    }
}
