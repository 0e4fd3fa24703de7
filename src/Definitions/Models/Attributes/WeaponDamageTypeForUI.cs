/*
 * Turns the kinds of weapon damage into keys for localized texts.
 */
namespace Game.Common.Definitions.Models.Attributes;

public enum WeaponDamageTypeForUI
{
    Undefined = 0,
    Default = 1,
    Explosive = 2,
    Piercing = 3,
    Knockback = 4,
    DoT = 5,
    AoE = 6,
    Killheal = 7,
    Heal = 8,
}

public static class WeaponDamageTypeForUIExtensions
{
    /// <summary>
    /// DoT gives WEAPON_DAMAGE_TYPE_DOT, while Undefined and undeclared numbers give an empty text.
    /// A kind added after Heal needs a higher upper bound.
    /// </summary>
    public static string ToLocalizationKey(this WeaponDamageTypeForUI type) =>
        type is >= WeaponDamageTypeForUI.Default and <= WeaponDamageTypeForUI.Heal
            ? "WEAPON_DAMAGE_TYPE_" + type.ToString().ToUpperInvariant()
            : "";
}
