using System.Numerics;
using Engine;

namespace KrobleView.Utils;

/// <summary>Follows a value smoothly, without overshooting.</summary>
public sealed class SmoothDampInterpolator
{
    private float _value;
    private float _velocity;
    private float _smoothTime;

    /// <param name="smoothTime">The approximate delay in seconds.</param>
    public void Set(float smoothTime) => _smoothTime = smoothTime;

    /// <summary>Returns the value for this frame.</summary>
    /// <param name="endValue">The value to follow.</param>
    /// <param name="isAngle">Whether the value is an angle in degrees, which turns the shorter way.</param>
    public float Interpolate(float endValue, bool isAngle)
    {
        if (float.IsInfinity(endValue))
            return 0f;
        if (isAngle)
            endValue = _value + MathF.IEEERemainder(endValue - _value, 360f);
        var time = Time.DeltaTime;
        var omega = 2f / Math.Max(0.0001f, _smoothTime);
        var x = omega * time;
        var decay = 1f / (1f + x + 0.48f * x * x + 0.235f * x * x * x);
        var change = _value - endValue;
        var step = (_velocity + omega * change) * time;
        var value = endValue + (change + step) * decay;
        _velocity = (_velocity - omega * step) * decay;
        if (change < 0f == value > endValue)
            (value, _velocity) = (endValue, 0f);
        return _value = value;
    }

    public void Reset(float resetTo) => (_value, _velocity) = (resetTo, 0f);
}

/// <summary>Moves from one value to another within a duration.</summary>
public sealed class SmoothLinearInterpolator
{
    private double _endsAt;
    private long _deltaMs;

    public float StartValue { get; set; }

    public float TargetValue { get; set; }

    public long DeltaMs => _deltaMs;

    /// <summary>Starts the interpolation with a duration in milliseconds.</summary>
    public void SetTargetMsDelta(long deltaMs) => (_deltaMs, _endsAt) = (deltaMs, Time.UnscaledNow * 1000.0 + deltaMs);

    public float ProcessInterpolate()
    {
        // Without a duration, the target is reached at once.
        var left = _deltaMs <= 0 ? 0.0 : Math.Clamp((_endsAt - Time.UnscaledNow * 1000.0) / _deltaMs, 0.0, 1.0);
        return float.Lerp(StartValue, TargetValue, 1f - (float)left);
    }
}

/// <summary>Smooths a position that changes in jumps: each jump takes some time.</summary>
public sealed class TargetLinearInterpolator
{
    private const float MinJumpSquared = 0.0001f;

    private Vector3 _lastValue;
    private Vector3 _targetValue;
    private double _lastMs;
    private int _changingSpeed = 1;

    /// <summary>Whether the last jump is complete.</summary>
    public bool IsInterpolated { get; private set; }

    public void SetChangingSpeedInMs(int ms) => _changingSpeed = Math.Max(1, ms);

    /// <summary>Sets the position from which the next jump starts.</summary>
    public void SetTargetValue(Vector3 value) => _targetValue = value;

    /// <param name="currentValue">The actual position in this frame.</param>
    public Vector3 Interpolate(Vector3 currentValue)
    {
        var now = Time.UnscaledNow * 1000.0;
        if (Vector3.DistanceSquared(currentValue, _targetValue) > MinJumpSquared)
        {
            _lastValue = _targetValue;
            _targetValue = currentValue;
            _lastMs = now;
        }
        var share = (float)((now - _lastMs) / _changingSpeed);
        IsInterpolated = share > 1f;
        return Vector3.Lerp(_lastValue, _targetValue, Math.Clamp(share, 0f, 1f));
    }
}
