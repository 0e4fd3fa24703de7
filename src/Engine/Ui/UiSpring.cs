namespace Engine.Ui;

/// <summary>A value that goes straight to 1 and comes back to 0 with a little too much, as something does that was pressed.</summary>
internal sealed class UiSpring
{
    private const float Stiffness = 900f;
    private const float Damping = 32f;

    private float _speed;

    public float Value { get; private set; }

    public void Rest() => (Value, _speed) = (0f, 0f);

    public void Move(float wanted, float time, float duration)
    {
        if (wanted > Value)
        {
            (Value, _speed) = (Math.Min(Value + time / duration, wanted), 0f);
            return;
        }
        if (Value == wanted && _speed == 0f)
            return;
        // In steps that stay stable when frames are long.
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
