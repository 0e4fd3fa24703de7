using System.Numerics;
using Engine;

namespace Screens.Widgets;

/// <summary>Lets a view-model move, rotate and scale its object: "+ Pose Scale &lt;- Scale".</summary>
public sealed class Pose : Component
{
    private Vector2 _start;
    private Vector2 _offset;

    public Vector3 Scale
    {
        get => Transform.LocalScale;
        set => Transform.LocalScale = value;
    }

    /// <summary>In degrees. Only the rotation around the z axis is applied.</summary>
    public Vector3 Angles
    {
        get => new(0f, 0f, Transform.LocalAngle);
        set => Transform.LocalAngle = value.Z;
    }

    [Authored(false)]
    public Quaternion Rotation
    {
        get => Transform.LocalRotation;
        set => Transform.LocalRotation = value;
    }

    /// <summary>The offset from the position in the view file.</summary>
    public Vector2 Offset
    {
        get => _offset;
        set
        {
            if (_offset == value || Transform.Rect is not { } rect)
                return;
            if (_offset == default)
                _start = rect.AnchoredPosition;
            _offset = value;
            rect.AnchoredPosition = _start + value;
        }
    }
}
