using Game.Common.Definitions.Models;

namespace Game.Server.Fight.StatusEffectsSystem;

public interface IStatusEffectSettings
{
    /// <summary>Whoever has one of these cannot be chosen for an effect, nor robbed.</summary>
    IReadOnlyList<StatusEffectType> ShieldFromAllNegativeEffects { get; }
}

public sealed class StatusEffectSettings : IStatusEffectSettings
{
    public IReadOnlyList<StatusEffectType> ShieldFromAllNegativeEffects { get; } =
        [StatusEffectType.Shield, StatusEffectType.Vigour, StatusEffectType.ShieldAfterTeleport];
}

public static class StatusEffectExtensions
{
    /// <summary>Hinders its target: players can shorten such effects.</summary>
    public static bool IsNegative(this StatusEffectType type) => type is
        StatusEffectType.Bait or StatusEffectType.FlamethrowerBurning or StatusEffectType.Freeze or StatusEffectType.Ink
        or StatusEffectType.Stun or StatusEffectType.Wall or StatusEffectType.Sleep or StatusEffectType.NetTrap
        or StatusEffectType.Weaknesses;
}
