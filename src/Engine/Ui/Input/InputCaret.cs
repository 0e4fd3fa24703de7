/*
 * Draws the selection box and the blinking caret as quads. InputField passes positions to Show,
 * which restarts the blink, and Update flips the lit phase as time passes. Both mark the vertices
 * dirty so that Populate builds the quads anew.
 */
using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>The blinking caret of an input field, and the translucent box over the selected text.</summary>
public sealed class InputCaret : Graphic
{
    private const float BlinkTime = 1f;

    private bool _isShown;
    private bool _isLit;
    private float _start;
    private float _end;
    private float _caret;
    private float _movedAt;

    public InputCaret() => IsRaycastTarget = false;

    public Color SelectionColor { get; set; } = new(0.3f, 0.55f, 1f, 0.45f);

    public float Width { get; set; } = 4f;

    /// <summary>
    /// Setting this doesn't mark the vertices dirty, so InputField sets it before calling Show.
    /// </summary>
    internal float Height { get; set; }

    internal void Show(bool isShown, float start, float end, float caret)
    {
        _isShown = isShown;
        (_start, _end) = (start, end);
        _caret = caret;
        _movedAt = Time.UnscaledNow;
        SetVerticesDirty();
    }

    protected internal override void Update()
    {
        // Lit for the first 0.6 s of each second since the last Show: after 1.7 s the remainder is
        // 0.7, so the caret is dark.
        var isLit = _isShown && (Time.UnscaledNow - _movedAt) % BlinkTime < BlinkTime * 0.6f;
        if (isLit == _isLit)
            return;
        _isLit = isLit;
        SetVerticesDirty();
    }

    protected override void Populate(UiMesh mesh)
    {
        if (!_isShown)
            return;
        var area = RectTransform.Rect;
        // Equal ends mean that nothing is selected.
        if (_end > _start)
            Add(_start, _end - _start, SelectionColor);
        if (_isLit)
            Add(_caret - Width * 0.5f, Width, Color);

        void Add(float x, float width, Color color)
        {
            // x counts from the left edge of the rect; vertically the box is centred.
            var box = new Rect(area.X + x, area.Center.Y - Height * 0.5f, width, Height);
            mesh.AddQuad(Texture2D.White, box, new Vector4(0f, 0f, 1f, 1f), (Color32)color);
        }
    }
}
