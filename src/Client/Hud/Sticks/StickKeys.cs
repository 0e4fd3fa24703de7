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

/// <summary>Knows where the mouse points in the match, and what the interface covers.</summary>
public interface IMatchCursor
{
    /// <summary>From the own player, in units of the match.</summary>
    Vector2 Offset { get; }

    /// <summary>Whether a player, a toy or what moves krobles can be seen there.</summary>
    /// <param name="part">Of the window, from 0 at its lower left to 1.</param>
    bool IsAnybodyIn(Rect part);

    /// <summary>Whether the own name can be read there.</summary>
    /// <param name="part">As above.</param>
    bool IsOwnNameIn(Rect part);

    /// <param name="place">In the match.</param>
    /// <returns>Where it is in the window, from (0, 0) at its lower left to (1, 1).</returns>
    Vector2 ToWindow(Vector2 place);
}

/// <summary>
/// Moves the sticks by keys and the mouse: W, A, S, D or arrows walk, the left button uses the main weapon, the right one or Q the other
/// weapon, Space the perk. What is held aims at the mouse, letting go fires or launches it.
/// </summary>
public sealed class StickKeys : UITankoBaseWithInject
{
    // The match looks at the sticks ten times a second, and frames take their time: shorter ones would fall in between.
    private const float LeastWalk = 0.15f;
    private const float LeastFire = 0.2f;

    /// <summary>A mouse this near to the player's feet leaves the aim to the match, or takes it back.</summary>
    private const float BodyRadius = 0.3f;

    private readonly VirtualStick[] _walk =
        [new(Key.W, Key.S, Key.A, Key.D), new(Key.Up, Key.Down, Key.Left, Key.Right)];

    private IRxZaridoroFacade _facade = null!;
    private BaseWeaponSyncModel? _main;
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

    /// <summary>Nothing lies over the match, and the player may act. When this ends, nothing is fired.</summary>
    [Authored(false)]
    public bool IsHeard
    {
        get;
        set
        {
            field = value;
            if (!value && IsAwake)
                Forget();
        }
    }

    private bool IsAwake => _facade is not null;

    [TankoInject]
    public void Constructor(IRxZaridoroFacade facade) => _facade = facade;

    protected override void Update()
    {
        if (!IsHeard || Cursor is null)
            return;
        if (_main is null || _rage is null || _energy is null || _perk is null)
            FindAbilities();
        Walk();
        Attack();
        Hold(Perk, IsDown(Key.Space), GetAim(_perk?.PerkDef?.AimingType, _perk?.Distance ?? 0f, default));
    }

    protected override void OnApplicationFocus(bool hasFocus) => Forget();

    private static bool IsDown(Key key) => GameInput.IsHeld(key) || GameInput.WasPressed(key);

    private static void Hold(VirtualJoystickV2 stick, bool isHeld, Vector2 axis)
    {
        if (!isHeld)
        {
            stick.Release(axis);
            return;
        }
        // What is still held when the stick works again counts as pressed anew.
        stick.Press();
        stick.Push(axis);
    }

    /// <summary>Those that are there stay the same for the whole match.</summary>
    private void FindAbilities()
    {
        _main = _facade.GetCurrentPlayerMainWeapon()?.Entity;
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
                _walksUntil = Time.UnscaledNow + LeastWalk;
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
        var mainAim = GetAim(_main);
        if (GameInput.WasPressed(Key.MouseLeft))
        {
            _isRageLater = false;
            _firesUntil = mainAim == default ? 0f : Time.UnscaledNow + LeastFire;
        }
        var hasRage = _energy is not null && _energy.CurrentEnergyCount >= _energy.MaxEnergyCount;
        if (hasRage && (GameInput.WasPressed(Key.MouseRight) || GameInput.WasPressed(Key.Q)))
            _isRageLater = true;

        var isRageHeld = hasRage && (IsDown(Key.MouseRight) || IsDown(Key.Q));
        var isMainHeld = IsDown(Key.MouseLeft) || Time.UnscaledNow < _firesUntil;
        // What is thrown while the weapon is busy would be lost without a sign.
        isMainHeld |= MainAttack.IsPressed && _main is { IsReadyToNextShoot: false, WeaponDef.AimingType: not AimingType.InSectorHold };

        // The match heeds one weapon at a time: the one whose button was pressed later.
        if (isRageHeld && (_isRageLater || !isMainHeld))
        {
            TakeAway(MainAttack);
            _firesUntil = 0f;
            Hold(RageAttack, isHeld: true, GetAim(_rage));
        }
        else if (isMainHeld && RageAttack.IsPressed && !isRageHeld)
        {
            Hold(RageAttack, isHeld: false, GetAim(_rage));
        }
        else if (isMainHeld)
        {
            TakeAway(RageAttack);
            Hold(MainAttack, isHeld: true, mainAim);
        }
        else
        {
            Hold(RageAttack, isHeld: false, GetAim(_rage));
            Hold(MainAttack, isHeld: false, mainAim);
        }
    }

    private static void TakeAway(VirtualJoystickV2 stick)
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

    /// <param name="aimingType">Throws need a distance as well.</param>
    /// <param name="reach">How far away the mouse pushes the stick all the way.</param>
    /// <param name="origin">Where it starts, from the feet on.</param>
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

    private void Forget()
    {
        (_walksUntil, _firesUntil) = (0f, 0f);
        TakeAway(Move);
        TakeAway(MainAttack);
        TakeAway(RageAttack);
        TakeAway(Perk);
    }
}
