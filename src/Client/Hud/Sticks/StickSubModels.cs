/*
 * Sends what the player does with the move, main attack, rage and perk sticks to the match, and
 * gathers the icons, energy and cooldown that are shown on them. Each OnInitialize runs the base
 * version first, because that sets UserInput and, for the three sticks that aim, subscribes
 * UpdateActivation to action, zone and axis. UpdateActivation then sends the axis and afterwards
 * an InputAxisState. The main and rage sticks share no fields, but both follow
 * UserInput.ActiveAttackAxis and so lock each other out.
 */
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Input;
using KrobleView._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;
using Screens.Storage;

namespace Client.Hud.Sticks;

public sealed partial class MainHUDMoveStickSubModel(ILocalPlayerPrefs localPlayerPrefs, IRxZaridoroFacade rxZaridoroFacade, ILogger log)
    : MainHUDStickSubModelBase<MainHUDMoveStickSubModel>(rxZaridoroFacade, log), IMainHUDMoveStickSubModel
{
    /// <summary>The setting at the beginning of the match.</summary>
    [Observable] public partial bool IsFollowToFinger { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Walking needs no action or zone: the axis goes to the match unchanged, so its length is
        // kept, unlike the aim of most weapons.
        CompositeDisposable.Follow(this, stick => stick.Axis, UserInput.SetWalkAxis);
        IsFollowToFinger = localPlayerPrefs.GetBool("MoveJoyFollowToFinger", true);
    }
}

public sealed partial class MainHudMainAttackStickSubModel(IRxZaridoroFacade rxZaridoroFacade, ILogger log)
    : MainHUDAimStickSubModelBase<MainHudMainAttackStickSubModel>(rxZaridoroFacade, log), IMainHUDMainAttackStickSubModel
{
    /// <summary>
    /// Stays null if the player has no main weapon. UpdateActivation then sends nothing.
    /// </summary>
    public IRxWeapon? MainWeapon { get; private set; }

    /// <summary>Whether the rage weapon isn't in use.</summary>
    [Observable] public partial bool IsAvailable { get; private set; }

    [Observable] public partial string IconName { get; private set; } = "";

    /// <summary>Whether the weapon attacks when the button is released. Other weapons attack while it is held.</summary>
    [Observable] public partial bool IsThrown { get; private set; }

    /// <summary>Whether the player has already attacked by releasing the button in this match.</summary>
    [Observable] public partial bool HasLetGo { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        MainWeapon = RxZaridoroFacade.GetCurrentPlayerMainWeapon();
        if (MainWeapon is not null)
        {
            // Without a definition, the icon name is empty and IsThrown is false, since the
            // property pattern doesn't match null.
            CompositeDisposable.Follow(MainWeapon, weapon => weapon.WeaponDef, weapon =>
                (IconName, IsThrown) = (weapon?.GetIconName() ?? "", weapon is { AimingType: not AimingType.InSectorHold }));
        }
        // Stays available while the main weapon itself is active, so an aim in progress doesn't
        // lock its own stick.
        CompositeDisposable.Follow(UserInput, input => input.ActiveAttackAxis, active => IsAvailable = active != ActiveAttackAxis.Rage);
    }

    /// <summary>
    /// Picks the main weapon's state by zone and aiming type. With InSectorHold, Hold in the Free
    /// zone gives ManualShootHold and the later Release gives None. With other types the same
    /// gesture gives GoodAiming, then ManualShoot.
    /// </summary>
    protected override void UpdateActivation((StickActionState Action, StickZoneState Zone, Vector2 Axis) activationState)
    {
        // The base class subscribes this method before MainWeapon is assigned, so the check also
        // covers a call that comes in between.
        if (MainWeapon is null)
            return;
        var (action, zone, axis) = activationState;
        var aimingType = MainWeapon.WeaponDef?.AimingType;
        // An axis of (0.3, 0.4) is sent as it is for InPointRelease, where half the length means
        // half the range, and as (0.6, 0.8) for other types.
        UserInput.SetMainAttackAxis(GetAim(axis, aimingType));
        // The special cases must come before the fallback. GetReleaseState would turn Hold in the
        // Dead zone into BadAiming and Release in the Free zone into ManualShoot, which is wrong
        // for a weapon that fires while held. The first case has no condition, so Hold in the Tap
        // zone gives AutoShootHold for every aiming type.
        var state = (action, zone) switch
        {
            (StickActionState.Hold, StickZoneState.Tap) => InputAxisState.AutoShootHold,
            (StickActionState.Hold, StickZoneState.Dead) when aimingType == AimingType.InSectorHold => InputAxisState.AutoShootHold,
            (StickActionState.Hold, StickZoneState.Free) when aimingType == AimingType.InSectorHold => InputAxisState.ManualShootHold,
            // The weapon has been firing while the stick was held.
            (StickActionState.Release, StickZoneState.Free) when aimingType == AimingType.InSectorHold => InputAxisState.None,
            _ => GetReleaseState(action, zone),
        };
        UserInput.SetMainWeaponAxisState(state);
        // Once true, this stays true. The Hold states don't count, so a player who only aims and
        // cancels hasn't let go yet.
        HasLetGo |= state is InputAxisState.AutoShoot or InputAxisState.ManualShoot;
    }
}

