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

    private static readonly (Key Key, Key Other, Vector2 Way)[] Walks =
    [
        (Key.W, Key.Up, new Vector2(0f, 1f)),
        (Key.S, Key.Down, new Vector2(0f, -1f)),
        (Key.A, Key.Left, new Vector2(-1f, 0f)),
        (Key.D, Key.Right, new Vector2(1f, 0f)),
    ];

    private float _shootsUntil;

    public bool IsRage { get; private set; }

    public bool IsShooting { get; private set; }

    public Vector2 Walk { get; private set; }

    /// <summary>From the player to the mouse.</summary>
    public Vector2 Aim { get; private set; }

    public void Update(Vector2 aim)
    {
        Aim = aim;
        if (facade.GetCurrentRage()?.Entity is not { } weapons)
            return;
        var input = facade.GetCurrentInput();
        var walk = Vector2.Zero;
        foreach (var (key, other, way) in Walks)
            walk += GameInput.IsHeld(key) || GameInput.IsHeld(other) ? way : Vector2.Zero;
        input.SetWalkAxis(ToMatch(walk));
        Walk = Normalized(walk);

        var isRage = (IsRage ^ GameInput.WasPressed(Key.Q)) && !weapons.IsRageWeaponBlocked;
        if (isRage != IsRage)
        {
            // The match heeds one weapon until that one is let go.
            SetWeapon(input, default, InputAxisState.None);
            IsRage = isRage;
        }
        if ((IsRage ? weapons.RageWeapon : weapons.MainWeapon) is { } weapon)
            Shoot(input, weapon, aim);
        if (GameInput.WasPressed(Key.Space) && facade.GetCurrentPerks()?.FirstOrDefault() is { } perk)
            UsePerk(input, aim, perk);
    }

    /// <summary>The player stands still: the match goes on with the sticks as they are.</summary>
    public void LetGo()
    {
        var input = facade.GetCurrentInput();
        input.SetWalkAxis(default);
        SetWeapon(input, default, InputAxisState.None);
        (Walk, IsShooting, _shootsUntil) = (default, false, 0f);
    }

    private void Shoot(IRxUserInput input, ZaridoroWeaponModel weapon, Vector2 aim)
    {
        if (GameInput.WasPressed(Key.MouseLeft))
            _shootsUntil = Time.Now + ClickSeconds;
        IsShooting = GameInput.IsHeld(Key.MouseLeft) || Time.Now < _shootsUntil;
        var axis = weapon.AimingType is AimingType.InPointRelease ? aim / Math.Max(aim.Length(), weapon.RangeOfAction) : Normalized(aim);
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

    private static void UsePerk(IRxUserInput input, Vector2 aim, IRxPerk perk)
    {
        input.SetPerkAxis(ToMatch(aim / Math.Max(aim.Length(), Math.Max(0.1f, perk.Distance))));
        input.SetPerkAxisState(InputAxisState.ManualShoot);
    }

    private static Vector2 Normalized(Vector2 way) => way == default ? default : Vector2.Normalize(way);

    private static Game.Common.Base.Vector2 ToMatch(Vector2 value) => new(value.X, value.Y);
}
