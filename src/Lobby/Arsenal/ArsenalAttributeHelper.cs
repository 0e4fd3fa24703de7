using System.Globalization;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.AttributeSystem;
using Screens.Formatting;

namespace Lobby.Arsenal;

/// <summary>Calculates attributes of characters, weapons and perks at a level (from 0), with the same values as in a match.</summary>
public static class ArsenalAttributeHelper
{
    private const float SecondsOfTick = 0.1f;

    /// <summary>Returns the attribute's value at the level, and what the next level adds to it.</summary>
    public static (float Value, float Gain) CalculateAttributes(int level, BaseInventoryItemWithAttributesDef item, AttributeType type)
    {
        var value = GetValue(level, item, type);
        return (value, GetValue(level + 1, item, type) - value);
    }

    public static string GetPerkTarget(PerkDef perk)
    {
        ArgumentNullException.ThrowIfNull(perk);
        return $"PERK_TARGET_{perk.Name.ToUpperInvariant()}";
    }

    /// <summary>Returns the time in seconds.</summary>
    public static float GetPerkDuration(PerkDef perk, int level) => GetValue(level, perk, AttributeType.PerkDuration) / 10f;

    /// <inheritdoc cref="GetPerkDuration"/>
    public static float GetPerkCooldown(PerkDef perk, int level) => GetValue(level, perk, AttributeType.PerkCooldown) / 10f;

    /// <summary>Returns the perk's range in metres, or 0 if it works around its owner.</summary>
    public static float GetPerkDistance(PerkDef perk, int level) => GetValue(level, perk, AttributeType.PerkDistance);

    public static float GetPerkRadius(PerkDef perk, int level) => GetValue(level, perk, AttributeType.PerkRadius);

    /// <summary>Returns the damage of one hit, with the number of hits if a shot has several.</summary>
    public static string GetWeaponDamage(WeaponDef weapon, int level)
    {
        var damage = GetValue(level, weapon, AttributeType.WeaponDamage);
        var burst = GetValue(level, weapon, AttributeType.WeaponBurstCount);
        return burst > 1f
            ? string.Create(CultureInfo.CurrentCulture, $"{damage} <size=20>x</size> {burst}")
            : damage.ToString(CultureInfo.CurrentCulture);
    }

    public static float GetWeaponDistance(WeaponDef weapon, int level) => GetValue(level, weapon, AttributeType.WeaponShootDistance);

    /// <summary>Returns the seconds until an empty weapon is fully reloaded, or 0 if it never runs out.</summary>
    public static string GetWeaponReloadRate(WeaponDef weapon, int level) =>
        (GetValue(level, weapon, AttributeType.WeaponClipCells) * GetValue(level, weapon, AttributeType.WeaponClipCellRecoveryDelay) * SecondsOfTick)
            .ToStringInvariant();

    public static float GetRageWeaponEnergyForActivation(WeaponDef weapon, int level) =>
        GetValue(level, weapon, AttributeType.WeaponRageEnergyForActivation);

    private static float GetValue(int level, BaseInventoryItemWithAttributesDef item, AttributeType type)
    {
        var value = AttributeSet.For(item, [type], level).GetCurrentValue(type);
        return type switch
        {
            AttributeType.WeaponDamage or AttributeType.WeaponDotDamage => MathF.Round(value, MidpointRounding.AwayFromZero),
            AttributeType.PlayerMaxHealth or AttributeType.PlayerKrobleCapacity or AttributeType.PerkDuration or AttributeType.PerkCooldown
                or AttributeType.WeaponBurstCount or AttributeType.WeaponClipCells or AttributeType.WeaponClipCellRecoveryDelay
                or AttributeType.WeaponRageEnergyForActivation => MathF.Truncate(value),
            _ => value,
        };
    }
}
