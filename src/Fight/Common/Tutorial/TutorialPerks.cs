using Game.Common.Definitions.Models.Attributes;
using Game.Common.Fight.AttributeSystem;
using Game.Common.Fight.PerkSystem;

namespace Game.Common.Fight.Tutorial;

internal static class TutorialPerks
{
    /// <summary>Changes the cooldown of perks. Both sides call it, because modifiers aren't replicated.</summary>
    /// <param name="value">The new cooldown in ticks.</param>
    /// <param name="makeReady">Whether the perks are ready at once. If not, the new cooldown starts now.</param>
    public static void SetCooldown(IEnumerable<BasePerk> perks, int value, bool makeReady)
    {
        var modifier = new AttributeModifier(0, new AttributeModifierDef
        {
            AttributeType = AttributeType.PerkCooldown,
            ModifierType = AttributeModifierType.OverrideBaseValue,
            LevelValues = [value],
        });
        foreach (var perk in perks.ToArray())
        {
            perk.AttributeSet?.AddModifiers([modifier]);
            if (makeReady)
                perk.CooldownTickTimer.Started -= perk.CooldownTickTimer.Duration;
            else
                perk.Reload();
        }
    }
}
