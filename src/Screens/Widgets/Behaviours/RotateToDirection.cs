using System.Numerics;
using Core.Client.Vellum;
using Core.Client.Vellum.Extensions;

namespace Screens.Widgets.Behaviours;

/// <summary>Rotates its object to the direction in which it moves.</summary>
public sealed class RotateToDirection : TankoBase
{
    // Shorter movements are ignored as noise.
    private const float MinDistance = 1e-5f;

    private Vector2 _previousPos;

    protected override void OnEnable() => _previousPos = Transform.Position.ToVector2();

    protected override void Update()
    {
        var current = Transform.Position.ToVector2();
        var displacement = current - _previousPos;
        _previousPos = current;
        if (displacement.Length() > MinDistance)
            Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(displacement.Y, displacement.X));
    }
}
