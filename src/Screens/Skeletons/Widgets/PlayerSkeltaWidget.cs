/*
 * Keeps one set of display settings for a player's figure and passes them to two SkeltaWidgets,
 * one per side. Setters store their value and call Apply, which pushes position, scale, skin and
 * animations to both widgets, or ApplyVisibility, which decides which side is active. A builder
 * result brings the graphics of both sides, and its setter hands them over and then repeats both
 * steps. It reaches just the widgets that are present at that moment, so both widgets have to be
 * set before the result.
 */
using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Skeletons;

namespace Screens.Skeletons;

/// <summary>Shows either the front or the back of a player's figure.</summary>
public sealed class PlayerSkeltaWidget : UITankoBase
{
    private SkeltaWidget? _frontSkeltaWidget;
    private SkeltaWidget? _backSkeltaWidget;
    private ISkeltaSkeletonBuilderResult? _skeletonBuilderResult;
    private Vector2 _pinPosition = new(0.5f);
    private float _scale = 1f;
    private string _frontSkinName = "";
    private string _backSkinName = "";
    /// <summary>
    /// Kept as the same list object between calls of Apply. SkeltaWidget compares lists by
    /// reference, so changing the scale, for example, doesn't restart the animation.
    /// </summary>
    private IReadOnlyList<string>? _frontAnimationSequence;
    private IReadOnlyList<string>? _backAnimationSequence;
    private bool _showBack;
    private bool _isVisible = true;

    public SkeltaWidget? FrontSkeltaWidget
    {
        get => _frontSkeltaWidget;
        set
        {
            _frontSkeltaWidget = value;
            value?.RectTransform.Cover();
        }
    }

    public SkeltaWidget? BackSkeltaWidget
    {
        get => _backSkeltaWidget;
        set
        {
            _backSkeltaWidget = value;
            value?.RectTransform.Cover();
        }
    }

    public bool IsVisible
    {
        get => _isVisible;
        set
        {
            _isVisible = value;
            ApplyVisibility();
        }
    }

    public Vector2 PinPosition
    {
        get => _pinPosition;
        set
        {
            _pinPosition = value;
            Apply();
        }
    }

    public float Scale
    {
        get => _scale;
        set
        {
            _scale = value;
            Apply();
        }
    }

    public string FrontSkinName
    {
        get => _frontSkinName;
        set
        {
            _frontSkinName = value;
            Apply();
        }
    }

    public string FrontAnimationName
    {
        get => _frontAnimationSequence is [var first, ..] ? first : "";
        // Wraps the name in a new list, which SkeltaWidget sees as a change. Setting "idle" twice
        // therefore restarts "idle".
        set => FrontAnimationSequence = [value];
    }

    public IReadOnlyList<string>? FrontAnimationSequence
    {
        get => _frontAnimationSequence;
        set
        {
            _frontAnimationSequence = value;
            Apply();
        }
    }

    public string BackSkinName
    {
        get => _backSkinName;
        set
        {
            _backSkinName = value;
            Apply();
        }
    }

    public string BackAnimationName
    {
        get => _backAnimationSequence is [var first, ..] ? first : "";
        set => BackAnimationSequence = [value];
    }

    public IReadOnlyList<string>? BackAnimationSequence
    {
        get => _backAnimationSequence;
        set
        {
            _backAnimationSequence = value;
            Apply();
        }
    }

    public bool ShowBack
    {
        get => _showBack;
        set
        {
            if (_showBack == value)
                return;
            _showBack = value;
            ApplyVisibility();
        }
    }

    [Authored(false)]
    public ISkeltaSkeletonBuilderResult? SkeletonBuilderResult
    {
        get => _skeletonBuilderResult;
        set
        {
            if (_skeletonBuilderResult == value)
                return;
            _skeletonBuilderResult = value;
            // A null or a result of another type is remembered, but the widgets keep the graphics
            // they have.
            if (value is not PlayerSkeltaSkeletonUIBuilderResult result)
                return;
            SetGraphic(_backSkeltaWidget, result.Back);
            SetGraphic(_frontSkeltaWidget, result.Front);
            // Repeats the stored settings and the visibility, so that values set before the result
            // arrived take effect with it.
            Apply();
            ApplyVisibility();
        }
    }

    private static void SetGraphic(SkeltaWidget? widget, ISkeltaSkeletonGraphic? side)
    {
        // A result may lack a side. The widget of that side is then left as it is.
        if (widget is not null && side is not null)
            widget.SkeletonGraphic = side.SceneObject.GetComponent<SkeletonGraphic>();
    }

    /// <summary>Passes all settings to both sides, which ignore unchanged ones.</summary>
    private void Apply()
    {
        Apply(_frontSkeltaWidget, _frontSkinName, _frontAnimationSequence);
        Apply(_backSkeltaWidget, _backSkinName, _backAnimationSequence);
    }

    private void Apply(SkeltaWidget? widget, string skinName, IReadOnlyList<string>? animationSequence)
    {
        if (widget is null)
            return;
        widget.SkinName = skinName;
        widget.AnimationSequence = animationSequence;
        widget.PinPosition = _pinPosition;
        widget.Scale = _scale;
    }

    private void ApplyVisibility()
    {
        // At most one side is active. With _isVisible true and _showBack false, the front gets
        // true and the back false; with _isVisible false, both get false. This switches the
        // widget's own object, not SkeltaWidget.IsVisible, which switches the graphic inside it.
        _frontSkeltaWidget?.SceneObject.SetActive(_isVisible && !_showBack);
        _backSkeltaWidget?.SceneObject.SetActive(_isVisible && _showBack);
    }
}
