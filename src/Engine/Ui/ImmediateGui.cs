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
    private readonly Stack<Control> _open = [];
    private Control _root = new(Shape.Root);
    private List<Control> _buttons = [];
    private List<Control> _lastButtons = [];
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
        camera.Depth = 1000f;
        camera.Clear = CameraClear.DepthOnly;
        camera.CullingMask = 1 << GuiLayer;
        camera.OrthographicSize = 0.5f;
        return root.AddComponent<ImmediateGui>();
    }

    /// <summary>Adds a box with a title, which grows with its content.</summary>
    /// <returns>The current area of the window, which the user may have dragged.</returns>
    public Rect Window(int id, Rect rect, string title, Action content)
    {
        if (_draggedWindow == id)
            rect = rect with { X = rect.X + _pointerDelta.X, Y = rect.Y + _pointerDelta.Y };
        var window = Open(new Control(Shape.Window) { Id = id, Position = rect.Min, MinSize = rect.Size });
        Label(title);
        content();
        Close();
        Measure(window);
        return rect with { Width = window.Size.X, Height = window.Size.Y };
    }

    /// <summary>Makes a part of the current window the handle by which it can be dragged.</summary>
    public void DragWindow(Rect handle)
    {
        var window = _open.First(static control => control.Id is not null);
        var area = handle with { X = window.Position.X + handle.X, Y = window.Position.Y + handle.Y };
        if (GameInput.WasPressed(Key.MouseLeft) && area.Contains(_pointer))
            _draggedWindow = window.Id;
        else if (!GameInput.IsHeld(Key.MouseLeft) && _draggedWindow == window.Id)
            _draggedWindow = null;
    }

    public void Label(string text) => Add(new Control(Shape.Label) { Text = text, MinSize = MeasureText(text, LabelFontSize) });

    /// <param name="height">The minimum height.</param>
    /// <param name="isWide">Whether the button fills the available width.</param>
    /// <returns>Whether the button was clicked.</returns>
    public bool Button(string text, float height = 0f, bool isWide = false)
    {
        var size = MeasureText(text, ButtonFontSize) + new Vector2(Margin * 2f);
        var button = Add(new Control(Shape.Button) { Text = text, MinSize = Vector2.Max(size, new Vector2(0f, height)), IsWide = isWide });
        _buttons.Add(button);
        // The position of the button is only known from the last frame, provided that the same button was at this index.
        var isKnown = _buttons.Count <= _lastButtons.Count && _lastButtons[_buttons.Count - 1].Text == text;
        button.IsHovered = isKnown && _lastButtons[_buttons.Count - 1].Area.Contains(_pointer);
        return button.IsHovered && GameInput.WasReleased(Key.MouseLeft);
    }

    protected internal override Rect Measure(in Matrix3x2 world) => new(-1e6f, -1e6f, 2e6f, 2e6f);

    protected internal override void LateUpdate()
    {
        var mouse = GameInput.MousePosition / new Vector2(GameWindow.Width, GameWindow.Height);
        var pointer = new Vector2(mouse.X, 1f - mouse.Y) * CanvasSize;
        (_pointerDelta, _pointer) = (pointer - _pointer, pointer);
        (_buttons, _lastButtons) = (_lastButtons, _buttons);
        _buttons.Clear();
        // Avoids an allocation in every frame in which nothing is shown.
        if (_root.Children.Count > 0)
            _root = new Control(Shape.Root);
        _open.Clear();
        _open.Push(_root);
        Described?.Invoke();
        foreach (var control in _root.Children)
        {
            Measure(control);
            Arrange(control, control.Position, control.Size);
        }
    }

    protected override void Draw(Batcher batcher, in Matrix3x2 world)
    {
        // The camera's view is one unit high, whatever the shape of the window.
        var aspect = (float)GraphicsDevice.TargetWidth / GraphicsDevice.TargetHeight;
        var canvas = Matrix3x2.CreateScale(aspect / CanvasSize.X, -1f / CanvasSize.Y) * Matrix3x2.CreateTranslation(-aspect / 2f, 0.5f) * world;
        Draw(batcher, canvas, _root);
    }

    private Control Add(Control control)
    {
        _open.Peek().Children.Add(control);
        return control;
    }

    private Control Open(Control control)
    {
        Add(control);
        _open.Push(control);
        return control;
    }

    private void Close() => _open.Pop();

    private Vector2 MeasureText(string text, float size)
    {
        _layout.Clear();
        _layout.Append(text, new TextStyle(Font.Default, size, Color32.White));
        _layout.Finish();
        return _layout.Size;
    }

    private static void Measure(Control control)
    {
        var size = Vector2.Zero;
        foreach (var child in control.Children)
        {
            Measure(child);
            size = new Vector2(Math.Max(size.X, child.Size.X), size.Y + child.Size.Y + Margin);
        }
        if (control.IsBox)
            size += new Vector2(Margin * 2f);
        control.Size = Vector2.Max(size, control.MinSize);
    }

    private static void Arrange(Control control, Vector2 corner, Vector2 size)
    {
        control.Area = new Rect(corner.X, corner.Y, size.X, size.Y);
        var margin = control.IsBox ? Margin : 0f;
        var position = corner + new Vector2(margin);
        foreach (var child in control.Children)
        {
            var room = child.Size;
            if (child.IsWide)
                room.X = size.X - margin * 2f;
            Arrange(child, position, room);
            position.Y += room.Y + Margin;
        }
    }

    private void Draw(Batcher batcher, in Matrix3x2 canvas, Control control)
    {
        if (control.IsBox || control.Shape == Shape.Button)
        {
            var color = control.Shape != Shape.Button ? BoxColor : control.IsHovered ? HoverColor : ButtonColor;
            batcher.Quad(Texture2D.White, control.Area, canvas, new Vector4(0f, 0f, 1f, 1f), color);
        }
        if (control.Text.Length > 0)
        {
            var size = MeasureText(control.Text, control.Shape == Shape.Button ? ButtonFontSize : LabelFontSize);
            var corner = control.Shape == Shape.Button ? control.Area.Center - size * 0.5f : control.Area.Min;
            // The Y axis of this canvas points down, so text has to be flipped.
            batcher.Text(_layout, Matrix3x2.CreateScale(1f, -1f) * Matrix3x2.CreateTranslation(corner) * canvas, Color32.White);
        }
        foreach (var child in control.Children)
            Draw(batcher, canvas, child);
    }

    private enum Shape
    {
        Root,
        Window,
        Label,
        Button,
    }

    private sealed class Control(Shape shape)
    {
        public Shape Shape { get; } = shape;

        public List<Control> Children { get; } = [];

        public string Text { get; init; } = "";

        public int? Id { get; init; }

        public Vector2 Position { get; init; }

        public Vector2 MinSize { get; init; }

        public bool IsBox => Shape == Shape.Window;

        public bool IsWide { get; init; }

        public bool IsHovered { get; set; }

        public Vector2 Size { get; set; }

        public Rect Area { get; set; }
    }
}
