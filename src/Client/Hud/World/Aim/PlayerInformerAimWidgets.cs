/*
 * Shows the player the range and direction of a weapon or perk while aiming, as two cones under a
 * common root: a fill and a background. Initialize stores the weapon or perk and calls Begin,
 * which runs OnInitialize to create the cones, read the range and follow the axis state of the
 * input. Changes of that state go through UpdateIsManualAim, which sets up the cones and restarts
 * the interpolators. From then on LateUpdate fills, fades and turns the shape in each frame and,
 * for weapons with a range finder, cuts it off at obstacles.
 */
using System.Numerics;
using Core.Client.Vellum;
using Core.Rx;
using Core.Rx.IoC;
using Engine;
using Engine.Graphics;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Fight.Input;
using Game.Common.Fight.WeaponSystem.Weapons.Client;
using KrobleView;
using KrobleView._Zaridoro.Facade.DI;
using KrobleView.MatchView;
using KrobleView.Utils;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Client.Hud.World;

public interface IPlayerInformerAimWidget : IDisposable
{
    void SetVisible(bool isVisible);
}

public interface IPlayerInformerWeaponAimWidget : IPlayerInformerAimWidget
{
    IRxWeapon Weapon { get; }

    void Initialize(IRxUserInput userInput, IRxWeapon weapon, PlayerInformerWeaponTypes weaponType);
}

public interface IPlayerInformerPerkAimWidget : IPlayerInformerAimWidget
{
    IRxPerk Perk { get; }

    void Initialize(IRxUserInput userInput, IRxPerk perk);
}

/// <summary>Base class of widgets that show the current player where a weapon or perk will hit.</summary>
public abstract class PlayerInformerAimWidgetBase : TankoBase, IPlayerInformerAimWidget
{
    /// <summary>
    /// Converts weapon delays, which are counted in ticks: a delay of 5 becomes 500 ms.
    /// </summary>
    protected const int MillisecondsPerTick = 100;

    // Fast enough for a mouse, and smooth enough for a finger.
    private const float RotationSeconds = 0.03f;

    protected SmoothDampInterpolator RotationSmoothDampInterpolator { get; } = new();

    protected SmoothLinearInterpolator AimFillSmoothLinearInterpolator { get; } = new();

    protected SmoothLinearInterpolator AimAlphaSmoothLinearInterpolator { get; } = new();

    protected ICompositeDisposable CompositeDisposable { get; } = RxExtensions.CreateCompositeDisposable();

    protected IRxUserInput UserInput { get; private set; } = null!;

    public virtual void SetVisible(bool isVisible) => SceneObject.SetActive(isVisible);

    public void Dispose()
    {
        // The subscriptions end first, so that no change of the input reaches a destroyed object.
        CompositeDisposable.Dispose();
        if (SceneObject.IsAlive())
            SceneObject.Destroy();
    }

    /// <summary>
    /// The caller must have stored its weapon or perk already, because OnInitialize reads it.
    /// </summary>
    protected void Begin(IRxUserInput userInput)
    {
        UserInput = userInput;
        RotationSmoothDampInterpolator.Set(RotationSeconds);
        OnInitialize();
    }

    protected abstract void OnInitialize();
}

/// <summary>The aim of shots in a direction: a sector or a strip that turns with the stick.</summary>
public abstract class PlayerInformerSectorAimBase : PlayerInformerAimWidgetBase
{
    private const int Segments = 20;

    /// <summary>
    /// 20 segments have 21 corners, counting both ends. Both cones hold this same array, and
    /// LateUpdate overwrites it in place.
    /// </summary>
    private readonly float[] _obstacleDistances = new float[Segments + 1];
    private Transform? _conesRoot;
    private AimCone _coneFill = null!;
    private AimCone _coneBackground = null!;
    private PlayerDef _playerDef = null!;
    private bool _isManualAim;

    /// <summary>The time that the shape takes to fill before the shot, in milliseconds.</summary>
    protected abstract int FillDurationMs { get; }

    protected abstract float Radius { get; }

    /// <summary>The angle in degrees, or 0 for a strip.</summary>
    protected abstract float Angle { get; }

    protected abstract bool IsInFillProgress { get; }

    protected abstract Vector2 Axis { get; }

    /// <summary>The height above the player's feet at which the shape begins.</summary>
    protected virtual float Height => 0f;

    /// <summary>Measures how far the shots get. Null if obstacles don't stop them.</summary>
    private protected virtual ShotRangeFinder? RangeFinder => null;

    protected override void OnInitialize()
    {
        _playerDef = BaseDataFacade.Instance.PlayerDef;
        // The cones turn with this child, so the widget itself keeps its rotation.
        _conesRoot = new SceneObject("ConesRoot").Transform;
        _conesRoot.SetParent(Transform, keepWorld: false);
        _coneFill = CreateAimCone("ConeFill");
        _coneBackground = CreateAimCone("ConeBackground");
    }

