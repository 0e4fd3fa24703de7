using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Skeletons;
using Screens.Skeletons;

namespace KrobleView.MatchView.Effects;

/// <summary>An effect with a skeleton of its own, such as a player's shield. It appears, idles and disappears.</summary>
public partial class EffectView : SkeltaView
{
    // The effect is larger than the object that it encloses, and a little lower.
    private const float Margin = 1.3f;
    private const float Sinking = 0.15f;

    [Authored(false)]
    public virtual string EffectName { get; set; } = "";

    /// <summary>The colour for the white parts of the drawing. Must be set before the view starts.</summary>
    [Authored(false)]
    public Color Color { get; set; } = Color.White;

    public override string SkeltaResourceId => "skeltas_effects_" + EffectName;

    public override SortingLayer SortingLayer => SortingLayer.VfxAlphaBlend;

    public static float GetScaleToEncapsulateProportionally(Vector2 innerSize, Vector2 outerSize) =>
        outerSize.X / outerSize.Y > innerSize.X / innerSize.Y ? innerSize.Y / outerSize.Y : innerSize.X / outerSize.X;

    public override void OnStart()
    {
        base.OnStart();
        if (Renderer is SkeletonAnimation figure)
            figure.Color = Color;
    }

    public virtual void Appear()
    {
        SceneObject.SetActive(true);
        AnimationController.PlayOnce("appear", 0, returnToSetupPose: false, onStop: OnAppearComplete);
    }

    public virtual void OnAppearComplete(ISkeltaTrackEntry entry) => AnimationController.SwitchTo("idle");

    public virtual void OnDisappearComplete(ISkeltaTrackEntry entry) => SceneObject.SetActive(false);

    public virtual void Disappear()
    {
        if (SkeletonAnimation is null)
            return;
        if (AnimationController.HasAnimation("disappear"))
            AnimationController.PlayOnce("disappear", 0, returnToSetupPose: false, onStop: OnDisappearComplete);
        else
            SceneObject.SetActive(false);
    }

    public virtual void ForceDisable() => SceneObject.SetActive(false);

    /// <summary>Places the effect around an object and adapts its size.</summary>
    public void PutOnObject(Transform other)
    {
        ArgumentNullException.ThrowIfNull(other);
        if (Renderer is null || other.SceneObject.GetComponentInChildren<Renderer>() is not { } inner)
            return;
        var (innerBounds, effectBounds) = (inner.Bounds, Renderer.Bounds);
        Transform.LocalScale *= GetScaleToEncapsulateProportionally(
            new Vector2(innerBounds.Width, innerBounds.Height), new Vector2(effectBounds.Width, effectBounds.Height)) * Margin;
        Transform.Position = other.Position - new Vector3(0f, Sinking * innerBounds.Width, 0f);
        Graphics!.Position = new Vector3((innerBounds.Min + innerBounds.Max) / 2f, 0f);
    }
}
