using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Ui;

namespace Screens.Widgets.MaterialEffects;

/// <summary>Fills the icon of a perk with color while it gets ready, and flashes a ring around it when it is.</summary>
/// <example><code>
/// image Icon size=100 Sprite &lt;- Icon
///   + MainHUDPerkEffect MaterialOverride=UI/PerkButton AdditionalSpaceOffset=100 FillAmount &lt;- Covered PerkColor &lt;- FillColor
/// </code></example>
public sealed class MainHUDPerkEffect : BaseMeshAndMaterialEffect
{
    private const float Tolerance = 0.001f;
    private static readonly int FillAmountId = Shader.PropertyToId("_FillAmount");
    private static readonly int PerkColorId = Shader.PropertyToId("_PerkColor");
    private static readonly int BlinkToggleId = Shader.PropertyToId("_BlinkToggle");

    // Kept after the flash until the perk is used again, so that the ring flashes only once.
    private Routine? _blink;
    private float _blinkToggle;

    public Color PerkColor
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    } = Color.White;

    /// <summary>The part that is still missing, from 0 to 1.</summary>
    public float FillAmount
    {
        get;
        set
        {
            if (!float.IsFinite(value))
                return;
            field = Math.Clamp(value, 0f, 1f);
            Refresh();
            if (IsReady)
                PlayBlinkAnimation();
            else if (field > 1f - Tolerance)
                StopBlinkAnimation();
        }
    } = 1f;

    /// <summary>The distance between the center of the icon and the corners of the ring's quad.</summary>
    public float AdditionalSpaceOffset { get; set; } = 100f;

    /// <summary>In seconds.</summary>
    public float BlinkAnimationDuration { get; set; } = 0.6f;

    /// <summary>The brightness of the ring during the animation, over the time from 0 to 1. The last value remains.</summary>
    public AnimationCurve BlinkAnimationCurve { get; set; } = new(new Keyframe(0f, 0f), new Keyframe(0.25f, 1f), new Keyframe(1f, 0f));

    private bool IsReady => FillAmount < Tolerance;

    public bool IsBlinkAnimationPlayed() => _blink is not null;

    public void PlayBlinkAnimation()
    {
        if (_blink is not null)
            return;
        SetBlink(0f);
        if (IsRunning)
            _blink = StartRoutine(Blink());
    }

    public void StopBlinkAnimation()
    {
        if (_blink is null)
            return;
        _blink.Stop();
        _blink = null;
        SetBlink(0f);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (MathF.Abs(FillAmount - 1f) < Tolerance && MaterialOverride is not null)
            PlayBlinkAnimation();
    }

    protected override void OnDisable()
    {
        StopBlinkAnimation();
        base.OnDisable();
    }

    protected override void UpdateMaterialProperties(Material material)
    {
        material.SetFloat(FillAmountId, FillAmount);
        material.SetColor(PerkColorId, PerkColor);
        material.SetFloat(BlinkToggleId, _blinkToggle);
    }

    /// <summary>Adds the position within the sprite, which the shader needs, and a larger quad for the ring below the icon.</summary>
    protected override void ChangeMesh(UiMesh mesh)
    {
        if (mesh.Count < 4 || Graphic is not Image { Sprite: { } sprite })
            return;
        var (start, size) = (new Vector2(sprite.Uv.X, sprite.Uv.Y), new Vector2(sprite.Uv.Z - sprite.Uv.X, sprite.Uv.W - sprite.Uv.Y));
        Span<UiVertex> inner = stackalloc UiVertex[4];
        Span<UiVertex> outer = stackalloc UiVertex[4];
        mesh.Vertices[..4].CopyTo(inner);
        var center = Vector3.Zero;
        foreach (ref var vertex in inner)
        {
            vertex.Uv1 = (vertex.Uv - start) / size;
            center += vertex.Position * 0.25f;
        }
        for (var i = 0; i < 4; i++)
        {
            var away = inner[i].Position - center;
            outer[i] = inner[i];
            outer[i].Position = away == Vector3.Zero ? center : center + Vector3.Normalize(away) * AdditionalSpaceOffset;
            (outer[i].Uv1, outer[i].Uv2) = (default, inner[i].Uv1 + new Vector2(2f));
        }
        mesh.Clear();
        mesh.AddQuad(outer[0], outer[1], outer[2], outer[3]);
        mesh.AddQuad(inner[0], inner[1], inner[2], inner[3]);
    }

    private IEnumerator<Wait> Blink()
    {
        for (var remaining = BlinkAnimationDuration; remaining > 0f;)
        {
            remaining -= Time.DeltaTime;
            SetBlink(Math.Clamp(BlinkAnimationCurve.Evaluate(Math.Clamp(1f - remaining / BlinkAnimationDuration, 0f, 1f)), 0f, 1f));
            yield return Wait.Frame;
        }
    }

    private void SetBlink(float value)
    {
        _blinkToggle = value;
        if (IsRunning)
            MaterialInstance?.SetFloat(BlinkToggleId, value);
    }
}