    protected void UpdateIsManualAim(bool isManualAim, bool isDeadZone)
    {
        // Must run before the field is written, since it compares the new value with the old one
        // to notice that aiming begins.
        SetupAimCone(isManualAim, isDeadZone);
        _isManualAim = isManualAim;
    }

    protected override void LateUpdate()
    {
        if (_conesRoot is null || !_isManualAim)
            return;
        // The fill grows evenly from 0, the start value that is left at its default: with a radius
        // of 8 and 600 ms, it is at 2 after 150 ms.
        _coneFill.Radius = IsInFillProgress ? AimFillSmoothLinearInterpolator.ProcessInterpolate() : _coneFill.BasicRadius;
        _coneFill.Alpha = _coneBackground.Alpha = AimAlphaSmoothLinearInterpolator.ProcessInterpolate();
        Turn();
        if (RangeFinder is not { } rangeFinder)
            return;
        // Read after Turn, so that the distances are measured in the direction shown in this
        // frame.
        var (feet, angle) = (Transform.Position2d(), _conesRoot.LocalAngle);
        // A strip is measured once, along its middle, since it uses only the first distance.
        var corners = Angle > 0f ? _obstacleDistances.Length : 1;
        for (var i = 0; i < corners; i++)
        {
            // The same steps as the corners of AimCone, so that each distance belongs to the
            // corner with its index. With 90 degrees, they go from -45 at 0 through 0 at 10 to 45
            // at 20.
            var aside = Angle > 0f ? Angle * ((float)i / Segments - 0.5f) : 0f;
            _obstacleDistances[i] = rangeFinder.Measure(
                new Game.Common.Base.Vector2(feet.X, feet.Y),
                Game.Common.Base.Vector2.Rotate(Game.Common.Base.Vector2.right, angle + aside),
                Radius);
        }
        // Has to be called even though the array is the same one, because it also marks the cone
        // as changed.
        _coneFill.StopAt(_obstacleDistances);
        _coneBackground.StopAt(_obstacleDistances);
    }

    private void SetupAimCone(bool isManualAim, bool isDeadZone)
    {
        // The shape appears in the current direction instead of turning there.
        if (isManualAim && !_isManualAim)
            RotationSmoothDampInterpolator.Reset(GetAngle());
        // Each call starts the filling and the fading again, also when the shape is already shown
        // and only its colour changes.
        AimFillSmoothLinearInterpolator.SetTargetMsDelta(FillDurationMs);
        AimAlphaSmoothLinearInterpolator.SetTargetMsDelta((long)_playerDef.ShowConusTime);
        AimAlphaSmoothLinearInterpolator.TargetValue = isManualAim ? _playerDef.ShowConusAlpha : 0f;
        // While aiming, the shape starts transparent and LateUpdate raises its alpha to the
        // target.
        var color = (isDeadZone ? Color.Red : Color.White).WithAlpha(isManualAim ? 0f : _playerDef.ShowConusAlpha);
        Setup(_coneFill, 0f);
        Setup(_coneBackground, _coneBackground.BasicRadius);
        // Only valid after Setup, which takes over the current Radius as BasicRadius.
        AimFillSmoothLinearInterpolator.TargetValue = _coneFill.BasicRadius;
        _conesRoot!.LocalPosition = new Vector3(0f, Height, 0f);
        // Separate from SetVisible, which switches the whole widget: the cones are seen only if
        // both are on.
        _conesRoot.SceneObject.SetActive(isManualAim);
        if (isManualAim)
            Turn();

        void Setup(AimCone cone, float radius)
        {
            // The properties come before Setup, which passes them on to the renderers at once.
            cone.Color = color;
            cone.CornerEnable = false;
            cone.FillEnable = true;
            cone.Setup(radius, Radius, Angle, Angle > 0f, Segments);
        }
    }

    // The shape isn't tilted, since a tilted one would point beside the cursor.
    private void Turn()
    {
        // A zero axis has no direction and would count as 0 degrees, so the shape keeps its last
        // angle instead of swinging to the right.
        if (Axis != default)
            _conesRoot!.LocalAngle = RotationSmoothDampInterpolator.Interpolate(GetAngle(), isAngle: true);
    }

    /// <summary>
    /// From -180 to 180 degrees, counter-clockwise from the right: an axis of (0, 1) gives 90. The
    /// jump at the left is harmless, as the interpolator goes from 170 to -170 by way of 190.
    /// </summary>
    private float GetAngle() => float.RadiansToDegrees(MathF.Atan2(Axis.Y, Axis.X));

