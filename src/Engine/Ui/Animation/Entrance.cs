using System.Numerics;

namespace Engine.Ui;

public enum EntranceKind
{
    /// <summary>Grows with a slight overshoot.</summary>
    Window,

    /// <summary>Slides up and fades in, one sibling after the other.</summary>
    Rise,

    Fade,

    /// <summary>Grows from nothing with an overshoot.</summary>
    Pop,
}

/// <summary>Animates the appearance of its object whenever it is enabled.</summary>
public sealed class Entrance : UiComponent
{
    private const float Height = 40f;
    private const float Interval = 0.04f;
    private const int MaxWaiting = 12;

    private float _time;
    private bool _isMoving;
    private Vector3 _scale;

    public EntranceKind Motion { get; set; }

    /// <summary>The delay in seconds. With it, indicators for waiting don't appear if the wait is short.</summary>
    public float Delay { get; set; }

    private float Duration => Motion switch
    {
        EntranceKind.Fade => 0.15f,
        EntranceKind.Rise => 0.2f,
        _ => 0.25f,
    };

    protected internal override void OnEnable()
    {
        _scale = Transform.LocalScale;
        _isMoving = true;
        _time = (Motion == EntranceKind.Rise ? -Interval * Math.Min(Transform.SiblingIndex, MaxWaiting) : 0f) - Delay;
        Show();
    }

    protected internal override void OnDisable() => End();

    protected internal override void Update()
    {
        if (!_isMoving)
            return;
        // The frame that creates the screen may be long, and would skip the animation.
        _time += Math.Min(Time.UnscaledDeltaTime, 0.05f);
        if (_time < Duration)
            Show();
        else
            End();
    }

    private void Show()
    {
        var progress = Math.Clamp(_time / Duration, 0f, 1f);
        switch (Motion)
        {
            case EntranceKind.Window:
                Transform.LocalScale = _scale * new Vector3(
                    new Vector2(progress < 0.6f ? float.Lerp(0.85f, 1.04f, progress / 0.6f) : float.Lerp(1.04f, 1f, (progress - 0.6f) / 0.4f)), 1f);
                break;
            case EntranceKind.Pop:
                Transform.LocalScale = _scale * new Vector3(
                    new Vector2(progress < 0.6f ? float.Lerp(0f, 1.25f, progress / 0.6f) : float.Lerp(1.25f, 1f, (progress - 0.6f) / 0.4f)), 1f);
                break;
            case EntranceKind.Rise:
                RectTransform.Displacement = new Vector2(0f, -Height * (1f - progress) * (1f - progress));
                SceneObject.GetOrAddComponent<CanvasGroup>().Opacity = progress;
                break;
            case EntranceKind.Fade:
                SceneObject.GetOrAddComponent<CanvasGroup>().Opacity = progress;
                break;
        }
    }

    private void End()
    {
        if (!_isMoving)
            return;
        _isMoving = false;
        if (Motion is EntranceKind.Window or EntranceKind.Pop)
            Transform.LocalScale = _scale;
        else
            SceneObject.GetOrAddComponent<CanvasGroup>().Opacity = 1f;
        if (Motion == EntranceKind.Rise)
            RectTransform.Displacement = Vector2.Zero;
    }
}
