/*
 * Chooses sprite names for what killed a player, by testing the type of the death reason.
 * GetDeathReasonIconName gives a general icon for any input, and GetDeathReasonPerkIconName adds a
 * perk icon where a wall or a known status effect was the cause.
 */
using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.StatusEffectsSystem;

namespace KrobleView._Zaridoro.Facade.DI;

/// <summary>Returns the icons for the cause of a player's death.</summary>
public static class IconExtensions
{
    private const string ByEnemy = "Icons-dead_by_zombie";
    private const string ByElectricity = "Icons-dead_by_electric";
    private const string ByFire = "Icons-dead_by_fire";
    private const string ByTrap = "Icons-dead_by_trap";

    /// <summary>
    /// Null means that there is no perk to show: the parameters or the reason are null, the cause
    /// is something else, or the effect isn't listed.
    /// </summary>
    public static string? GetDeathReasonPerkIconName(PlayerDeadParameters? deathParameters) => deathParameters?.Reason switch
    {
        IWall => "Perks-icon_perk_1004_assist",
        IBaseStatusEffect effect => effect.StatusEffectType switch
        {
            StatusEffectType.Bait => "Perks-Bait_assist",
            StatusEffectType.Freeze => "Perks-icon_perk_1003_assist",
            StatusEffectType.Ink => "Perks-icon_perk_1002_assist",
            StatusEffectType.Sleep => "Perks-icon_perk_1001_assist",
            StatusEffectType.NetTrap => "Perks-icon_perk_1006_assist",
            StatusEffectType.Weaknesses => "Perks-icon_perk_1007_assist",
            _ => null,
        },
        _ => null,
    };

    /// <summary>
    /// Enemies are matched by the exact name of their class, so renaming FatEnemy or deriving from
    /// it leads to the default icon. Trap names ignore case, and a null name takes the default too.
    /// </summary>
    public static string GetDeathReasonIconName(PlayerDeadParameters? deathParameters) => deathParameters?.Reason switch
    {
        IEnemy enemy => enemy.GetType().Name switch
        {
            "FatEnemy" => ByElectricity,
            "BlackEnemy" => ByFire,
            _ => ByEnemy,
        },
        ITrap trap => trap.TrapDef.Name?.ToUpperInvariant() switch
        {
            "FIREPUDDLE" => ByFire,
            "FROSTPUDDLE" => ByTrap,
            _ => ByEnemy,
        },
        IWall or IBaseStatusEffect => ByTrap,
        _ => ByEnemy,
    };
}
