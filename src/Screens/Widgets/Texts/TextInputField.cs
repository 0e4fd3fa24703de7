using Engine;
using Engine.Ui;

namespace Screens.Widgets.Texts;

/// <summary>A text field that a view-model can open and close: "IsKeyboardVisible &lt;-&gt; IsWriting".</summary>
public sealed class TextInputField : InputField
{
    private bool _isKeyboardVisible;

    public UiEvent KeyboardVisibilityChanged { get; } = new();

    /// <summary>Whether the player can type into the field.</summary>
    [Authored(false)]
    [ChangeEvent(nameof(KeyboardVisibilityChanged))]
    public bool IsKeyboardVisible
    {
        get => _isKeyboardVisible;
        set => SetKeyboardVisibility(value);
    }

    public void SetKeyboardVisibility(bool state)
    {
        if (_isKeyboardVisible == state)
            return;
        _isKeyboardVisible = state;
        Follow();
        KeyboardVisibilityChanged.Invoke();
    }

    protected override void Awake()
    {
        SelectsAllOnFocus = true;
        // The last child is drawn above the text.
        if (Caret?.Transform is { Parent: { } parent } caret)
            caret.SiblingIndex = parent.Children.Count - 1;
        FocusChanged.AddListener(() => SetKeyboardVisibility(IsFocused));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Follow();
    }

    /// <summary>Closes the field when the window loses the focus.</summary>
    protected override void OnApplicationFocus(bool hasFocus)
    {
        if (!hasFocus)
            Deactivate();
    }

    private void Follow()
    {
        if (!IsRunning)
            return;
        if (_isKeyboardVisible)
            Activate();
        else
            Deactivate();
    }
}
