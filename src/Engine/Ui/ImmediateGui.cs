using System.Numerics;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>
/// Simple windows and buttons for developers, described anew in every frame. They are placed on a canvas of 800 × 600 units that is
/// stretched to the window, with the origin at the top left.
/// </summary>
/// <example><code>
/// var gui = ImmediateGui.Create();
/// gui.Described += () => _window = gui.Window(7, _window, "debug info", () =>
/// {
///     gui.DragWindow(new Rect(0, 0, 180, 80));
///     gui.Label($"fps:{fps}");
///     if (gui.Button("Reset"))
///         Reset();
/// });
/// </code></example>
public sealed class ImmediateGui : Renderer
{
    internal const int GuiLayer = 6;

    private const float Margin = 6f;

    private static readonly Vector2 CanvasSize = new(800f, 600f);
    private static readonly Color32 BoxColor = new(20, 24, 34, 215);
    private static readonly Color32 ButtonColor = new(70, 84, 120, 235);
    private static readonly Color32 HoverColor = new(96, 114, 160, 245);

    private readonly TextLayout _layout = new();
    private readonly Stack<Part> _open = [];
    private Part _root = new(Shape.Root);
    private List<Part> _buttons = [];
    private List<Part> _lastButtons = [];
    private Vector2 _pointer;
    private Vector2 _pointerDelta;
    private int? _draggedWindow;

    /// <summary>Raised in every frame to describe the content.</summary>
    public event Action? Described;

    public float LabelFontSize { get; set; } = 14f;

    public float ButtonFontSize { get; set; } = 14f;

    public static ImmediateGui Create()
    {
        var root = new SceneObject("Gui") { Layer = GuiLayer };
        var camera = root.AddComponent<Camera>();
        (camera.Depth, camera.Clear, camera.CullingMask) = (1000f, CameraClear.DepthOnly, 1 << GuiLayer);
        camera.OrthographicSize = 0.5f;
        return root.AddComponent<ImmediateGui>();
    }

    /// <summary>Adds a box with a title, which grows with its content.</summary>
    /// <returns>The current area of the window, which the user may have dragged.</returns>
    public Rect Window(int id, Rect rect, string title, Action content)
    {
        if (_draggedWindow == id)
            rect = rect with { X = rect.X + _pointerDelta.X, Y = rect.Y + _pointerDelta.Y };
        var window = Open(new Part(Shape.Window) { Id = id, Place = rect.Min, MinSize = rect.Size });
        Label(title);
        content();
        Close();
        Measure(window);
        return rect with { Width = window.Size.X, Height = window.Size.Y };
    }

    /// <summary>Makes a part of the current window the handle by which it can be dragged.</summary>
    public void DragWindow(Rect handle)
    {
        var window = _open.First(static part => part.Id is not null);
        var area = handle with { X = window.Place.X + handle.X, Y = window.Place.Y + handle.Y };
        if (GameInput.WasPressed(Key.MouseLeft) && area.Contains(_pointer))
            _draggedWindow = window.Id;
        else if (!GameInput.IsHeld(Key.MouseLeft) && _draggedWindow == window.Id)
            _draggedWindow = null;
    }

    public void Label(string text) => Add(new Part(Shape.Label) { Text = text, MinSize = MeasureText(text, LabelFontSize) });

    /// <param name="height">The minimum height.</param>
    /// <param name="isWide">Whether the button fills the available width.</param>
    /// <returns>Whether the button was clicked.</returns>
    public bool Button(string text, float height = 0f, bool isWide = false)
    {
        var size = MeasureText(text, ButtonFontSize) + new Vector2(Margin * 2f);
        var button = Add(new Part(Shape.Button) { Text = text, MinSize = Vector2.Max(size, new Vector2(0f, height)), IsWide = isWide });
        _buttons.Add(button);
        // Its position is only known from the last frame, provided that the same button was at this index.
        var isKnown = _buttons.Count <= _lastButtons.Count && _lastButtons[_buttons.Count - 1].Text == text;
        button.IsHovered = isKnown && _lastButtons[_buttons.Count - 1].Area.Contains(_pointer);
        return button.IsHovered && GameInput.WasReleased(Key.MouseLeft);
    }

    protected internal override Rect Measure(in Matrix3x2 world) => new(-1e6f, -1e6f, 2e6f, 2e6f);

