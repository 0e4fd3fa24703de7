using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets;

/// <summary>Activates or deactivates another object than its own.</summary>
public sealed class SceneObjectActivationController : TankoBase
{
    public SceneObject? TargetObject { get; set; }

    [Authored(false)]
    public bool IsActivateTarget
    {
        get => TargetObject.IsAlive() && TargetObject.IsActiveSelf;
        set
        {
            if (TargetObject.IsAlive())
                TargetObject.SetActive(value);
        }
    }
}

/// <summary>Raises an event when an animation clip calls it at its end: "event at=0.3 call=AnimationEnd".</summary>
public sealed class AnimationEventHandlerController : TankoBase
{
    public UiEvent AnimationEndEvent { get; } = new();

    public void AnimationEnd() => AnimationEndEvent.Invoke();
}

/// <summary>Plays an effect once, whenever it is triggered: "+ ParticleEffectInUI Effect=Burst TriggerForBinding &lt;- HasWon".</summary>
public sealed class ParticleEffectInUI : TankoBase
{
    private SceneObject? _createdEffect;

    /// <summary>The template of the effect, which has to start when it is activated, as animators do.</summary>
    public SceneObject? Effect { get; set; }

    /// <summary>Always reads as false.</summary>
    [Authored(false)]
    public bool TriggerForBinding
    {
        get => false;
        set
        {
            if (!value || Effect is null)
                return;
            if (!_createdEffect.IsAlive())
                _createdEffect = Effect.Instantiate(Transform);
            _createdEffect.SetActive(false);
            _createdEffect.SetActive(true);
        }
    }
}
