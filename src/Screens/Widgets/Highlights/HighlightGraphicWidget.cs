using Core.Client.Vellum;
using Engine.Graphics;
using Engine.Ui;

namespace Screens.Widgets.Highlights;

/// <summary>Switches a graphic between two colors: "+ HighlightGraphicWidget HighlightColor=#FFD84D IsHighlighted &lt;- IsChosen".</summary>
public class HighlightGraphicWidget : TankoBase
{
    private bool _isHighlighted;

    /// <summary>The graphic to highlight. By default, the one on the same object.</summary>
    public Graphic? Graphic { get; set; }

    public Color NormalColor { get; set; } = Color.White;

    public Color HighlightColor { get; set; } = Color.White;

    public bool IsHighlighted
    {
        get => _isHighlighted;
        set
        {
            if (_isHighlighted == value)
                return;
            _isHighlighted = value;
            UpdateGraphics();
        }
    }

    public void Initialize(Graphic graphic, Color normalColor, Color highlightColor)
    {
        Graphic = graphic;
        NormalColor = normalColor;
        HighlightColor = highlightColor;
        UpdateGraphics();
    }

    public void UpdateGraphics()
    {
        Graphic ??= SceneObject.GetComponent<Graphic>();
        if (Graphic is not null)
            Show(Graphic);
    }

    protected virtual void Show(Graphic graphic) => graphic.Color = IsHighlighted ? HighlightColor : NormalColor;

    protected override void OnEnable() => UpdateGraphics();
}

/// <summary>Switches an image between two colors and two sprites.</summary>
public sealed class HighlightImageWidget : HighlightGraphicWidget
{
    /// <summary>By default, the sprite of the image.</summary>
    public Sprite? NormalSprite { get; set; }

    /// <summary>By default, the normal sprite.</summary>
    public Sprite? HighlightSprite { get; set; }

    protected override void Show(Graphic graphic)
    {
        base.Show(graphic);
        var image = (Image)graphic;
        NormalSprite ??= image.Sprite;
        image.Sprite = IsHighlighted ? HighlightSprite ?? NormalSprite : NormalSprite;
    }
}

/// <summary>Switches a text between two colors, fonts and materials.</summary>
public sealed class HighlightTextWidget : HighlightGraphicWidget
{
    /// <summary>By default, that of the text.</summary>
    public Font? NormalFont { get; set; }

    /// <summary>By default, the normal one.</summary>
    public Font? HighlightFont { get; set; }

    /// <inheritdoc cref="NormalFont"/>
    public Material? NormalMaterial { get; set; }

    /// <inheritdoc cref="HighlightFont"/>
    public Material? HighlightMaterial { get; set; }

    protected override void Show(Graphic graphic)
    {
        base.Show(graphic);
        var text = (Label)graphic;
        NormalFont ??= text.Font;
        NormalMaterial ??= text.Material;
        text.Font = IsHighlighted ? HighlightFont ?? NormalFont : NormalFont;
        text.Material = IsHighlighted ? HighlightMaterial ?? NormalMaterial : NormalMaterial;
    }
}
