using Game.Common.Definitions.Models;

namespace Game.Server.Fight.StatusEffectsSystem;

public interface IStatusEffectSettings
{
    /// <summary>The effects that protect a player from negative effects and from theft.</summary>
    IReadOnlyList<StatusEffectType> ShieldFromAllNegativeEffects { get; }
}

public sealed class StatusEffectSettings : IStatusEffectSettings
{
    public IReadOnlyList<StatusEffectType> ShieldFromAllNegativeEffects { get; } =
        [StatusEffectType.Shield, StatusEffectType.Vigour, StatusEffectType.ShieldAfterTeleport];
}

public static class StatusEffectExtensions
{
    /// <summary>Whether the effect harms its target. Players have an attribute that shortens such effects.</summary>
    public static bool IsNegative(this StatusEffectType type) => type is
        StatusEffectType.Bait or StatusEffectType.FlamethrowerBurning or StatusEffectType.Freeze or StatusEffectType.Ink
        or StatusEffectType.Stun or StatusEffectType.Wall or StatusEffectType.Sleep or StatusEffectType.NetTrap
        or StatusEffectType.Weaknesses;
}