    private AimCone CreateAimCone(string coneName)
    {
        var coneObject = new SceneObject(coneName);
        coneObject.Transform.SetParent(_conesRoot, keepWorld: false);
        var cone = coneObject.AddComponent<AimCone>();
        cone.SortingLayerName = nameof(SortingLayer.Aim);
        return cone;
    }
}

public sealed class PlayerInformerWeaponSectorAimWidget : PlayerInformerSectorAimBase, IPlayerInformerWeaponAimWidget
{
    private const float FullCircle = 360f;

    /// <summary>
    /// Stays null for everything but the main weapon, so that other weapons show their full radius
    /// without filling.
    /// </summary>
    private IPlayerWeaponAdapterOwn? _playerWeaponAdapterOwn;
    private PlayerInformerWeaponTypes _weaponType;
    private int _fillDurationMs;
    private float _radius;
    private float _angle;
    private float _height;
    private ShotRangeFinder? _rangeFinder;

    [Authored(false)]
    public IRxWeapon Weapon { get; private set; } = null!;

    protected override int FillDurationMs => _fillDurationMs;

    protected override float Radius => _radius;

    protected override float Angle => _angle;

    protected override float Height => _height;

    private protected override ShotRangeFinder? RangeFinder => _rangeFinder;

    protected override bool IsInFillProgress => _playerWeaponAdapterOwn is { IsMainWeaponManualAiming: true };

    protected override Vector2 Axis => UserInput.AttackAxis.ToVellum();

    public void Initialize(IRxUserInput userInput, IRxWeapon weapon, PlayerInformerWeaponTypes weaponType)
    {
        (Weapon, _weaponType) = (weapon, weaponType);
        Begin(userInput);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // The values are copied once; later changes of the weapon's range or angle don't reach the
        // widget.
        var weapon = Weapon.Entity!;
        _radius = weapon.ShootDistance;
        _fillDurationMs = weapon.AimDelay * MillisecondsPerTick;
        // The shots at both ends leave a gap of 360 minus the angle. If it equals the even
        // spacing, the circle is closed: 8 shots over 315 degrees leave 45, which is 360 / 8.
        _angle = weapon.ShootAngel;
        // A burst that goes in all directions is shown as a full circle.
        if (weapon.BurstCount > 1 && _angle > 0f && MathF.Abs(FullCircle / weapon.BurstCount - (FullCircle - _angle)) < 0.001f)
            _angle = FullCircle;
        if (_weaponType == PlayerInformerWeaponTypes.MainWeapon)
            _playerWeaponAdapterOwn = weapon.Player?.CurrentClientWeaponsAdapter;
        // With other projectiles the finder stays null, and the shape is drawn over obstacles to
        // its full radius.
        if (weapon.WeaponDef.Projectile is ProjectileType.Bullet or ProjectileType.PenetratingBullet or ProjectileType.CumulativeBullet)
            _rangeFinder = new ShotRangeFinder(weapon);
        // Without a bullet graphic, the shape stays at the height of the feet.
        if (!string.IsNullOrEmpty(weapon.WeaponSkinDef.Bullet?.GraphicsName))
            _height = weapon.WeaponDef.BulletSpawnOffset.y;
        // Comes last, because the callback needs the cones and the values set above. Dispose ends
        // it.
        CompositeDisposable.Follow(
            UserInput,
            input => input.AttackAxisState,
            state => UpdateIsManualAim(state.IsAiming() || state == InputAxisState.ManualShootHold, state == InputAxisState.BadAiming));
    }
}

public sealed class PlayerInformerPerkSectorAimWidget : PlayerInformerSectorAimBase, IPlayerInformerPerkAimWidget
{
    private float _radius;

    [Authored(false)]
    public IRxPerk Perk { get; private set; } = null!;

    protected override int FillDurationMs => 0;

    protected override float Radius => _radius;

    /// <summary>The angle of the sector in which the perk finds its targets, in degrees, or 0 for a strip.</summary>
    protected override float Angle => Perk.PerkDef?.PerkAimingAngle ?? 0f;

    /// <summary>
    /// A perk has no delay to show, so its full radius is there as soon as aiming begins.
    /// </summary>
    protected override bool IsInFillProgress => false;

    protected override Vector2 Axis => UserInput.PerkAxis.ToVellum();

    public void Initialize(IRxUserInput userInput, IRxPerk perk)
    {
        // Set before Begin, because the angle and the distance are read from it.
        Perk = perk;
        Begin(userInput);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Copied once, unlike the angle, which is read from the definition at each use.
        _radius = Perk.Distance;
        CompositeDisposable.Follow(
            UserInput, input => input.PerkAxisState, state => UpdateIsManualAim(state.IsAiming(), state == InputAxisState.BadAiming));
    }
}
