using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Ui;
using Screens.Widgets.Tweens;

namespace Screens.Widgets.MaterialEffects;

/// <summary>Moves a light across an image, continuously or once.</summary>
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

    /// <summary>Whether the light moves continuously.</summary>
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

    /// <summary>The start of a single run: 0 is the left edge of the image, 1 the right one.</summary>
    public float BlinkStartPosition { get; set; } = -0.4f;

    /// <summary>The end of a single run.</summary>
    public float BlinkEndPosition { get; set; } = 1.4f;

    public UiEvent OnBlinkFinished { get; } = new();

    /// <summary>Starts a single run when it is set to true, and ends the continuous one.</summary>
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

    /// <summary>Updates the material, because the sprite or its place in the texture may have changed.</summary>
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
        // Before the first run, the light is outside of the image.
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
