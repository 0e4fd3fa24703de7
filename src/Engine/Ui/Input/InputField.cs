using System.Numerics;
using Engine.Graphics;
using Engine.Input;
using Raylib_cs;
using Color = Engine.Graphics.Color;

namespace Engine.Ui;

/// <summary>A text field with a single line.</summary>
public class InputField : UiComponent, IPointerDownHandler, IDragHandler, ISubmitHandler, IDeselectHandler, IRectListener,
    IPointerEnterHandler, IPointerExitHandler
{
    private const float RepeatDelay = 0.4f;
    private const float RepeatInterval = 0.035f;

    private static readonly Key[] EditingKeys = [Key.Left, Key.Right, Key.Home, Key.End, Key.Backspace, Key.Delete];

    private string _text = "";
    private int _caret;
    private int _anchor;
    private Key _repeated;
    private float _repeatTime;

    [ChangeEvent(nameof(TextChanged))]
    public string Text
    {
        get => _text;
        set => SetText(value ?? "");
    }

    /// <summary>The label that shows the text.</summary>
    public Label? Label { get; set; }

    /// <summary>The label that is visible while the text is empty.</summary>
    public Label? Placeholder { get; set; }

    /// <summary>The caret, which also shows the selection.</summary>
    public InputCaret? Caret { get; set; }

    /// <summary>The maximum length that the player can type; 0 means no limit.</summary>
    public int CharacterLimit { get; set; }

    public bool IsPassword { get; set; }

    public bool SelectsAllOnFocus { get; set; } = true;

    /// <summary>Whether the text can be edited.</summary>
    public bool IsInteractable
    {
        get;
        set
        {
            field = value;
            if (!value)
                Deactivate();
            ShowState();
        }
    } = true;

    /// <summary>Whether the text is invalid.</summary>
    public bool IsWrong
    {
        get;
        set
        {
            field = value;
            ShowState();
        }
    }

    /// <summary>The background colour while the field is hovered.</summary>
    public Color? HoverColor { get; set; }

    /// <summary>The border colour while the field has the keyboard focus.</summary>
    public Color? FocusColor { get; set; }

    /// <summary>The border colour while the text is invalid.</summary>
    public Color? WrongColor { get; set; }

    /// <summary>The background colour while the text can't be edited.</summary>
    public Color? OffColor { get; set; }

    /// <summary>Raised after every change.</summary>
    public UiEvent TextChanged { get; } = new();

    /// <summary>Raised when Enter is pressed.</summary>
    public UiEvent Submitted { get; } = new();

    public UiEvent FocusChanged { get; } = new();

    /// <summary>Whether the field has the keyboard focus.</summary>
    public bool IsFocused { get; private set; }

    /// <summary>Whether something covers the field and gets the keys instead.</summary>
    internal bool IsCovered { get; set; }

    private string ShownText => IsPassword ? new string('•', _text.Length) : _text;

    /// <summary>Gives the keyboard focus to the field.</summary>
    public void Activate()
    {
        if (IsFocused || !IsInteractable)
            return;
        EventSystem.Current?.Select(SceneObject);
        IsFocused = true;
        (_anchor, _caret) = (SelectsAllOnFocus ? 0 : _text.Length, _text.Length);
        Show();
        FocusChanged.Invoke();
    }

    /// <summary>Takes the keyboard focus from the field, which keeps its text.</summary>
    public void Deactivate()
    {
        if (!IsFocused)
            return;
        IsFocused = false;
        if (EventSystem.Current?.Selected == SceneObject)
            EventSystem.Current.Select(null);
        Show();
        FocusChanged.Invoke();
    }

    public void OnPointerEnter(PointerEvent pointer) => ShowState(isHovered: true);

    public void OnPointerExit(PointerEvent pointer) => ShowState();

    public void OnPointerDown(PointerEvent pointer)
    {
        if (!IsInteractable)
            return;
        if (!IsFocused)
        {
            Activate();
            if (SelectsAllOnFocus)
                return;
        }
        if (pointer.ClickCount > 1)
            (_anchor, _caret) = (0, _text.Length);
        else
            _anchor = _caret = FindCaret(pointer.WorldPosition);
        Show();
    }

    public void OnDrag(PointerEvent pointer)
    {
        _caret = FindCaret(pointer.WorldPosition);
        Show();
    }

    public void OnSubmit(PointerEvent pointer)
    {
        if (!IsFocused)
            return;
        Submitted.Invoke();
        Deactivate();
    }

    public void OnDeselect() => Deactivate();

    void IRectListener.OnRectChanged() => Show();

    protected internal override void OnEnable()
    {
        KeyboardFocus.Controls.Add(this);
        Show();
    }

    protected internal override void OnDisable()
    {
        KeyboardFocus.Controls.Remove(this);
        Deactivate();
    }

    protected internal override void Update()
    {
        if (!IsFocused || IsCovered)
            return;
        if (GameInput.WasBackPressed)
        {
            Deactivate();
            return;
        }
        if (GameInput.IsCommandHeld)
            UseClipboard();
        else if (GameInput.TypedText.Length > 0)
            Insert(GameInput.TypedText);
        foreach (var key in EditingKeys)
        {
            if (IsDue(key))
                Edit(key);
        }
    }

    private void ShowState(bool isHovered = false)
    {
        if (SceneObject.GetComponent<Panel>() is not { } panel)
            return;
        panel.StateColor = !IsInteractable ? OffColor : isHovered && !IsFocused ? HoverColor : null;
        panel.StateBorderColor = IsWrong ? WrongColor : IsFocused ? FocusColor : null;
    }

    private bool IsDue(Key key)
    {
        if (GameInput.WasPressed(key))
        {
            (_repeated, _repeatTime) = (key, RepeatDelay);
            return true;
        }
        if (_repeated != key || !GameInput.IsHeld(key))
            return false;
        _repeatTime -= Time.UnscaledDeltaTime;
        if (_repeatTime > 0f)
            return false;
        _repeatTime += RepeatInterval;
        return true;
    }

    private void Edit(Key key)
    {
        // Most Mac keyboards have no Home and End keys; Cmd and an arrow key replace them.
        if (GameInput.IsMac && GameInput.IsCommandHeld)
            key = key switch { Key.Left => Key.Home, Key.Right => Key.End, _ => key };
        var isSelecting = GameInput.IsHeld(Key.LeftShift) || GameInput.IsHeld(Key.RightShift);
        var (start, end) = (Math.Min(_anchor, _caret), Math.Max(_anchor, _caret));
        if (key is Key.Backspace or Key.Delete)
        {
            if (start == end)
                (start, end) = key == Key.Backspace ? (Step(start, -1), end) : (start, Step(end, 1));
            Replace(start, end, "");
            return;
        }
        _caret = key switch
        {
            Key.Home => 0,
            Key.End => _text.Length,
            Key.Left => start != end && !isSelecting ? start : Step(_caret, -1),
            _ => start != end && !isSelecting ? end : Step(_caret, 1),
        };
        if (!isSelecting)
            _anchor = _caret;
        Show();
    }

    /// <summary>Returns the position of the next character in a direction. Some characters consist of two UTF-16 units.</summary>
    private int Step(int from, int direction)
    {
        var to = Math.Clamp(from + direction, 0, _text.Length);
        return to > 0 && to < _text.Length && char.IsLowSurrogate(_text[to]) ? to + direction : to;
    }

    private static bool IsCommand(char letter) => GameInput.WasPressed(KeyNames.With(letter));

    private void UseClipboard()
    {
        var (start, end) = (Math.Min(_anchor, _caret), Math.Max(_anchor, _caret));
        if (IsCommand('A'))
        {
            (_anchor, _caret) = (0, _text.Length);
            Show();
        }
        if ((IsCommand('C') || IsCommand('X')) && start != end && !IsPassword && GraphicsDevice.IsOpen)
        {
            Raylib.SetClipboardText(_text[start..end]);
            if (IsCommand('X'))
                Replace(start, end, "");
        }
        // Text that was copied after a double click often ends with a space, which would make codes invalid.
        if (IsCommand('V') && GraphicsDevice.IsOpen)
            Insert((Raylib.GetClipboardText_() ?? "").Trim());
    }

    private void Insert(string text)
    {
        var clean = string.Concat(text.Where(static letter => !char.IsControl(letter)));
        if (clean.Length > 0)
            Replace(Math.Min(_anchor, _caret), Math.Max(_anchor, _caret), clean);
    }

    private void Replace(int start, int end, string text)
    {
        if (CharacterLimit > 0)
        {
            var room = Math.Max(CharacterLimit - (_text.Length - (end - start)), 0);
            if (text.Length > room)
                text = text[..(room > 0 && char.IsHighSurrogate(text[room - 1]) ? room - 1 : room)];
        }
        _anchor = _caret = start + text.Length;
        SetText(string.Concat(_text.AsSpan(0, start), text, _text.AsSpan(end)));
    }

    private void SetText(string text)
    {
        var isNew = text != _text;
        _text = text;
        (_caret, _anchor) = (Math.Min(_caret, text.Length), Math.Min(_anchor, text.Length));
        Show();
        if (isNew)
            TextChanged.Invoke();
    }

    private int FindCaret(Vector2 worldPoint)
    {
        if (Label is null)
            return _text.Length;
        var point = Label.Transform.InverseTransformPoint(new Vector3(worldPoint, 0f)).X
            - Label.RectTransform.Rect.X - FindStart(Label.RectTransform.Rect.Width);
        var (nearest, distance) = (0, float.MaxValue);
        for (var i = 0; i <= _text.Length; i = Step(i, 1))
        {
            var away = MathF.Abs(WidthOf(i) - point);
            if (away < distance)
                (nearest, distance) = (i, away);
            if (i == _text.Length)
                break;
        }
        return nearest;
    }

    /// <summary>Returns where a text begins that is narrower than the field.</summary>
    private float FindStart(float room) => Math.Max(room - WidthOf(_text.Length), 0f) * Label!.Alignment.X;

    private float WidthOf(int length) => Label!.GetPreferredSize(ShownText[..length]).X;

    private void Show()
    {
        ShowState();
        if (Placeholder is not null)
            Placeholder.Enabled = _text.Length == 0;
        if (Label is null)
            return;
        Label.Text = ShownText;
        // The caret is calculated for the full font size, so the text must not shrink.
        Label.MinFontSize = 0f;
        var (caret, anchor) = (WidthOf(_caret), WidthOf(_anchor));
        // If the text is wider than the field, it is moved so that the caret stays visible.
        var room = Label.RectTransform.Parent?.Size.X ?? float.MaxValue;
        var shift = IsFocused ? Math.Max(caret - room + 4f, 0f) : 0f;
        var text = Label.RectTransform;
        (text.OffsetMin, text.OffsetMax) = (text.OffsetMin with { X = -shift }, text.OffsetMax with { X = Math.Max(WidthOf(_text.Length) - room, 0f) - shift });
        shift -= FindStart(room);
        if (Caret is null)
            return;
        Caret.Height = Label.GetPreferredSize("").Y;
        Caret.Show(IsFocused, Math.Min(caret, anchor) - shift, Math.Max(caret, anchor) - shift, caret - shift);
    }
}
