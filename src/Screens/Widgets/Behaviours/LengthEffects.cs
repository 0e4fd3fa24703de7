using System.Numerics;
using Core.Client.Vellum;
using Engine;

namespace Screens.Widgets.Behaviours;

/// <summary>An effect whose length is set by its owner.</summary>
public interface ILengthEffect
{
    float Length { get; set; }
}

/// <inheritdoc cref="ILengthEffect"/>
public abstract class EffectSettings : TankoBase, ILengthEffect
{
    private const float MinLength = 0.1f;
    private const float MinAngle = 1f;

    private float _length = 1f;
    private float _angle = 1f;

    public float Length
    {
        get => _length;
        set
        {
            _length = Math.Max(MinLength, value);
            SetLength();
        }
    }

    /// <summary>The angle between the center line and the edge, in degrees.</summary>
    public float Angle
    {
        get => _angle;
        set
        {
            _angle = Math.Max(MinAngle, value);
            SetAngle();
        }
    }

    protected abstract void SetLength();

    protected abstract void SetAngle();
}

/// <summary>A ray that gets longer but not thicker, with an object at its end.</summary>
public sealed class LaserGun : EffectSettings
{
    // The ray is drawn two units long.
    private const float EndPerLength = 2f;

    public Transform? RayTransform { get; set; }

    public Transform? EndTransform { get; set; }

    protected override void SetLength()
    {
        if (RayTransform is { } ray)
            ray.LocalScale = new Vector3(Length, ray.LocalScale.Y, Length);
        if (EndTransform is { } end)
            end.LocalPosition = end.LocalPosition with { X = Length * EndPerLength };
    }

    protected override void SetAngle()
    {
    }
}

/// <summary>
/// A spreading stream. The parts below its first child are scaled to the length and width of the stream; they are drawn to the right, one unit
/// long and one unit wide.
/// </summary>
public sealed class BubbleGun : EffectSettings
{
    protected override void SetLength() => Spread();

    protected override void SetAngle() => Spread();

    private void Spread()
    {
        if (Transform.Children.Count == 0)
            return;
        // The chord of a circle, because the stream reaches equally far in all directions.
        var width = 2f * Length * MathF.Sin(Angle * MathF.PI / 180f);
        foreach (var stream in Transform.Children[0].Children)
            stream.LocalScale = new Vector3(Length, width, 1f);
    }
}
