using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>Creates controls that consist of several objects.</summary>
public static class Controls
{
    /// <summary>Creates a child object with a rectangle.</summary>
    public static SceneObject AddChild(this SceneObject parent, string name)
    {
        var child = new SceneObject(name, parent.Scene);
        child.Transform.SetParent(parent.Transform, keepWorld: false);
        child.AddComponent<RectTransform>();
        return child;
    }

    /// <summary>Adds a scroll view with a viewport that clips its content.</summary>
    /// <returns>The viewport. The content has to be added to it, and then passed to <see cref="SetContent"/>.</returns>
    public static SceneObject AddScrollView(SceneObject target)
    {
        var view = target.AddComponent<ScrollView>();
        var viewport = target.AddChild("Viewport");
        viewport.Transform.Rect!.Cover();
        viewport.AddComponent<RectMask>();
        // Catches pointers in the gaps of the content, so that the view can be dragged there as well.
        viewport.AddComponent<Image>().Color = Color.Clear;
        view.Viewport = viewport.Transform.Rect;
        return viewport;
    }

    /// <summary>Sets the content of a scroll view and places it at the start, from where it grows down or to the right.</summary>
    public static void SetContent(ScrollView view, RectTransform content)
    {
        view.Content = content;
        if (view.IsHorizontal && !view.IsVertical)
        {
            content.Pivot = new Vector2(0f, 0.5f);
            content.SetAnchors(Vector2.Zero, new Vector2(0f, 1f));
        }
        else
        {
            content.Pivot = new Vector2(0.5f, 1f);
            content.SetAnchors(new Vector2(0f, 1f), Vector2.One);
        }
        content.SetOffsets(Vector2.Zero, Vector2.Zero);
    }

    /// <summary>Adds an input field with its text, placeholder and caret.</summary>
    public static InputField AddInputField(SceneObject target, float margin = 24f)
    {
        var field = target.AddComponent<InputField>();
        AddParts(field, margin);
        return field;
    }

    internal static void AddParts(InputField field, float margin = 24f)
    {
        var area = field.SceneObject.AddChild("Area");
        area.Transform.Rect!.SetAnchors(Vector2.Zero, Vector2.One);
        area.Transform.Rect.SetOffsets(new Vector2(margin, margin * 0.5f), new Vector2(-margin, -margin * 0.5f));
        area.AddComponent<RectMask>();
        field.Placeholder = AddLabel(area, "Placeholder");
        field.Label = AddLabel(area, "Text");
        field.Label.HasTags = false;
        var caret = area.AddChild("Caret");
        caret.Transform.Rect!.Cover();
        field.Caret = caret.AddComponent<InputCaret>();
    }

    private static Label AddLabel(SceneObject area, string name)
    {
        var labelObject = area.AddChild(name);
        labelObject.Transform.Rect!.Cover();
        var label = labelObject.AddComponent<Label>();
        (label.Wraps, label.Alignment) = (false, new Vector2(0f, 0.5f));
        return label;
    }
}
