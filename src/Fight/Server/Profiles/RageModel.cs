/*
 * Syncs two weapons and the energy that unlocks the second; Init has to run first, since it sets
 * the weapons and takes the energy maximum from the rage weapon.
 */
using Game.Common.Fight.WeaponSystem;

namespace Game.Server.Fight.RageSystem;

/// <summary>A player's two weapons. The rage weapon needs full energy and uses all of it.</summary>
[ServerSyncedEntity(EntityTypeCode.RageModelEntity)]
public sealed partial class RageModel : Entity, IRageModel
{
    [Sync] public partial int CurrentEnergyCount { get; set; }

    [Sync] public partial int MaxEnergyCount { get; set; }

    [Sync] public partial BaseServerWeapon? MainWeapon { get; set; }

    [Sync] public partial BaseServerWeapon? RageWeapon { get; set; }

    /// <summary>
    /// With a maximum of 100, 99 energy still blocks the weapon and 100 frees it.
    /// </summary>
    public bool IsRageWeaponBlocked => CurrentEnergyCount < MaxEnergyCount;

    ZaridoroWeaponModel? IRageModel.MainWeapon => MainWeapon;

    ZaridoroWeaponModel? IRageModel.RageWeapon => RageWeapon;

    /// <summary>
    /// Leaves CurrentEnergyCount as it is.
    /// </summary>
    public void Init(BaseServerWeapon simpleWeapon, BaseServerWeapon rageWeapon)
    {
        ArgumentNullException.ThrowIfNull(rageWeapon);
        MainWeapon = simpleWeapon;
        RageWeapon = rageWeapon;
        MaxEnergyCount = rageWeapon.RageEnergyForActivation;
    }
}
