using Engine;
using Engine.Ui;

namespace Screens.Widgets.Lists;

/// <summary>Jumps to an object in the list: "Click -> @List.ToTarget".</summary>
public class ScrollToTarget : ScrollToBase
{
    /// <summary>The object to scroll to. Setting it doesn't scroll the list; <see cref="ToTarget"/> and enabling this component do.</summary>
    public RectTransform? Target { get; set; }

    protected virtual bool HasTarget => Target.IsAlive();

    public void ToTarget() => ForceUpdateScrollPositionToTarget();

    public virtual void ForceUpdateScrollPositionToTarget()
    {
        if (!HasContent || !HasTarget)
            return;
        NormalizedTargetPosition = GetNormalizedTargetPosition();
        JumpTo(NormalizedTargetPosition);
    }

    protected virtual float GetNormalizedTargetPosition() => GetNormalizedPosition(Target!);

    protected override void OnEnable()
    {
        base.OnEnable();
        ForceUpdateScrollPositionToTarget();
    }

    protected override void Start() => ForceUpdateScrollPositionToTarget();

    /// <summary>Updates the target position, because the list may have grown.</summary>
    protected override void OnValueChange()
    {
        base.OnValueChange();
        if (HasTarget)
            NormalizedTargetPosition = GetNormalizedTargetPosition();
    }
}

/// <summary>Scrolls to the object with an animation.</summary>
public class ScrollToTargetAnimate : ScrollToTarget
{
    /// <summary>The speed in list lengths per second.</summary>
    public float Speed { get; set; } = 1f;

    public void CancelAnimation() => Stop();

    public void StopAnimate() => Stop();

    public override void ForceUpdateScrollPositionToTarget()
    {
        if (!HasContent || !HasTarget)
            return;
        Stop();
        NormalizedTargetPosition = GetNormalizedTargetPosition();
        if (IsRunning)
            Begin(AnimateToTarget());
        else
            JumpTo(NormalizedTargetPosition);
    }

    protected virtual float GetDuration() => Math.Abs(NormalizedScrollPosition - NormalizedTargetPosition) / Speed;

    protected virtual void OnAnimationStart()
    {
    }

    protected virtual void OnAnimationEnd()
    {
    }

    private IEnumerator<Wait> AnimateToTarget()
    {
        var movement = Move(GetDuration());
        OnAnimationStart();
        while (movement.MoveNext())
            yield return movement.Current;
        OnAnimationEnd();
    }
}

/// <summary>Scrolls from position 0 to each new index, in a fixed time. Afterwards, it scrolls to its target like its base class.</summary>
public sealed class ScrollToEverything : ScrollToTargetAnimate
{
    private int _index;
    private bool _isIndexPending;

    /// <summary>The parent of the elements that the index refers to.</summary>
    public RectTransform? TemplateRoot { get; set; }

    /// <summary>The duration of scrolling to an index, in seconds.</summary>
    public float AnimationTime { get; set; }

    public bool DoNotResetOnIndexChange { get; set; }

    public int Index
    {
        get => _index;
        set
        {
            (_index, _isIndexPending) = (value, true);
            if (!DoNotResetOnIndexChange)
                NormalizedScrollPosition = 0f;
            ForceUpdateScrollPositionToTarget();
        }
    }

    protected override bool HasTarget => _isIndexPending || base.HasTarget;

    protected override float GetNormalizedTargetPosition()
    {
        if (!_isIndexPending)
            return base.GetNormalizedTargetPosition();
        return TemplateRoot.IsAlive() && _index >= 0 && _index < TemplateRoot.Transform.Children.Count
            && TemplateRoot.Transform.Children[_index].Rect is { } child ? GetNormalizedPosition(child) : 0f;
    }

    protected override float GetDuration() => _isIndexPending ? AnimationTime : base.GetDuration();

    protected override void OnAnimationStart() => _isIndexPending = false;

    protected override void OnEnable()
    {
        _isIndexPending = true;
        base.OnEnable();
    }

    protected override void Start()
    {
        if (TemplateRoot is not null)
            LayoutGroup.Rebuild(TemplateRoot);
        _isIndexPending = true;
        base.Start();
    }
}
