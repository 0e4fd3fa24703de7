using Core.Client.Vellum;
using Core.Logging;
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Screens.Widgets.MaterialEffects;

/// <summary>
/// Makes an object of a view-model pulse: "+ AttachRewardEffect MaterialOverride=UI/PulsingGlow SetEnable=true SetTarget &lt;- Reward".
/// </summary>
public sealed class AttachRewardEffect : UITankoBase
{
    private readonly List<PulsatingHighlightEffect> _effects = [];

    public Material? MaterialOverride { get; set; }

    /// <inheritdoc cref="PulsatingHighlightEffect.Scale"/>
    public float Scale { get; set; } = 10f;

    /// <inheritdoc cref="PulsatingHighlightEffect.Speed"/>
    public float Speed { get; set; } = 5f;

    /// <inheritdoc cref="PulsatingHighlightEffect.ColorPower"/>
    public float ColorPower { get; set; } = 0.3f;

    public Color ColorBlink { get; set; } = Color.White;

    public bool SetEnable
    {
        get;
        set
        {
            field = value;
            SetEffectsEnabled(value);
        }
    }

    /// <summary>The object that is to pulse. The previous one stays as it is. Always reads as null.</summary>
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
        _effects.Clear();
        foreach (var receiver in GetReceivers(target))
        {
            // Two effects on one graphic would undo each other, and only one of them could be switched off.
            var effect = receiver.GetOrAddComponent<PulsatingHighlightEffect>();
            effect.Scale = Scale;
            effect.Speed = Speed;
            effect.ColorPower = ColorPower;
            effect.ColorBlink = ColorBlink;
            effect.MaterialOverride = MaterialOverride;
            _effects.Add(effect);
        }
        SetEffectsEnabled(SetEnable);
    }

    /// <summary>Returns the graphics that the target lists itself, or its first one.</summary>
    public static IReadOnlyList<SceneObject> GetReceivers(SceneObject target)
    {
        ArgumentNullException.ThrowIfNull(target);
        if (target.GetComponent<EffectReceiversList>() is { } list)
            return list.Receivers;
        // The target may still be inactive.
        if (target.GetComponentInChildren<Graphic>(includeInactive: !target.IsActive) is { } graphic)
            return [graphic.SceneObject];
        LogManager.GetLogger<AttachRewardEffect>().Error("Can't attach effect: target target doesn't have Graphic component");
        return [];
    }

    private void SetEffectsEnabled(bool isEnabled)
    {
        foreach (var effect in _effects)
        {
            if (effect.IsAlive())
                effect.Enabled = isEnabled;
        }
    }
}

/// <summary>Lists the graphics of an object that pulse if the whole object is to: "+ EffectReceiversList ReceiversGraphics=Icon,Frame".</summary>
public sealed class EffectReceiversList : TankoBase
{
    public IReadOnlyList<Graphic> ReceiversGraphics { get; set; } = [];

    public IReadOnlyList<SceneObject> Receivers => [.. ReceiversGraphics.Select(static graphic => graphic.SceneObject)];
}