public sealed partial class MainHUDRageAttackStickSubModel(IRxZaridoroFacade rxZaridoroFacade, ILogger log)
    : MainHUDAimStickSubModelBase<MainHUDRageAttackStickSubModel>(rxZaridoroFacade, log), IMainHUDRageAttackStickSubModel
{
    public IRxWeapon? RageWeapon { get; private set; }

    /// <summary>
    /// Independent of RageWeapon: without it, the energy stays at 0 and IsRageAvailable stays
    /// false.
    /// </summary>
    public IRxRage? Rage { get; private set; }

    [Observable] public partial int CurrentEnergy { get; private set; }

    [Observable] public partial int MaxEnergy { get; private set; }

    /// <summary>Whether the main weapon isn't in use.</summary>
    [Observable] public partial bool IsAvailable { get; private set; }

    /// <summary>Whether there is enough energy.</summary>
    [Observable] public partial bool IsRageAvailable { get; private set; }

    [Observable] public partial string IconName { get; private set; } = "";

    protected override void OnInitialize()
    {
        base.OnInitialize();
        RageWeapon = RxZaridoroFacade.GetCurrentPlayerRageWeapon();
        if (RageWeapon is not null)
            CompositeDisposable.Follow(RageWeapon, weapon => weapon.WeaponDef, weapon => IconName = weapon?.GetIconName() ?? "");
        Rage = RxZaridoroFacade.GetCurrentRage();
        // Both numbers are followed together, so a change of either one repeats the comparison
        // with the other.
        if (Rage is not null)
            CompositeDisposable.Follow(Rage, rage => rage.CurrentEnergyCount, rage => rage.MaxEnergyCount, UpdateRageEnergy);
        CompositeDisposable.Follow(UserInput, input => input.ActiveAttackAxis, active => IsAvailable = active != ActiveAttackAxis.Main);
    }

    /// <summary>
    /// Rage weapons have no special case for holding: Hold only aims, and the shot comes from a tap
    /// or from Release in the Free zone. Energy isn't checked here but in the view model's
    /// IsInteractable.
    /// </summary>
    protected override void UpdateActivation((StickActionState Action, StickZoneState Zone, Vector2 Axis) activationState)
    {
        if (RageWeapon is null)
            return;
        var (action, zone, axis) = activationState;
        UserInput.SetRageAttackAxis(GetAim(axis, RageWeapon.WeaponDef?.AimingType));
        UserInput.SetRageWeaponAxisState(GetReleaseState(action, zone));
    }

    /// <summary>
    /// Rage needs the full amount: 2 of 3 isn't enough, 3 of 3 is. The numbers are set before
    /// IsRageAvailable, so whoever reacts to that flag reads the new energy.
    /// </summary>
    private void UpdateRageEnergy(int current, int max)
    {
        CurrentEnergy = current;
        MaxEnergy = max;
        IsRageAvailable = current >= max;
    }
}

/// <summary>The stick of the perk. Each player has only one in a match.</summary>
public sealed partial class MainHUDPerkStickSubModel(IRxZaridoroFacade rxZaridoroFacade, ILogger log)
    : MainHUDAimStickSubModelBase<MainHUDPerkStickSubModel>(rxZaridoroFacade, log), IMainHUDPerkStickSubModel
{
    /// <summary>
    /// Used when the perk has no skin, or when its skin has no fill color.
    /// </summary>
    private const string DefaultColor = "#FFFFFF";

    public IRxPerk? Perk { get; private set; }

    /// <summary>
    /// Passed on without a limit, so users that need a share from 0 to 1 must clamp it.
    /// </summary>
    [Observable] public partial float CooldownProgress { get; private set; }

    [Observable] public partial bool IsCooldownInProgress { get; private set; }

    /// <summary>
    /// Null without a perk and empty without a definition. The view model skips both and keeps the
    /// icons it has.
    /// </summary>
    [Observable] public partial string? IconName { get; private set; }

    /// <summary>The localization key of the perk's name.</summary>
    [Observable] public partial string? PerkName { get; private set; }

    [Observable] public partial string? FillColor { get; private set; }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // A missing list and an empty one both give null. The other properties then keep their
        // initial values, and UpdateActivation sends nothing.
        Perk = RxZaridoroFacade.GetCurrentPerks()?.FirstOrDefault();
        if (Perk is null)
            return;
        CompositeDisposable.Follow(Perk, perk => perk.CooldownProgress, progress => CooldownProgress = progress);
        CompositeDisposable.Follow(Perk, perk => perk.IsCooldownInProgress, isInProgress => IsCooldownInProgress = isInProgress);
        CompositeDisposable.Follow(Perk, perk => perk.PerkDef, perk =>
        {
            IconName = perk?.GetIconName(preview: false) ?? "";
            PerkName = perk?.GetName();
        });
        CompositeDisposable.Follow(
            Perk, perk => perk.PerkSkinDef, skin => FillColor = string.IsNullOrEmpty(skin?.FillColor) ? DefaultColor : skin.FillColor);
    }

    /// <summary>
    /// Works like the rage stick: the perk is used by a tap or by Release in the Free zone, while
    /// Release in the Dead zone gives None and so cancels it.
    /// </summary>
    protected override void UpdateActivation((StickActionState Action, StickZoneState Zone, Vector2 Axis) activationState)
    {
        if (Perk is null)
            return;
        var (action, zone, axis) = activationState;
        UserInput.SetPerkAxis(GetAim(axis, Perk.PerkDef?.AimingType));
        UserInput.SetPerkAxisState(GetReleaseState(action, zone));
    }
}
