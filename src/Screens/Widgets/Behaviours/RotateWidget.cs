using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Game.Client.Widgets;

namespace Screens.Widgets.Behaviours;

/// <summary>Flips its object like a card: it turns until only its edge is visible, and back.</summary>
public class RotateWidget : TankoBase
{
    private Routine? _animationRoutine;

    /// <summary>The axis and direction of the rotation.</summary>
    public Vector3 RotateAxis { get; set; } = Vector3.UnitY;

    /// <summary>In seconds.</summary>
    public float AnimationTime { get; set; } = 0.3f;

    /// <summary>Raised when only the edge is visible, so that the content can be replaced.</summary>
    public event Action? AnimationMiddlePoint;

    public void Rotate()
    {
        _animationRoutine?.Stop();
        _animationRoutine = StartRoutine(Flip());
    }

    private IEnumerator<Wait> Flip()
    {
        var axis = RotateAxis * (MathF.PI / 2f);
        var turned = Quaternion.CreateFromYawPitchRoll(axis.Y, axis.X, axis.Z);
        var isRaised = false;
        for (var time = 0f; time < AnimationTime; time += Time.DeltaTime)
        {
            var progress = time / AnimationTime;
            Transform.Rotation = Quaternion.Lerp(Quaternion.Identity, turned, progress <= 0.5f ? progress * 2f : 2f - progress * 2f);
            if (progress > 0.5f && !isRaised)
            {
                isRaised = true;
                AnimationMiddlePoint?.Invoke();
            }
            yield return Wait.Frame;
        }
        // Raised in any case, even if a long frame has skipped the second half.
        if (!isRaised)
            AnimationMiddlePoint?.Invoke();
        Transform.Rotation = Quaternion.Identity;
    }
}

/// <summary>Flips to another object of a group: "+ RotateWidgetWithSceneObjectGroup Controller=Sides CurrentGroupId &lt;- Side".</summary>
public sealed class RotateWidgetWithSceneObjectGroup : RotateWidget
{
    private string _currentGroupId = "";

    public SceneObjectGroupActivationController? Controller { get; set; }

    /// <summary>The group to show. The first one after the widget is enabled appears without an animation.</summary>
    [Authored(false)]
    public string CurrentGroupId
    {
        get => _currentGroupId;
        set
        {
            var isFirst = _currentGroupId.Length == 0;
            if (value == _currentGroupId)
                return;
            _currentGroupId = value;
            if (isFirst || !IsRunning)
                Show();
            else
                Rotate();
        }
    }

    protected override void OnEnable() => AnimationMiddlePoint += Show;

    protected override void OnDisable()
    {
        AnimationMiddlePoint -= Show;
        Transform.Rotation = Quaternion.Identity;
        // The widget may have been disabled in the middle of a flip.
        Show();
        _currentGroupId = "";
    }

    private void Show()
    {
        if (_currentGroupId.Length > 0 && Controller.IsAlive())
            Controller.CurrentGroupId = _currentGroupId;
    }
}
