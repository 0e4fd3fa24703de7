using System.Numerics;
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
    private static readonly (Key Key, Key Other, Vector2 Way)[] Walks =
    [
        (Key.W, Key.Up, new Vector2(0f, 1f)),
        (Key.S, Key.Down, new Vector2(0f, -1f)),
        (Key.A, Key.Left, new Vector2(-1f, 0f)),
        (Key.D, Key.Right, new Vector2(1f, 0f)),
    ];

    public bool IsRage { get; private set; }

    /// <param name="aim">From the player to the mouse.</param>
    public void Update(Vector2 aim)
    {
        if (facade.GetCurrentRage()?.Entity is not { } weapons)
            return;
        var input = facade.GetCurrentInput();
        var walk = Vector2.Zero;
        foreach (var (key, other, way) in Walks)
            walk += GameInput.IsHeld(key) || GameInput.IsHeld(other) ? way : Vector2.Zero;
        input.SetWalkAxis(ToMatch(walk));

        if (GameInput.WasPressed(Key.Q))
            IsRage = !IsRage;
        if ((IsRage ? weapons.RageWeapon : weapons.MainWeapon) is { } weapon)
            Shoot(input, weapon, aim);
        UsePerk(input, aim);
    }

    private void Shoot(IRxUserInput input, ZaridoroWeaponModel weapon, Vector2 aim)
    {
        var isHeld = GameInput.IsHeld(Key.MouseLeft);
        var isReleased = GameInput.WasReleased(Key.MouseLeft);
        var isAimedAtPoint = weapon.AimingType is AimingType.InPointRelease;
        var axis = isAimedAtPoint ? aim / Math.Max(aim.Length(), weapon.RangeOfAction) : Normalized(aim);
        var state = (isHeld, isReleased, weapon.AimingType) switch
        {
            (true, _, AimingType.InSectorHold) => InputAxisState.ManualShootHold,
            (true, _, _) => InputAxisState.GoodAiming,
            (_, true, AimingType.InSectorHold) => InputAxisState.None,
            (_, true, AimingType.InOwnerActor) => InputAxisState.AutoShoot,
            (_, true, _) => InputAxisState.ManualShoot,
            _ => (InputAxisState?)null,
        };
        if (state is not { } known)
        {
            // A released shot stays until the match has taken it.
            return;
        }
        if (IsRage)
        {
            input.SetRageAttackAxis(ToMatch(axis));
            input.SetRageWeaponAxisState(known);
        }
        else
        {
            input.SetMainAttackAxis(ToMatch(axis));
            input.SetMainWeaponAxisState(known);
        }
    }

    private void UsePerk(IRxUserInput input, Vector2 aim)
    {
        if (!GameInput.WasReleased(Key.Space) || facade.GetCurrentPerks()?.FirstOrDefault() is not { } perk)
            return;
        input.SetPerkAxis(ToMatch(aim / Math.Max(aim.Length(), Math.Max(0.1f, perk.Distance))));
        input.SetPerkAxisState(InputAxisState.ManualShoot);
    }

    private static Vector2 Normalized(Vector2 way) => way == default ? default : Vector2.Normalize(way);

    private static Game.Common.Base.Vector2 ToMatch(Vector2 value) => new(value.X, value.Y);
}
