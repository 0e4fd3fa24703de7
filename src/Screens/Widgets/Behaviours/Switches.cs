using System.Numerics;
using Core.Client.Vellum;
using Core.Logging;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Behaviours;

/// <summary>Sets the scale of its object when <see cref="IsForceScale"/> is set to true, and never resets it.</summary>
public sealed class ForceScaleWidget : TankoBase
{
    private bool _isForceScale;

    public Vector3 TargetScale { get; set; } = Vector3.One;

    [Authored(false)]
    public bool IsForceScale
    {
        get => _isForceScale;
        set
        {
            if (!value)
                return;
            _isForceScale = true;
            Transform.LocalScale = TargetScale;
        }
    }
}

/// <summary>Switches its object between two scales: "+ ToggleScaleWidget TargetScale=1.2 IsForceScale &lt;- IsChosen".</summary>
public sealed class ToggleScaleWidget : TankoBase
{
    private bool _isForceScale;

    public float TargetScale { get; set; } = 1f;

    public float DefaultScale { get; set; } = 1f;

    [Authored(false)]
    public bool IsForceScale
    {
        get => _isForceScale;
        set
        {
            _isForceScale = value;
            Transform.LocalScale = new Vector3(value ? TargetScale : DefaultScale);
        }
    }
}

/// <summary>Lets a view-model set the layer of its object, which decides which cameras see it.</summary>
public sealed class ChangeLayerWidget : TankoBase
{
    [Authored(false)]
    public int Layer
    {
        get => SceneObject.Layer;
        set => SceneObject.Layer = value;
    }
}

/// <summary>
/// Sets a parameter of several animators at once, so that they skip to their end:
/// "+ AnimatorSkipWidget Animators=Card,Rays FinishPropertyName=IsSkipped IsSkip &lt;- IsSkipped".
/// </summary>
public sealed class AnimatorSkipWidget : TankoBase
{
    private bool _isSkip;

    /// <summary>The name of a boolean parameter that all these animators have.</summary>
    public string FinishPropertyName { get; set; } = "";

    public IReadOnlyList<Animator> Animators { get; set; } = [];

    [Authored(false)]
    public bool IsSkip
    {
        get => _isSkip;
        set
        {
            _isSkip = value;
            foreach (var animator in Animators)
                animator.SetBool(FinishPropertyName, value);
        }
    }
}

/// <summary>Hides the object of an animator together with its own, so that no half-finished animation shows the next time.</summary>
public sealed class DisableAnimationRootOnHideWidget : TankoBase
{
    public Animator? Animator { get; set; }

    protected override void OnDisable()
    {
        if (Animator.IsAlive())
            Animator.SceneObject.SetActive(false);
        else
            LogManager.GetLogger<DisableAnimationRootOnHideWidget>().Error("No animation to control wasn't set");
    }
}
