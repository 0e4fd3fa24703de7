using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>A switch that is turned on and off by clicks. While on, its child "Knob" is at the right and its child "Check" is visible.</summary>
public sealed class Toggle : Button
{
    private const float Speed = 12f;

    private RectTransform? _knob;
    private float _knobPosition;
    private Color? _offColor;

    public Toggle()
    {
        Click.AddListener(() =>
        {
            IsChecked = !IsChecked;
            Changed.Invoke();
        });
    }

    [ChangeEvent(nameof(Changed))]
    public bool IsChecked
    {
        get;
        set
        {
            field = value;
            // The initial state is shown without an animation.
            if (!IsRunning)
                _knobPosition = value ? 1f : 0f;
            UpdateLook();
        }
    }

    /// <summary>The colour while the toggle is on. While off, it has the colour of its panel.</summary>
    public Color OnColor { get; set; } = Color.Green;

    /// <summary>Raised when the player has turned the toggle on or off.</summary>
    public UiEvent Changed { get; } = new();

    protected internal override void OnEnable()
    {
        base.OnEnable();
        _knobPosition = IsChecked ? 1f : 0f;
        UpdateLook();
    }

    protected internal override void Update()
    {
        base.Update();
        var wanted = IsChecked ? 1f : 0f;
        if (_knobPosition == wanted)
            return;
        _knobPosition = Math.Clamp(_knobPosition + Math.Sign(wanted - _knobPosition) * Time.UnscaledDeltaTime * Speed, 0f, 1f);
        UpdateLook();
    }

    private void UpdateLook()
    {
        if (SceneObject.GetComponent<Panel>() is not { } panel)
            return;
        _offColor ??= panel.Color;
        panel.Color = Color.Lerp(_offColor.Value, OnColor, _knobPosition);
        _knob ??= Transform.Find("Knob")?.Rect;
        if (_knob is null)
            return;
        var anchor = new Vector2(_knobPosition, 0.5f);
        _knob.SetAnchors(anchor, anchor);
        _knob.Pivot = anchor;
        Transform.Find("Check")?.SceneObject.SetActive(_knobPosition > 0.5f);
    }
}
