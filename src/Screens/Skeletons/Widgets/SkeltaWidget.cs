using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Skeletons;
using Screens.Widgets.MaterialEffects;

namespace Screens.Skeletons;

/// <summary>Shows a figure that someone else has created.</summary>
public class SkeltaWidget : UITankoBase
{
    private const float SamePoint = 1e-10f;
    private const float FirstStep = 0.001f;

    private Vector2 _pinPosition = new(0.5f);
    private float _scale = 1f;
    private string _skinName = "";
    private IReadOnlyList<string>? _animationSequence;
    private SkeletonGraphic? _skeletonGraphic;
    private bool _isVisible = true;

    /// <summary>Whether the last animation of the sequence loops.</summary>
    public bool IsLoop { get; set; } = true;

    /// <summary>Replaces the material of the figure, if set.</summary>
    public Material? Material { get; set; }

    [Authored(false)]
    public SkeletonGraphic? SkeletonGraphic
    {
        get => _skeletonGraphic;
        set
        {
            if (_skeletonGraphic == value)
                return;
            // The previous figure belongs to someone else, who may still need it, so it is only hidden.
            if (_skeletonGraphic.IsAlive())
                _skeletonGraphic.SceneObject.SetActive(false);
            _skeletonGraphic = value;
            if (value is null)
                return;
            if (Material is not null)
                value.Material = Material;
            value.Transform.SetParent(Transform, keepWorld: false);
            value.RectTransform.Cover();
            ApplyPin();
            ApplyScale();
            ApplySkin();
            ApplyAnimationSequence();
            ApplyVisibility();
            ApplyCover();
        }
    }

    /// <summary>The position of the figure in the rectangle, from (0, 0) at the lower left to (1, 1).</summary>
    public Vector2 PinPosition
    {
        get => _pinPosition;
        set
        {
            if (Vector2.DistanceSquared(_pinPosition, value) < SamePoint)
                return;
            _pinPosition = value;
            ApplyPin();
        }
    }

    public float Scale
    {
        get => _scale;
        set
        {
            if (_scale == value)
                return;
            _scale = value;
            ApplyScale();
        }
    }

    public string SkinName
    {
        get => _skinName;
        set
        {
            if (_skinName == value)
                return;
            _skinName = value;
            ApplySkin();
        }
    }

    /// <summary>The first animation of the sequence. Setting it restarts the animation, even if the name is the same.</summary>
    public string AnimationName
    {
        get => _animationSequence is [var first, ..] ? first : "";
        set => AnimationSequence = [value];
    }

    /// <summary>The animations to play one after another. Those that the figure doesn't have are skipped.</summary>
    public IReadOnlyList<string>? AnimationSequence
    {
        get => _animationSequence;
        set
        {
            if (_animationSequence == value)
                return;
            _animationSequence = value;
            ApplyAnimationSequence();
        }
    }

    public bool IsVisible
    {
        get => _isVisible;
        set
        {
            if (_isVisible == value)
                return;
            _isVisible = value;
            ApplyVisibility();
        }
    }

    /// <summary>A color over the figure, to show it as a shadow. <see cref="CoverAmount"/> sets its strength.</summary>
    public Color CoverColor
    {
        get;
        set
        {
            field = value;
            ApplyCover();
        }
    }

    /// <summary>From 0 to 1.</summary>
    public float CoverAmount
    {
        get;
        set
        {
            field = value;
            ApplyCover();
        }
    }

    private void ApplyPin() => _skeletonGraphic?.RectTransform.Pin(_pinPosition);

    private void ApplyScale()
    {
        if (_skeletonGraphic is not null)
            _skeletonGraphic.Transform.LocalScale = new Vector3(_scale);
    }

    private void ApplySkin()
    {
        if (_skeletonGraphic?.Skeleton is not { } skeleton || string.IsNullOrEmpty(_skinName))
            return;
        skeleton.SetSkin(_skinName);
        skeleton.ResetBones();
        skeleton.ResetPictures();
    }

    private void ApplyAnimationSequence()
    {
        if (_skeletonGraphic?.Skeleton is not { } skeleton)
            return;
        string[] names = [.. (_animationSequence ?? []).Where(name => !string.IsNullOrEmpty(name) && skeleton.Model.HasClip(name))];
        for (var i = 0; i < names.Length; i++)
        {
            var isLoop = IsLoop && i == names.Length - 1;
            if (i > 0)
            {
                skeleton.Add(0, names[i], isLoop);
                continue;
            }
            skeleton.Set(0, names[i], isLoop);
            _skeletonGraphic.Advance(FirstStep);
        }
    }

    private void ApplyCover()
    {
        var color = CoverColor.WithAlpha(CoverColor.A * CoverAmount);
        if (_skeletonGraphic is null || (color.A <= 0f && _skeletonGraphic.SceneObject.GetComponent<SpriteBlendOverlayEffect>() is null))
            return;
        var cover = _skeletonGraphic.SceneObject.GetOrAddComponent<SpriteBlendOverlayEffect>();
        cover.BlendColor = color;
        // Null restores the normal material.
        cover.MaterialOverride = color.A > 0f ? cover.MaterialOverride ?? new Material(Shader.Find("UI/BlendOverlay")) : null;
    }

    private void ApplyVisibility()
    {
        if (_skeletonGraphic is not null)
            _skeletonGraphic.SceneObject.SetActive(_isVisible);
    }
}

/// <summary>Shows a figure with only one side, as the builder returns it.</summary>
public sealed class StaticSkeltaWidget : SkeltaWidget
{
    private ISkeltaSkeletonBuilderResult? _skeletonBuilderResult;

    [Authored(false)]
    public ISkeltaSkeletonBuilderResult? SkeletonFactoryResult
    {
        get => _skeletonBuilderResult;
        set
        {
            if (_skeletonBuilderResult == value)
                return;
            _skeletonBuilderResult = value;
            if (value is StaticSkeltaSkeletonUIBuilderResult { Animation: { } animation })
                SkeletonGraphic = animation.SceneObject.GetComponent<SkeletonGraphic>();
        }
    }
}
