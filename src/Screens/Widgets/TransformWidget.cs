/*
 * Passes values straight through to the object's transform and keeps no copy, so reading gives the
 * current state even if other code has moved the object.
 */
using System.Numerics;
using Core.Client.Vellum;
using Engine;

namespace Game.Client.Widgets;

/// <summary>Lets a view-model turn, scale and shift an object.</summary>
public sealed class TransformWidget : UITankoBase
{
    [Authored(false)]
    public Vector3 Scale
    {
        get => Transform.LocalScale;
        set => Transform.LocalScale = value;
    }

    [Authored(false)]
    public Quaternion Rotation
    {
        get => Transform.LocalRotation;
        set => Transform.LocalRotation = value;
    }

    /// <summary>In degrees.</summary>
    [Authored(false)]
    public Vector3 EulerAngles
    {
        get => Transform.LocalEulerAngles;
        set => Transform.LocalEulerAngles = value;
    }

    /// <summary>From its place.</summary>
    [Authored(false)]
    public Vector3 Offset
    {
        // The displacement has two axes, so Z reads as 0 and a written Z is dropped: (3, 4, 5) is
        // stored as (3, 4).
        get => new(RectTransform.Displacement, 0f);
        set => RectTransform.Displacement = new Vector2(value.X, value.Y);
    }
}
