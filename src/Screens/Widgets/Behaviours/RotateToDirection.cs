using System.Numerics;
using Core.Client.Vellum;
using Core.Client.Vellum.Extensions;

namespace Screens.Widgets.Behaviours;

/// <summary>Turns its object to where it moves, as long as it does.</summary>
public sealed class RotateToDirection : TankoBase
{
    // What is less is noise.
    private const float LeastWay = 1e-5f;

    private Vector2 _previousPos;

    protected override void OnEnable() => _previousPos = Transform.Position.ToVector2();

    protected override void Update()
    {
        var current = Transform.Position.ToVector2();
        var way = current - _previousPos;
        _previousPos = current;
        if (way.Length() > LeastWay)
            Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X));
    }
}