    protected internal override void LateUpdate()
    {
        var place = GameInput.MousePosition / new Vector2(GameWindow.Width, GameWindow.Height);
        var pointer = new Vector2(place.X, 1f - place.Y) * CanvasSize;
        (_pointerDelta, _pointer) = (pointer - _pointer, pointer);
        (_buttons, _lastButtons) = (_lastButtons, _buttons);
        _buttons.Clear();
        // Avoids an allocation in every frame in which nothing is shown.
        if (_root.Parts.Count > 0)
            _root = new Part(Shape.Root);
        _open.Clear();
        _open.Push(_root);
        Described?.Invoke();
        foreach (var part in _root.Parts)
        {
            Measure(part);
            Arrange(part, part.Place, part.Size);
        }
    }

    protected override void Draw(Batcher batcher, in Matrix3x2 world)
    {
        // The camera's view is one unit high, whatever the shape of the window.
        var aspect = (float)GraphicsDevice.TargetWidth / GraphicsDevice.TargetHeight;
        var canvas = Matrix3x2.CreateScale(aspect / CanvasSize.X, -1f / CanvasSize.Y) * Matrix3x2.CreateTranslation(-aspect / 2f, 0.5f) * world;
        Draw(batcher, canvas, _root);
    }

    private Part Add(Part part)
    {
        _open.Peek().Parts.Add(part);
        return part;
    }

    private Part Open(Part part)
    {
        Add(part);
        _open.Push(part);
        return part;
    }

    private void Close() => _open.Pop();

    private Vector2 MeasureText(string text, float size)
    {
        _layout.Clear();
        _layout.Append(text, new TextStyle(Font.Default, size, Color32.White));
        _layout.Finish();
        return _layout.Size;
    }

    private static void Measure(Part part)
    {
        var size = Vector2.Zero;
        foreach (var inside in part.Parts)
        {
            Measure(inside);
            size = new Vector2(Math.Max(size.X, inside.Size.X), size.Y + inside.Size.Y + Margin);
        }
        if (part.IsBox)
            size += new Vector2(Margin * 2f);
        part.Size = Vector2.Max(size, part.MinSize);
    }

    private static void Arrange(Part part, Vector2 place, Vector2 size)
    {
        part.Area = new Rect(place.X, place.Y, size.X, size.Y);
        var margin = part.IsBox ? Margin : 0f;
        var position = place + new Vector2(margin);
        foreach (var inside in part.Parts)
        {
            var room = inside.Size;
            if (inside.IsWide)
                room.X = size.X - margin * 2f;
            Arrange(inside, position, room);
            position.Y += room.Y + Margin;
        }
    }

    private void Draw(Batcher batcher, in Matrix3x2 canvas, Part part)
    {
        if (part.IsBox || part.Shape == Shape.Button)
        {
            var color = part.Shape != Shape.Button ? BoxColor : part.IsHovered ? HoverColor : ButtonColor;
            batcher.Quad(Texture2D.White, part.Area, canvas, new Vector4(0f, 0f, 1f, 1f), color);
        }
        if (part.Text.Length > 0)
        {
            var size = MeasureText(part.Text, part.Shape == Shape.Button ? ButtonFontSize : LabelFontSize);
            var corner = part.Shape == Shape.Button ? part.Area.Center - size * 0.5f : part.Area.Min;
            // The Y axis of this canvas points down, so text has to be flipped.
            batcher.Text(_layout, Matrix3x2.CreateScale(1f, -1f) * Matrix3x2.CreateTranslation(corner) * canvas, Color32.White);
        }
        foreach (var inside in part.Parts)
            Draw(batcher, canvas, inside);
    }

    private enum Shape
    {
        Root,
        Window,
        Label,
        Button,
    }

    private sealed class Part(Shape shape)
    {
        public Shape Shape { get; } = shape;

        public List<Part> Parts { get; } = [];

        public string Text { get; init; } = "";

        public int? Id { get; init; }

        public Vector2 Place { get; init; }

        public Vector2 MinSize { get; init; }

        public bool IsBox => Shape == Shape.Window;

        public bool IsWide { get; init; }

        public bool IsHovered { get; set; }

        public Vector2 Size { get; set; }

        public Rect Area { get; set; }
    }
}
