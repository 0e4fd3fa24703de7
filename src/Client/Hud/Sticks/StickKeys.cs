using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Input;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.WeaponSystem;
using KrobleView._Zaridoro.Facade.DI;

namespace Client.Hud.Sticks;

/// <summary>Converts between the window and the match: where the mouse points, and what the interface covers.</summary>
public interface IMatchCursor
{
    /// <summary>The position of the mouse relative to the current player, in units.</summary>
    Vector2 Offset { get; }

    /// <summary>Whether a player, an enemy or a moving collector is visible in a part of the window.</summary>
    /// <param name="part">The part of the window, from (0, 0) at its lower left to (1, 1).</param>
    bool IsAnybodyIn(Rect part);

    /// <summary>Whether the name of the current player is in a part of the window.</summary>
    /// <param name="part">The part of the window, from (0, 0) at its lower left to (1, 1).</param>
    bool IsOwnNameIn(Rect part);

    /// <param name="place">A position in the match.</param>
    /// <returns>The position in the window, from (0, 0) at its lower left to (1, 1).</returns>
    Vector2 ToWindow(Vector2 place);
}

/// <summary>
/// Controls the sticks with keys and the mouse: W, A, S, D or arrows to walk, the left button for the main weapon, the right one or Q for the
/// rage weapon, Space for the perk. Holding aims at the mouse, and releasing fires. Many main weapons fire while the button is held instead.
/// </summary>
public sealed class StickKeys : UITankoBaseWithInject
{
    // In seconds. The match reads the sticks only ten times per second, and could miss shorter presses.
    private const float MinWalkDuration = 0.15f;
    private const float MinFireDuration = 0.2f;

    /// <summary>A mouse that is this close to the player's feet, in units, leaves the aim to the match or cancels it.</summary>
    private const float BodyRadius = 0.3f;

    private readonly VirtualStick[] _walk =
        [new(Key.W, Key.S, Key.A, Key.D), new(Key.Up, Key.Down, Key.Left, Key.Right)];

    private IRxZaridoroFacade _facade = null!;
    private BaseWeaponSyncModel? _mainWeapon;
    private BaseWeaponSyncModel? _rage;
    private IRxRage? _energy;
    private IRxPerk? _perk;
    private Vector2 _walked;
    private float _walksUntil;
    private float _firesUntil;
    private bool _isRageLater;

    public VirtualJoystickV2 Move { get; set; } = null!;

    public VirtualJoystickV2 MainAttack { get; set; } = null!;

    public VirtualJoystickV2 RageAttack { get; set; } = null!;

    public VirtualJoystickV2 Perk { get; set; } = null!;

    [Authored(false)]
    public IMatchCursor? Cursor { get; set; }

    /// <summary>Whether keys and mouse control the match. When this ends, keys that are held don't fire.</summary>
    [Authored(false)]
    public bool IsHeard
    {
        get;
        set
        {
            field = value;
            if (!value && IsAwake)
                ResetSticks();
        }
    }

    private bool IsAwake => _facade is not null;

    [TankoInject]
    public void Constructor(IRxZaridoroFacade facade) => _facade = facade;

    protected override void Update()
    {
        if (!IsHeard || Cursor is null)
            return;
        if (_mainWeapon is null || _rage is null || _energy is null || _perk is null)
            FindAbilities();
        Walk();
        Attack();
        Hold(Perk, IsDown(Key.Space), GetAim(_perk?.PerkDef?.AimingType, _perk?.Distance ?? 0f, default));
    }

    protected override void OnApplicationFocus(bool hasFocus) => ResetSticks();

    private static bool IsDown(Key key) => GameInput.IsHeld(key) || GameInput.WasPressed(key);

    private static void Hold(VirtualJoystickV2 stick, bool isHeld, Vector2 axis)
    {
        if (!isHeld)
        {
            stick.Release(axis);
            return;
        }
        // A key that is still held when the stick becomes available again counts as pressed anew.
        stick.Press();
        stick.Push(axis);
    }

