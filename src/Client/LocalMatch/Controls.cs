using System.Numerics;
using Engine;
using Engine.Input;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Input;
using Game.Common.Fight.WeaponSystem;
using KrobleView._Zaridoro.Facade.DI;

namespace Client.LocalMatch;

/// <summary>Keys and mouse as the sticks of a match: W, A, S, D walk, the mouse aims and shoots, Space uses the perk, Q switches the weapon.</summary>
internal sealed class Controls(IRxZaridoroFacade facade)
{
    // The match looks at the sticks ten times a second, and a weapon may still be busy.
    private const float ClickSeconds = 0.2f;

    private readonly VirtualStick _walk = VirtualStick.FromKeys(Key.W, Key.S, Key.A, Key.D);
    private readonly VirtualStick _walkByArrows = VirtualStick.FromKeys(Key.Up, Key.Down, Key.Left, Key.Right);
    private readonly MouseStick _shoot = VirtualStick.FromMouse(Key.MouseLeft);
    private float _pixelsPerUnit;
    private float _shootsUntil;

    public bool IsRage { get; private set; }

    public bool IsShooting { get; private set; }

    public Vector2 Walk { get; private set; }

    /// <summary>From the player to the mouse.</summary>
    public Vector2 Aim { get; private set; }

    /// <param name="own">Where the player stands, in pixels of the window.</param>
    /// <param name="pixelsPerUnit">How large the match is seen.</param>
    public void Update(Vector2 own, float pixelsPerUnit)
    {
        (_shoot.Center, _pixelsPerUnit) = (own, pixelsPerUnit);
        Aim = (GameInput.MousePosition - own) / pixelsPerUnit;
        if (facade.GetCurrentRage()?.Entity is not { } weapons)
            return;
        var input = facade.GetCurrentInput();
        var walk = _walk.Axis + _walkByArrows.Axis;
        Walk = walk == default ? default : Vector2.Normalize(walk);
        input.SetWalkAxis(ToMatch(Walk));

        var isRage = (IsRage ^ GameInput.WasPressed(Key.Q)) && !weapons.IsRageWeaponBlocked;
        if (isRage != IsRage)
        {
            // The match heeds one weapon until that one is let go.
            SetWeapon(input, default, InputAxisState.None);
            IsRage = isRage;
        }
        if ((IsRage ? weapons.RageWeapon : weapons.MainWeapon) is { } weapon)
            Shoot(input, weapon);
        if (GameInput.WasPressed(Key.Space) && facade.GetCurrentPerks()?.FirstOrDefault() is { } perk)
            UsePerk(input, perk);
    }

    /// <summary>Somebody else holds the sticks.</summary>
    /// <inheritdoc cref="Update"/>
    public void Watch(Vector2 own, float pixelsPerUnit)
    {
        Aim = (GameInput.MousePosition - own) / pixelsPerUnit;
        var input = facade.GetCurrentInput();
        Walk = new Vector2(input.WalkAxis.x, input.WalkAxis.y);
        IsRage = input.ActiveAttackAxis == ActiveAttackAxis.Rage;
        IsShooting = input.ActiveAttackAxis != ActiveAttackAxis.None;
    }

    /// <summary>The player stands still: the match goes on with the sticks as they are.</summary>
    public void LetGo()
    {
        var input = facade.GetCurrentInput();
        input.SetWalkAxis(default);
        SetWeapon(input, default, InputAxisState.None);
        (Walk, IsShooting, _shootsUntil) = (default, false, 0f);
    }

    private void Shoot(IRxUserInput input, ZaridoroWeaponModel weapon)
    {
        if (GameInput.WasPressed(Key.MouseLeft))
            _shootsUntil = Time.Now + ClickSeconds;
        IsShooting = _shoot.IsHeld || Time.Now < _shootsUntil;
        var axis = GetAim(weapon.AimingType is AimingType.InPointRelease ? weapon.RangeOfAction : 0f);
        var state = weapon.AimingType switch
        {
            _ when !IsShooting => InputAxisState.None,
            AimingType.InSectorHold => InputAxisState.ManualShootHold,
            AimingType.InOwnerActor => InputAxisState.AutoShoot,
            _ => InputAxisState.ManualShoot,
        };
        SetWeapon(input, axis, state);
    }

    private void SetWeapon(IRxUserInput input, Vector2 axis, InputAxisState state)
    {
        if (IsRage)
        {
            input.SetRageAttackAxis(ToMatch(axis));
            input.SetRageWeaponAxisState(state);
        }
        else
        {
            input.SetMainAttackAxis(ToMatch(axis));
            input.SetMainWeaponAxisState(state);
        }
    }

    private void UsePerk(IRxUserInput input, IRxPerk perk)
    {
        input.SetPerkAxis(ToMatch(GetAim(perk.Distance)));
        input.SetPerkAxisState(InputAxisState.ManualShoot);
    }

    /// <param name="range">How far away the mouse pushes the stick all the way.</param>
    private Vector2 GetAim(float range)
    {
        _shoot.Reach = Math.Max(0.1f, range) * _pixelsPerUnit;
        return _shoot.Axis;
    }

    private static Game.Common.Base.Vector2 ToMatch(Vector2 value) => new(value.X, value.Y);
}
