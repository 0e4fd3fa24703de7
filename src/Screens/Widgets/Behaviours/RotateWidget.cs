using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Game.Client.Widgets;

namespace Screens.Widgets.Behaviours;

/// <summary>Turns its object like a card that shows its back, and back again.</summary>
public class RotateWidget : TankoBase
{
    private Routine? _animationRoutine;

    /// <summary>Around which axis, and which way.</summary>
    public Vector3 RotateAxis { get; set; } = Vector3.UnitY;

    /// <summary>In seconds.</summary>
    public float AnimationTime { get; set; } = 0.3f;

    /// <summary>Told when nothing of it can be seen, so that it can become something else.</summary>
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
        var isTold = false;
        for (var time = 0f; time < AnimationTime; time += Time.DeltaTime)
        {
            var part = time / AnimationTime;
            Transform.Rotation = Quaternion.Lerp(Quaternion.Identity, turned, part <= 0.5f ? part * 2f : 2f - part * 2f);
            if (part > 0.5f && !isTold)
            {
                isTold = true;
                AnimationMiddlePoint?.Invoke();
            }
            yield return Wait.Frame;
        }
        // Whoever waits for the middle must hear of it, however long a frame takes.
        if (!isTold)
            AnimationMiddlePoint?.Invoke();
        Transform.Rotation = Quaternion.Identity;
    }
}

/// <summary>Turns over to another one of a group: "+ RotateWidgetWithSceneObjectGroup Controller=Sides CurrentGroupId &lt;- Side".</summary>
public sealed class RotateWidgetWithSceneObjectGroup : RotateWidget
{
    private string _currentGroupId = "";

    public SceneObjectGroupActivationController? Controller { get; set; }

    /// <summary>The first one after it has appeared is there at once.</summary>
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
        // It may just have been turning.
        Show();
        _currentGroupId = "";
    }

    private void Show()
    {
        if (_currentGroupId.Length > 0 && Controller.IsAlive())
            Controller.CurrentGroupId = _currentGroupId;
    }
}
