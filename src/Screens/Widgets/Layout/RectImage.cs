/*
 * Matches the rectangle's pivot, and its size under AutoSize, to the sprite each time the vertices
 * are marked dirty, which both setters also trigger.
 */
using System.Numerics;
using Engine.Ui;

namespace Screens.Widgets.Layout;

/// <summary>An image that takes over the pivot of its sprite and, with <see cref="AutoSize"/>, its size.</summary>
public sealed class RectImage : Image
{
    public bool AutoSize
    {
        get;
        set
        {
            field = value;
            SetVerticesDirty();
        }
    }

    public float AutoSizeMultiplier
    {
        get;
        set
        {
            field = value;
            SetVerticesDirty();
        }
    } = 1f;

    public override void SetVerticesDirty()
    {
        base.SetVerticesDirty();
        if (SceneObject is null || RectTransform is not { } rect)
            return;
        if (Sprite is not { } sprite)
        {
            rect.Pivot = new Vector2(0.5f);
            return;
        }
        if (AutoSize)
        {
            // With equal anchors the parent's size adds nothing, so SizeDelta is the whole size.
            rect.AnchorMax = rect.AnchorMin;
            rect.SizeDelta = sprite.Rect.Size / PixelsPerUnit * AutoSizeMultiplier;
        }
        // Turns pixels into a fraction: (32, 16) in a 64 by 64 sprite gives (0.5, 0.25). The lower
        // bound of one avoids dividing by zero.
        rect.Pivot = sprite.Pivot / Vector2.Max(sprite.Rect.Size, Vector2.One);
    }
}
