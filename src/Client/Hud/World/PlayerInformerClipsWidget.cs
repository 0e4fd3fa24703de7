/*
 * Draws a weapon's shots as a row of cells through a shader, and swings the row to and fro on
 * request. The property setters store a value and call ForceUpdate, which writes the whole state
 * into two property blocks and hands them to the renderers. The blocks exist only between OnEnable
 * and OnDisable; a value set outside that time is kept and drawn by the next OnEnable. Shake
 * starts a countdown that Update runs down frame by frame, moving the row only while at most one
 * shot is filled.
 */
using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Rendering;

namespace Client.Hud.World;

/// <summary>The remaining shots of the current player's weapon. It shakes when the player fires without any.</summary>
public sealed class PlayerInformerClipsWidget : UITankoBase
{
    public const int MinClipsCount = 1;
    public const int MaxClipsCount = 64;
    public const float MinFilledClips = 0f;
    public const float MaxFilledClips = 64f;

    // The shader expects the number in quarters of a cell.
    private const int ClipsCountMagicMultiplier = 4;

    private static readonly int ClipsCountPropertyId = Shader.PropertyToId("_ClipsCount");
    private static readonly int FilledClipsCountPropertyId = Shader.PropertyToId("_FilledClipsCount");
    private static readonly int MainColorPropertyId = Shader.PropertyToId("_MainColor");
    private static readonly int EmptyClipColorPropertyId = Shader.PropertyToId("_EmptyClipColor");

    /// <summary>
    /// Null while the widget is disabled, which ForceUpdate takes as the sign not to draw.
    /// </summary>
    private MaterialPropertyBlock? _fillMaterialBlock;
    private MaterialPropertyBlock? _backgroundMaterialBlock;
    private int _clipsCount = MinClipsCount;
    private float _filledClipsCount;
    private bool _isStandardWeapon;
    private bool _isShakeEnable;
    /// <summary>
    /// Seconds left of the shake, counted down from ShakeDuration to 0.
    /// </summary>
    private float _shakeTime;

    public SpriteRenderer StandardWeaponFillRenderer { get; set; } = null!;

    public SpriteRenderer UltimateWeaponFillRenderer { get; set; } = null!;

    public SpriteRenderer BackgroundRenderer { get; set; } = null!;

    public Color StandardWeaponColor { get; set; } = Color.White;

    public Color UltimateWeaponColor { get; set; } = Color.White;

    public Color EmptyClipColor { get; set; } = Color.Clear;

    public Color BackgroundNormalColor { get; set; } = Color.Black;

    public Color BackgroundEmptyColor { get; set; } = Color.Black;

    /// <summary>In seconds.</summary>
    public float ShakeDuration { get; set; } = 0.3f;

    /// <summary>In seconds.</summary>
    public float ShakePeriod { get; set; } = 0.1f;

    /// <summary>The angle from one side to the other, in degrees.</summary>
    public float ShakeAngle { get; set; } = 15f;

    /// <summary>The distance from one side to the other.</summary>
    public Vector2 ShakeOffset { get; set; } = new(0.5f);

    [Authored(false)]
    public int ClipsCount
    {
        get => _clipsCount;
        set
        {
            // Clamped before the comparison, so 100 becomes 64 and a second 100 doesn't cause
            // another draw.
            var count = Math.Clamp(value, MinClipsCount, MaxClipsCount);
            if (count == _clipsCount)
                return;
            _clipsCount = count;
            ForceUpdate();
        }
    }

    /// <summary>The number of full cells, with a fraction for the next one.</summary>
    [Authored(false)]
    public float FilledClipsCount
    {
        get => _filledClipsCount;
        set
        {
            var count = Math.Clamp(value, MinFilledClips, MaxFilledClips);
            if (count == _filledClipsCount)
                return;
            _filledClipsCount = count;
            ForceUpdate();
        }
    }

    [Authored(false)]
    public bool IsStandardWeapon
    {
        get => _isStandardWeapon;
        set
        {
            if (value == _isStandardWeapon)
                return;
            _isStandardWeapon = value;
            ForceUpdate();
        }
    }

    /// <summary>Starts to shake. A shake in progress isn't extended.</summary>
    public void Shake()
    {
        if (!_isShakeEnable)
            (_isShakeEnable, _shakeTime) = (true, ShakeDuration);
    }

    /// <summary>
    /// Ends the countdown but leaves the angle and displacement as they are; RestoreClips resets
    /// those.
    /// </summary>
    public void StopShaking() => (_isShakeEnable, _shakeTime) = (false, 0f);

