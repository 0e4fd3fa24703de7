using Core.Client.Vellum;
using Core.Logging;
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Screens.Widgets.Highlights;

/// <summary>Highlights something that a view-model has made or points to.</summary>
public sealed class AttachHighlightWidget : UITankoBase
{
    private HighlightGraphicWidget? _widget;

    public Color NormalColor { get; set; } = Color.White;

    public Color HighlightedColor { get; set; } = Color.White;

    public bool SetHighlighted
    {
        get;
        set
        {
            field = value;
            if (_widget.IsAlive())
                _widget.IsHighlighted = value;
        }
    }

    /// <summary>What was highlighted before stays so. Gives none.</summary>
    [Authored(false)]
    public SceneObject? SetTarget
    {
        get => null;
        set => AttachToTarget(value);
    }

    public void AttachToTarget(SceneObject? target)
    {
        if (!target.IsAlive())
            return;
        // It may be given before it is seen.
        if (target.GetComponentInChildren<Graphic>(includeInactive: !target.IsActive) is not { } graphic)
        {
            LogManager.GetLogger<AttachHighlightWidget>().Error("Can't attach effect: target target doesn't have Graphic component");
            return;
        }
        _widget = graphic.SceneObject.GetOrAddComponent<HighlightGraphicWidget>();
        _widget.Initialize(graphic, NormalColor, HighlightedColor);
        _widget.IsHighlighted = SetHighlighted;
    }
}
