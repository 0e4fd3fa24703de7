using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>Is on or off, and is turned by a click. Its part "Knob" lies at the right while it is on, its part "Check" is seen then.</summary>
public sealed class Toggle : Button
{
    private const float Speed = 12f;

    private RectTransform? _knob;
    private float _place;
    private Color? _offColor;

    public Toggle()
    {
        Click.AddListener(() =>
        {
            IsChecked = !IsChecked;
            Changed.Invoke();
        });
    }

    [ToldBy(nameof(Changed))]
    public bool IsChecked
    {
        get;
        set
        {
            field = value;
            // Where it is when it is first seen, nobody has turned it.
            if (!IsRunning)
                _place = value ? 1f : 0f;
            Turn();
        }
    }

    /// <summary>Its colour while it is on; otherwise it has that of the panel.</summary>
    public Color OnColor { get; set; } = Color.Green;

    /// <summary>Told when the player has turned it.</summary>
    public UiEvent Changed { get; } = new();

    protected internal override void OnEnable()
    {
        base.OnEnable();
        _place = IsChecked ? 1f : 0f;
        Turn();
    }

    protected internal override void Update()
    {
        base.Update();
        var wanted = IsChecked ? 1f : 0f;
        if (_place == wanted)
            return;
        _place = Math.Clamp(_place + Math.Sign(wanted - _place) * Time.UnscaledDeltaTime * Speed, 0f, 1f);
        Turn();
    }

    private void Turn()
    {
        if (SceneObject.GetComponent<Panel>() is not { } panel)
            return;
        _offColor ??= panel.Color;
        panel.Color = Color.Lerp(_offColor.Value, OnColor, _place);
        _knob ??= Transform.Find("Knob")?.Rect;
        if (_knob is null)
            return;
        var anchor = new Vector2(_place, 0.5f);
        _knob.SetAnchors(anchor, anchor);
        _knob.Pivot = anchor;
        Transform.Find("Check")?.SceneObject.SetActive(_place > 0.5f);
    }
}
