using System.Numerics;
using Engine;

namespace Screens.Widgets;

/// <summary>Lets a part of a view be moved, turned and scaled by its view-model: "+ Pose Scale &lt;- Scale".</summary>
public sealed class Pose : Component
{
    private Vector2 _start;
    private Vector2 _offset;

    public Vector3 Scale
    {
        get => Transform.LocalScale;
        set => Transform.LocalScale = value;
    }

    /// <summary>In degrees. Only the last one is seen.</summary>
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

    /// <summary>From where the view has put it.</summary>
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
