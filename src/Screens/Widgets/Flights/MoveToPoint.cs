using System.Numerics;
using Core.Client.Vellum;
using Core.Client.Vellum.Extensions;
using Engine;
using Engine.Ui;
using Screens.Widgets.Tweens;

namespace Screens.Widgets.Flights;

/// <summary>Moves its object to a point along a curved path.</summary>
public sealed class MoveToPoint : TankoBase
{
    private const string End = "End";

    private Relative2dCurve? _moveOffsetCurve;
    private Vector2 _startPoint;
    private Vector2 _targetPoint;
    private float _time;
    private float _elapsedTime;
    private float _endAnimationTriggerPercent;
    private Ease _ease;
    private Action? _onDone;
    private bool _isInitialized;
    private bool _isAnimatorTriggerSet;

    /// <param name="target">The object to move.</param>
    /// <param name="targetPoint">The end of the path, in world coordinates.</param>
    /// <param name="moveOffsetCurve">The offset from the straight path.</param>
    /// <param name="time">The duration in seconds.</param>
    /// <param name="ease">The easing of the movement.</param>
    /// <param name="endAnimationTriggerPercent">The part of the path after which the object's animator is triggered to play its end.</param>
    /// <param name="onDone">Called on arrival.</param>
    public static MoveToPoint AddTo(
        SceneObject target, Vector3 targetPoint, Relative2dCurve moveOffsetCurve, float time, Ease ease, float endAnimationTriggerPercent, Action? onDone)
    {
        ArgumentNullException.ThrowIfNull(target);
        var flight = target.AddComponent<MoveToPoint>();
        flight.Init(time, targetPoint, moveOffsetCurve, ease, endAnimationTriggerPercent, onDone);
        return flight;
    }

    public void Init(float time, Vector3 targetPoint, Relative2dCurve moveOffsetCurve, Ease ease, float endAnimationTriggerPercent, Action? onDone)
    {
        _time = time;
        _moveOffsetCurve = moveOffsetCurve;
        _ease = ease;
        _endAnimationTriggerPercent = endAnimationTriggerPercent;
        _onDone = onDone;
        _startPoint = Transform.LocalPosition.ToVector2();
        _targetPoint = (Transform.Parent?.InverseTransformPoint(targetPoint) ?? targetPoint).ToVector2();
        _elapsedTime = 0f;
        _isAnimatorTriggerSet = false;
        _isInitialized = true;
    }

    protected override void Update()
    {
        if (!_isInitialized)
            return;
        _elapsedTime += Time.DeltaTime;
        if (_elapsedTime >= _time)
        {
            Transform.LocalPosition = _targetPoint.ToVector3();
            _isInitialized = false;
            _onDone?.Invoke();
            return;
        }
        var progress = Easing.Evaluate(_ease, _elapsedTime / _time);
        var position = Vector2.Lerp(_startPoint, _targetPoint, Math.Clamp(progress, 0f, 1f)) + _moveOffsetCurve!.Evaluate(progress);
        Transform.LocalPosition = position.ToVector3();
        if (_isAnimatorTriggerSet || progress <= _endAnimationTriggerPercent)
            return;
        _isAnimatorTriggerSet = true;
        SceneObject.GetComponent<Animator>()?.SetTrigger(End);
    }
}
