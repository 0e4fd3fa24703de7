using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Ui;
using Game.Client.Widgets;

namespace KrobleView.MockComponents;

/// <summary>A text in a match, independent of the class that draws it.</summary>
public interface ITextComponent
{
    string Text { get; set; }

    Color Color { get; set; }
}

/// <summary>Lets views of a match change a colour without depending on the widgets.</summary>
public abstract class GraphicColorChangerMock : TankoBase
{
    [Authored(false)]
    public abstract string CurrentColorName { get; set; }
}

/// <summary>Lets views of a match show a sprite without depending on the widgets.</summary>
public abstract class UiImageMock : TankoBase
{
    [Authored(false)]
    public abstract Sprite? Sprite { get; set; }
}

/// <summary>Lets views of a match show a text without depending on the widgets.</summary>
public abstract class SdfTextMock : TankoBase
{
    [Authored(false)]
    public abstract string Text { get; set; }

    [Authored(false)]
    public abstract float FontSize { get; set; }

    [Authored(false)]
    public abstract Color TextColor { get; set; }
}

public sealed class GraphicColorChangerWrapper : GraphicColorChangerMock
{
    public GraphicColorChanger Changer { get; set; } = null!;

    [Authored(false)]
    public override string CurrentColorName
    {
        get => Changer.CurrentColorName;
        set => Changer.CurrentColorName = value;
    }
}

public sealed class UiImageWrapper : UiImageMock
{
    public Image Image { get; set; } = null!;

    [Authored(false)]
    public override Sprite? Sprite
    {
        get => Image.Sprite;
        set => Image.Sprite = value;
    }
}

public sealed class TextLabelWrapper : SdfTextMock
{
    public Label TextField { get; set; } = null!;

    [Authored(false)]
    public override string Text
    {
        get => TextField.Text;
        set => TextField.Text = value;
    }

    [Authored(false)]
    public override float FontSize
    {
        get => TextField.FontSize;
        set => TextField.FontSize = value;
    }

    [Authored(false)]
    public override Color TextColor
    {
        get => TextField.Color;
        set => TextField.Color = value;
    }
}

/// <summary>Adapts the <see cref="WorldText"/> on the same object.</summary>
public sealed class TextLabelAdapter : TankoBase, ITextComponent
{
    private WorldText? _label;

    [Authored(false)]
    public string Text
    {
        get => Label.Text;
        set => Label.Text = value;
    }

    [Authored(false)]
    public Color Color
    {
        get => Label.Color;
        set => Label.Color = value;
    }

    private WorldText Label => _label ??= SceneObject.GetComponent<WorldText>()
        ?? throw new InvalidOperationException($"{SceneObject} has no {nameof(WorldText)}");
}
