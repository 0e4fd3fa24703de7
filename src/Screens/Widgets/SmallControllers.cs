using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets;

/// <summary>Switches another part than the one that it stands on.</summary>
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

/// <summary>Tells others that a clip is over: "event at=0.3 call=AnimationEnd".</summary>
public sealed class AnimationEventHandlerController : TankoBase
{
    public UiEvent AnimationEndEvent { get; } = new();

    public void AnimationEnd() => AnimationEndEvent.Invoke();
}

/// <summary>Plays something once, whenever it is told to: "+ ParticleEffectInUI Effect=Burst TriggerForBinding &lt;- HasWon".</summary>
public sealed class ParticleEffectInUI : TankoBase
{
    private SceneObject? _createdEffect;

    /// <summary>A part that begins when it becomes active, as what enters or has an animator does.</summary>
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