    /// <summary>Finds the weapons and the perk, which stay the same for the whole match.</summary>
    private void FindAbilities()
    {
        _mainWeapon = _facade.GetCurrentPlayerMainWeapon()?.Entity;
        _rage = _facade.GetCurrentPlayerRageWeapon()?.Entity;
        _energy = _facade.GetCurrentRage();
        _perk = _facade.GetCurrentPerks()?.FirstOrDefault();
    }

    private void Walk()
    {
        var pushed = _walk[0].Axis + _walk[1].Axis;
        if (pushed.LengthSquared() > 0.01f)
        {
            if (!Move.IsPressed)
                _walksUntil = Time.UnscaledNow + MinWalkDuration;
            _walked = Vector2.Normalize(pushed);
            Hold(Move, isHeld: true, _walked);
        }
        else if (Time.UnscaledNow >= _walksUntil)
        {
            Hold(Move, isHeld: false, _walked);
        }
    }

    private void Attack()
    {
        var mainAim = GetAim(_mainWeapon);
        if (GameInput.WasPressed(Key.MouseLeft))
        {
            _isRageLater = false;
            _firesUntil = mainAim == default ? 0f : Time.UnscaledNow + MinFireDuration;
        }
        var hasRage = _energy is not null && _energy.CurrentEnergyCount >= _energy.MaxEnergyCount;
        if (hasRage && (GameInput.WasPressed(Key.MouseRight) || GameInput.WasPressed(Key.Q)))
            _isRageLater = true;

        var isRageHeld = hasRage && (IsDown(Key.MouseRight) || IsDown(Key.Q));
        var isMainHeld = IsDown(Key.MouseLeft) || Time.UnscaledNow < _firesUntil;
        // A shot that is fired by releasing the stick would be lost while the weapon isn't ready, so the stick is held until it is.
        isMainHeld |= MainAttack.IsPressed && _mainWeapon is { IsReadyToNextShoot: false, WeaponDef.AimingType: not AimingType.InSectorHold };

        // The match accepts one weapon at a time, so only the one whose button was pressed last is used.
        if (isRageHeld && (_isRageLater || !isMainHeld))
        {
            Cancel(MainAttack);
            _firesUntil = 0f;
            Hold(RageAttack, isHeld: true, GetAim(_rage));
        }
        else if (isMainHeld && RageAttack.IsPressed && !isRageHeld)
        {
            Hold(RageAttack, isHeld: false, GetAim(_rage));
        }
        else if (isMainHeld)
        {
            Cancel(RageAttack);
            Hold(MainAttack, isHeld: true, mainAim);
        }
        else
        {
            Hold(RageAttack, isHeld: false, GetAim(_rage));
            Hold(MainAttack, isHeld: false, mainAim);
        }
    }

    private static void Cancel(VirtualJoystickV2 stick)
    {
        if (stick.IsPressed)
            stick.ResetStates();
    }

    private Vector2 GetAim(BaseWeaponSyncModel? weapon)
    {
        if (weapon?.WeaponDef is not { } def)
            return default;
        // Bullets start above the feet.
        return GetAim(def.AimingType, def.Bullet?.FlyDistance ?? weapon.ShootDistance, new Vector2(0f, def.BulletSpawnOffset.y));
    }

    /// <param name="aimingType">The type of aim. Things that are thrown need a distance as well.</param>
    /// <param name="reach">The distance of the mouse at which the stick is fully pushed.</param>
    /// <param name="origin">The start of the shot relative to the player's feet.</param>
    private Vector2 GetAim(AimingType? aimingType, float reach, Vector2 origin)
    {
        var offset = Cursor!.Offset;
        if (offset.Length() < BodyRadius)
            return default;
        if (aimingType != AimingType.InPointRelease)
            return Vector2.Normalize(offset - origin);
        var pushed = offset / Math.Max(reach, BodyRadius);
        return pushed.LengthSquared() > 1f ? Vector2.Normalize(pushed) : pushed;
    }

    private void ResetSticks()
    {
        (_walksUntil, _firesUntil) = (0f, 0f);
        Cancel(Move);
        Cancel(MainAttack);
        Cancel(RageAttack);
        Cancel(Perk);
    }
}
