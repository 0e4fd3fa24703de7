/*
 * Builds lookup strings for perks, weapons, status effects and pickups from their ids, names and
 * types. The description keys of perks and weapons extend their name keys, so both change
 * together. Pickups are told apart by resource type first, and the icons of health and rage energy
 * then by the pickup's id. A resource type or id without an entry throws instead of giving a
 * default.
 */
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Loot;

namespace Game.Common.Definitions;

/// <summary>Returns the text keys, icons and sounds of definitions.</summary>
public static class DefExtensions
{
    /// <summary>
    /// The invariant culture keeps the key the same on every machine. A perk with the name "Dash"
    /// and the id 7 gives PERK_DASH_7.
    /// </summary>
    public static string GetName(this PerkDef perkDef) => $"PERK_{perkDef.Name.ToUpperInvariant()}_{perkDef.Id}";

    public static string GetDescription(this PerkDef perkDef) => perkDef.GetName() + "_DESCRIPTION";

    public static string GetIconName(this PerkDef perkDef, bool preview) => $"Perks-icon_perk_{perkDef.Id}" + (preview ? "_preview" : "");

    public static string GetName(this WeaponDef weaponDef) => $"WEAPON_{weaponDef.Name.ToUpperInvariant()}_{weaponDef.Id}";

    public static string GetDescription(this WeaponDef weaponDef) => weaponDef.GetName() + "_DESCRIPTION";

    public static string GetIconName(this WeaponDef weaponDef) => $"Perks-icon_weapon_{weaponDef.Id}";

    /// <summary>
    /// The key contains the name of the enum member, so renaming a member changes the key.
    /// </summary>
    public static string GetDescription(this StatusEffectType statusEffectType) =>
        $"PERK_STATUS_EFFECT_{statusEffectType.ToString().ToUpperInvariant()}_DESCRIPTION";

    public static string GetPickupSound(this PickupDef pickupDef) => pickupDef.ResourceType switch
    {
        ArenaResourceType.Krobles => "Kroble",
        ArenaResourceType.Health => "Health",
        ArenaResourceType.RageEnergy => "Ammo",
        ArenaResourceType.Flag => "Flag",
        _ => throw new ArgumentOutOfRangeException(nameof(pickupDef), pickupDef.ResourceType, "No sound for this resource"),
    };

    public static string GetIcon(this PickupDef pickupDef) => pickupDef.ResourceType switch
    {
        ArenaResourceType.Krobles => "Kroble",
        ArenaResourceType.Health => GetHealthDropIcon(pickupDef.Id),
        ArenaResourceType.RageEnergy => GetAmmoDropIcon(pickupDef.Id),
        ArenaResourceType.Flag => "Flag",
        _ => throw new ArgumentOutOfRangeException(nameof(pickupDef), pickupDef.ResourceType, "No icon for this resource"),
    };

    /// <summary>
    /// A new health pickup needs an entry here, or GetIcon throws for it.
    /// </summary>
    public static string GetHealthDropIcon(int id) => id switch
    {
        6 => "fa_kit_1",
        7 => "fa_kit_2",
        _ => throw new ArgumentOutOfRangeException(nameof(id), id, "No icon for this health pickup"),
    };

    /// <summary>
    /// Ids 10 and 13 share an icon.
    /// </summary>
    public static string GetAmmoDropIcon(int id) => id switch
    {
        10 or 13 => "ammo_pack_1",
        11 => "PistolDrop",
        12 => "ammo_pack_3",
        14 => "ammo_pack_2",
        _ => throw new ArgumentOutOfRangeException(nameof(id), id, "No icon for this rage pickup"),
    };
}
