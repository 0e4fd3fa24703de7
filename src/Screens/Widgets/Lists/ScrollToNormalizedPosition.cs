using Engine;

namespace Screens.Widgets.Lists;

/// <summary>Jumps to a scroll position from 0 to 1.</summary>
public class ScrollToNormalizedPosition : ScrollToBase
{
    private float _normalizedPosition;

    public float NormalizedPosition
    {
        get => _normalizedPosition;
        set
        {
            _normalizedPosition = value;
            ForceUpdateScrollPositionByIndex();
        }
    }

    protected virtual void ForceUpdateScrollPositionByIndex() => JumpTo(_normalizedPosition);

    protected override void OnEnable()
    {
        base.OnEnable();
        ForceUpdateScrollPositionByIndex();
    }

    protected override void Start() => ForceUpdateScrollPositionByIndex();
}

/// <summary>Scrolls to the position with an animation, even if the list grows meanwhile.</summary>
public sealed class ScrollToNormalizedPositionAnimate : ScrollToNormalizedPosition
{
    /// <summary>How many frames the position is held at the end: lists that have just been filled need them to settle.</summary>
    private const int HeldFrames = 3;

    /// <summary>The speed in list lengths per second.</summary>
    public float Speed { get; set; } = 1f;

    public void CancelAnimation() => Stop();

    protected override void ForceUpdateScrollPositionByIndex()
    {
        if (!HasContent)
            return;
        Stop();
        if (IsRunning)
            Begin(AnimateToPosition());
        else
            JumpTo(NormalizedPosition);
    }

    private IEnumerator<Wait> AnimateToPosition()
    {
        var duration = Math.Abs(NormalizedScrollPosition - NormalizedPosition) / Speed;
        for (var remaining = duration; remaining > 0f;)
        {
            remaining -= Time.DeltaTime;
            JumpTo(float.Lerp(NormalizedScrollPosition, NormalizedPosition, 1f - Math.Clamp(remaining / duration, 0f, 1f)));
            yield return Wait.Frame;
        }
        for (var i = 0; i < HeldFrames; i++)
        {
            JumpTo(NormalizedPosition);
            yield return Wait.Frame;
        }
    }
}
