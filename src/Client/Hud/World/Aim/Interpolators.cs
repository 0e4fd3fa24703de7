using System.Numerics;
using Engine;

namespace KrobleView.Utils;

/// <summary>Follows a value softly, without passing it.</summary>
public sealed class SmoothDampInterpolator
{
    private float _value;
    private float _velocity;
    private float _smoothTime;

    /// <param name="smoothTime">About how many seconds it is behind.</param>
    public void Set(float smoothTime) => _smoothTime = smoothTime;

    /// <summary>The value of this frame.</summary>
    /// <param name="endValue">Where it wants to go.</param>
    /// <param name="isAngle">In degrees: it takes the shorter way round.</param>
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

/// <summary>Goes from one value to another in a time.</summary>
public sealed class SmoothLinearInterpolator
{
    private double _endsAt;
    private long _deltaMs;

    public float StartValue { get; set; }

    public float TargetValue { get; set; }

    public long DeltaMs => _deltaMs;

    /// <summary>Begins now.</summary>
    public void SetTargetMsDelta(long deltaMs) => (_deltaMs, _endsAt) = (deltaMs, Time.UnscaledNow * 1000.0 + deltaMs);

    public float ProcessInterpolate()
    {
        // Without a duration it is there at once.
        var left = _deltaMs <= 0 ? 0.0 : Math.Clamp((_endsAt - Time.UnscaledNow * 1000.0) / _deltaMs, 0.0, 1.0);
        return float.Lerp(StartValue, TargetValue, 1f - (float)left);
    }
}

/// <summary>Turns a place that jumps into one that moves: each jump takes a time.</summary>
public sealed class TargetLinearInterpolator
{
    private const float LeastJumpSquared = 0.0001f;

    private Vector3 _lastValue;
    private Vector3 _targetValue;
    private double _lastMs;
    private int _changingSpeed = 1;

    /// <summary>It has arrived.</summary>
    public bool IsInterpolated { get; private set; }

    public void SetChangingSpeedInMs(int ms) => _changingSpeed = Math.Max(1, ms);

    /// <summary>Where the next jump begins.</summary>
    public void SetTargetValue(Vector3 value) => _targetValue = value;

    /// <param name="currentValue">Where it really is in this frame.</param>
    public Vector3 Interpolate(Vector3 currentValue)
    {
        var now = Time.UnscaledNow * 1000.0;
        if (Vector3.DistanceSquared(currentValue, _targetValue) > LeastJumpSquared)
            (_lastValue, _targetValue, _lastMs) = (_targetValue, currentValue, now);
        var share = (float)((now - _lastMs) / _changingSpeed);
        IsInterpolated = share > 1f;
        return Vector3.Lerp(_lastValue, _targetValue, Math.Clamp(share, 0f, 1f));
    }
}
