using System.Numerics;
using Core.Client.Vellum;
using Core.Logging;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Behaviours;

/// <summary>Gives its object a scale, for good, when it is told.</summary>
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

/// <summary>Gives its object one scale or another: "+ ToggleScaleWidget TargetScale=1.2 IsForceScale &lt;- IsChosen".</summary>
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

/// <summary>Lets a view-model decide which cameras see its object.</summary>
public sealed class ChangeLayerWidget : TankoBase
{
    [Authored(false)]
    public int Layer
    {
        get => SceneObject.Layer;
        set => SceneObject.Layer = value;
    }
}

/// <summary>Tells several animators at once that they may end: "+ AnimatorSkipWidget Animators=Card,Rays FinishPropertyName=IsSkipped IsSkip &lt;- IsSkipped".</summary>
public sealed class AnimatorSkipWidget : TankoBase
{
    private bool _isSkip;

    /// <summary>A switch of each of them.</summary>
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

/// <summary>Hides what an animator moves together with its own object, so that it doesn't stand there half moved the next time.</summary>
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
