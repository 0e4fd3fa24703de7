using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Ui;
using Screens.Widgets.Tweens;

namespace Screens.Widgets.MaterialEffects;

/// <summary>Lets light run over a picture, all the time or once.</summary>
/// <example><code>
/// image Face fill=0 Sprite=play_face
///   + BattleButtonEffect MaterialOverride=UI/ButtonFlare IsEffectEnabled=true
/// </code></example>
public sealed class BattleButtonEffect : BaseMaterialEffect, IMeshModifier
{
    private static readonly int CustomUvsId = Shader.PropertyToId("_CustomUVS");
    private static readonly int SpeedId = Shader.PropertyToId("_Speed");
    private static readonly int FlarePositionId = Shader.PropertyToId("_FlarePosition");

    private ITweenManager? _tweenManager;

    public float Speed
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    } = 30f;

    /// <summary>Whether it runs all the time.</summary>
    public bool IsEffectEnabled
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Refresh();
        }
    }

    /// <summary>Where the light begins when it runs once: 0 is the left edge of the picture, 1 the right one.</summary>
    public float BlinkStartPosition { get; set; } = -0.4f;

    /// <summary>Where it ends.</summary>
    public float BlinkEndPosition { get; set; } = 1.4f;

    public UiEvent OnBlinkFinished { get; } = new();

    /// <summary>Lets it run once when it becomes true, and ends what runs all the time.</summary>
    [Authored(false)]
    public bool LaunchBlink
    {
        get => true;
        set
        {
            if (value)
                Blink();
        }
    }

    [TankoInject]
    public void Constructor(ITweenManager tweenManager) => _tweenManager = tweenManager;

    /// <summary>The picture may have come later, or lie elsewhere in its texture now.</summary>
    public void ModifyMesh(UiMesh mesh)
    {
        if (IsRunning && MaterialInstance is { } material)
            UpdateMaterialProperties(material);
    }

    protected override void UpdateMaterialProperties(Material material)
    {
        if (Graphic is not Image { Sprite: { } sprite })
            return;
        material.SetVector(CustomUvsId, sprite.Uv);
        material.SetFloat(SpeedId, IsEffectEnabled ? Speed : 0f);
        // Nothing is lit until it has run.
        if (!material.TryGetVector(FlarePositionId, out _))
            material.SetFloat(FlarePositionId, BlinkStartPosition);
    }

    private void Blink()
    {
        if (_tweenManager is null || MaterialInstance is not { } material)
            return;
        IsEffectEnabled = false;
        var duration = Math.Abs(BlinkEndPosition - BlinkStartPosition) * 10f / Speed;
        var chain = _tweenManager.BuildTweenChain()
            .Float(BlinkStartPosition, BlinkEndPosition, duration, position => material.SetFloat(FlarePositionId, position))
            .TweenAction(OnBlinkFinished.Invoke)
            .Sequence();
        chain.Play(chain.Dispose);
    }
}
