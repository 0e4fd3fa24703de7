namespace Engine.Ui;

/// <summary>The position of a pressed button: it moves to 1 at constant speed and springs back to 0 with a slight overshoot.</summary>
internal sealed class UiSpring
{
    private const float Stiffness = 900f;
    private const float Damping = 32f;

    private float _speed;

    public float Value { get; private set; }

    public void Reset() => (Value, _speed) = (0f, 0f);

    public void Move(float wanted, float time, float duration)
    {
        if (wanted > Value)
        {
            (Value, _speed) = (Math.Min(Value + time / duration, wanted), 0f);
            return;
        }
        if (Value == wanted && _speed == 0f)
            return;
        // Small steps keep the spring stable when frames are long.
        for (var left = Math.Min(time, 0.2f); left > 0f; left -= 0.005f)
        {
            var step = Math.Min(left, 0.005f);
            _speed += (-Stiffness * (Value - wanted) - Damping * _speed) * step;
            Value += _speed * step;
        }
        if (MathF.Abs(Value - wanted) < 0.01f && MathF.Abs(_speed) < 0.5f)
            (Value, _speed) = (wanted, 0f);
    }
}