    public void ForceUpdate()
    {
        // Comes before the check for the blocks, so the row returns to its rest pose even while
        // the widget is disabled. Update pauses on the same condition and can't swing the row
        // again, and an interrupted shake keeps its remaining time.
        if (_filledClipsCount > 1f)
            RestoreClips();
        if (_fillMaterialBlock is null || _backgroundMaterialBlock is null)
            return;
        StandardWeaponFillRenderer.SceneObject.SetActive(_isStandardWeapon);
        UltimateWeaponFillRenderer.SceneObject.SetActive(!_isStandardWeapon);

        // Three cells give 12 here, while the filled count is sent in whole cells.
        var quarters = _clipsCount * ClipsCountMagicMultiplier;
        _fillMaterialBlock.SetInt(ClipsCountPropertyId, quarters);
        _fillMaterialBlock.SetFloat(FilledClipsCountPropertyId, _filledClipsCount);
        // Both weapons' renderers get the same block, recoloured in between, so each colour must
        // be set right before the call for its own renderer.
        _fillMaterialBlock.SetColor(MainColorPropertyId, StandardWeaponColor);
        StandardWeaponFillRenderer.SetPropertyBlock(_fillMaterialBlock);
        _fillMaterialBlock.SetColor(MainColorPropertyId, UltimateWeaponColor);
        UltimateWeaponFillRenderer.SetPropertyBlock(_fillMaterialBlock);

        _backgroundMaterialBlock.SetInt(ClipsCountPropertyId, quarters);
        // The filled count equals the number of cells, so the background is drawn as a full row
        // whatever the ammunition.
        _backgroundMaterialBlock.SetFloat(FilledClipsCountPropertyId, _clipsCount);
        // For the standard weapon, 0.9 shots give the empty colour and 1 gives the normal one. The
        // ultimate weapon keeps the normal colour even at 0.
        _backgroundMaterialBlock.SetColor(
            MainColorPropertyId, _isStandardWeapon && _filledClipsCount < 1f ? BackgroundEmptyColor : BackgroundNormalColor);
        BackgroundRenderer.SetPropertyBlock(_backgroundMaterialBlock);
    }

    protected override void Awake()
    {
        // One material serves all three renderers; their differences come from the property
        // blocks.
        var material = new Material(Shader.Find("Informer/Clips"));
        foreach (var renderer in (ReadOnlySpan<SpriteRenderer>)[BackgroundRenderer, StandardWeaponFillRenderer, UltimateWeaponFillRenderer])
        {
            (renderer.Material, renderer.Sprite) = (material, Sprite.White);
            // Scales the sprites to their size in the view file.
            renderer.Transform.LocalScale = new Vector3(renderer.Transform.Rect!.Size / Sprite.White.Size, 1f);
        }
    }

    protected override void OnEnable()
    {
        (_fillMaterialBlock, _backgroundMaterialBlock) = (new MaterialPropertyBlock(), new MaterialPropertyBlock());
        _fillMaterialBlock.SetColor(EmptyClipColorPropertyId, EmptyClipColor);
        ForceUpdate();
    }

    protected override void OnDisable() => (_fillMaterialBlock, _backgroundMaterialBlock) = (null, null);

    protected override void Update()
    {
        if (!_isShakeEnable || _filledClipsCount > 1f)
            return;
        // Takes off no more than is left, so the countdown ends at exactly 0 and stops in the same
        // frame.
        _shakeTime -= Math.Min(Time.DeltaTime, _shakeTime);
        DoShake();
        if (_shakeTime <= 0f)
            StopShaking();
    }

    private void RestoreClips()
    {
        Transform.LocalAngle = 0f;
        RectTransform.Displacement = Vector2.Zero;
    }

    private void DoShake()
    {
        // A triangle wave between 0 and 1 that needs ShakePeriod for each way, then smoothed at
        // the turns and centred on 0. With a period of 0.1, 0.3 seconds left give 1 and so a swing
        // of 0.5, 0.25 seconds give 0, and 0.2 seconds give -0.5. At 15 degrees that is 7.5, 0 and
        // -7.5.
        var swing = 1f - Math.Abs(_shakeTime / ShakePeriod % 2f - 1f);
        swing = swing * swing * (3f - 2f * swing) - 0.5f;
        Transform.LocalAngle = swing * ShakeAngle;
        RectTransform.Displacement = swing * ShakeOffset;
    }
}
