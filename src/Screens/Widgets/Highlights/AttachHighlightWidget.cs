/*
 * Connects a highlight state to a target that can change at run time. AttachToTarget puts a
 * HighlightGraphicWidget on the target's graphic and hands it the colors and the state;
 * SetHighlighted then drives that widget.
 */
using Core.Client.Vellum;
using Core.Logging;
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Screens.Widgets.Highlights;

/// <summary>Highlights an object that a view-model provides.</summary>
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
            // The value is kept even without a widget, so that AttachToTarget can apply it later.
            field = value;
            if (_widget.IsAlive())
                _widget.IsHighlighted = value;
        }
    }

    /// <summary>The object to highlight. The previous one keeps its color. Always reads as null.</summary>
    [Authored(false)]
    public SceneObject? SetTarget
    {
        get => null;
        set => AttachToTarget(value);
    }

    public void AttachToTarget(SceneObject? target)
    {
        // A missing target leaves the previous widget attached, and SetHighlighted still controls
        // it.
        if (!target.IsAlive())
            return;
        // The target may still be inactive.
        if (target.GetComponentInChildren<Graphic>(includeInactive: !target.IsActive) is not { } graphic)
        {
            LogManager.GetLogger<AttachHighlightWidget>().Error("Can't attach effect: target target doesn't have Graphic component");
            return;
        }
        _widget = graphic.SceneObject.GetOrAddComponent<HighlightGraphicWidget>();
        // Initialize comes first because the IsHighlighted setter repaints only on a change, and
        // then needs the new colors.
        _widget.Initialize(graphic, NormalColor, HighlightedColor);
        _widget.IsHighlighted = SetHighlighted;
    }
}
