using System.Numerics;
using Core.Client.Vellum;
using Core.Client.Vellum.Extensions;
using Engine;
using Engine.Ui;
using Screens.Widgets.Tweens;

namespace Screens.Widgets.Flights;

/// <summary>Flies an object to a point, on a way that a curve bends.</summary>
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

    /// <param name="target">What is to fly.</param>
    /// <param name="targetPoint">In the world.</param>
    /// <param name="moveOffsetCurve">How far it is beside the straight way.</param>
    /// <param name="time">In seconds.</param>
    /// <param name="ease">How it speeds up and slows down.</param>
    /// <param name="endAnimationTriggerPercent">The part of the way after which its animator hears that it lands.</param>
    /// <param name="onDone">Called when it has arrived.</param>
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
        (_time, _moveOffsetCurve, _ease, _endAnimationTriggerPercent, _onDone) = (time, moveOffsetCurve, ease, endAnimationTriggerPercent, onDone);
        _startPoint = Transform.LocalPosition.ToVector2();
        _targetPoint = (Transform.Parent?.InverseTransformPoint(targetPoint) ?? targetPoint).ToVector2();
        (_elapsedTime, _isAnimatorTriggerSet, _isInitialized) = (0f, false, true);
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
        var part = Easing.Evaluate(_ease, _elapsedTime / _time);
        var place = Vector2.Lerp(_startPoint, _targetPoint, Math.Clamp(part, 0f, 1f)) + _moveOffsetCurve!.Evaluate(part);
        Transform.LocalPosition = place.ToVector3();
        if (_isAnimatorTriggerSet || part <= _endAnimationTriggerPercent)
            return;
        _isAnimatorTriggerSet = true;
        SceneObject.GetComponent<Animator>()?.SetTrigger(End);
    }
}
