/*
 * Replicates a player's rage energy and both weapons.
 */
using Game.Common.Fight.WeaponSystem;

namespace Game.Client.Fight.RageSystem;

[ClientSyncedEntity(EntityTypeCode.RageModelEntity)]
public sealed partial class RageModel : Entity, IRageModel
{
    [Sync] public partial int CurrentEnergyCount { get; set; }

    [Sync] public partial int MaxEnergyCount { get; set; }

    [Sync] public partial ZaridoroWeaponModel? MainWeapon { get; set; }

    [Sync] public partial ZaridoroWeaponModel? RageWeapon { get; set; }

    /// <summary>
    /// Blocked until the energy reaches the maximum: 99 of 100 blocks, 100 of 100 doesn't.
    /// </summary>
    public bool IsRageWeaponBlocked => CurrentEnergyCount < MaxEnergyCount;
}
