using System.Numerics;
using Core.Client.Vellum;
using Engine.Ui;

namespace Screens.Widgets.Layout;

/// <summary>Arranges its children on the largest circle in its rectangle, counter-clockwise from the right.</summary>
public sealed class RadialLayout : UITankoBase, IRectListener
{
    /// <summary>The clockwise rotation of the whole circle, in degrees.</summary>
    public float OriginAngle
    {
        get;
        set
        {
            field = value;
            Rebuild();
        }
    }

    /// <summary>The rotation of the children, in degrees: with 0 their tops point to the center, with 180 outwards.</summary>
    public float ElementRotate
    {
        get;
        set
        {
            field = value;
            Rebuild();
        }
    }

    public void OnRectChanged() => Rebuild();

    public void OnChildrenChanged() => Rebuild();

    protected override void OnEnable() => Rebuild();

    private void Rebuild()
    {
        if (SceneObject is null || RectTransform is not { } rect || !IsRunning)
            return;
        var radius = Math.Min(rect.Size.X, rect.Size.Y) * 0.5f;
        var children = Transform.Children;
        for (var i = 0; i < children.Count; i++)
        {
            var turn = 360f * i / children.Count - OriginAngle;
            var (sin, cos) = MathF.SinCos(turn * MathF.PI / 180f);
            children[i].LocalPosition = new Vector3(cos * radius, sin * radius, 0f);
            children[i].EulerAngles = new Vector3(0f, 0f, 90f + turn - ElementRotate);
        }
    }
}
