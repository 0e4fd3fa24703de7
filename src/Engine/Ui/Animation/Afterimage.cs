using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>A picture of a window that has been closed. It fades out and ignores pointers.</summary>
public sealed class Afterimage : Graphic
{
    private const float Duration = 0.12f;

    private readonly UiMesh _picture = new();
    private float _time;

    /// <summary>Creates an afterimage of a view if a part of it has the entrance <see cref="EntranceKind.Window"/>.</summary>
    public static void LeaveBehind(SceneObject view)
    {
        ArgumentNullException.ThrowIfNull(view);
        if (view.Transform.Parent is not { } layer || !HasWindow(view))
            return;
        var left = layer.SceneObject.AddChild(nameof(Afterimage));
        left.Transform.SiblingIndex = view.Transform.SiblingIndex;
        var image = left.AddComponent<Afterimage>();
        image.IsRaycastTarget = false;
        if (Matrix3x2.Invert(left.Transform.ToPlane(), out var toImage))
            image.Take(view, toImage, 1f);
    }

    protected internal override void Update()
    {
        // The frame that creates the next screen may be long, and would skip the fading.
        _time += Math.Min(Time.UnscaledDeltaTime, 0.05f);
        Tint = Color.White.WithAlpha(Math.Max(0f, 1f - _time / Duration));
        if (_time >= Duration)
            SceneObject.Destroy();
    }

    protected override void Populate(UiMesh mesh) => mesh.Add(_picture, Matrix3x2.Identity, Color32.White);

    private static bool HasWindow(SceneObject view)
    {
        foreach (var entrance in view.GetComponentsInChildren<Entrance>())
        {
            if (entrance.Motion == EntranceKind.Window)
                return true;
        }
        return false;
    }

    private void Take(SceneObject sceneObject, in Matrix3x2 toImage, float opacity)
    {
        if (!sceneObject.IsActive)
            return;
        foreach (var component in sceneObject.Components)
        {
            // Clipped content is left out: without its mask, a list would exceed its edges.
            if (component is Mask or RectMask)
                return;
            if (component is CanvasGroup group)
                opacity *= group.Opacity;
        }
        foreach (var component in sceneObject.Components)
        {
            if (component is Graphic { IsRunning: true } graphic)
                graphic.CopyTo(_picture, toImage, opacity);
        }
        foreach (var child in sceneObject.Transform.Children)
            Take(child.SceneObject, toImage, opacity);
    }
}
