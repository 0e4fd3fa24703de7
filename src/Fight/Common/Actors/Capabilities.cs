namespace Game.Common.Fight;

/// <summary>What an actor can currently do. Status effects remove flags.</summary>
[Flags]
public enum Capabilities
{
    None = 0,
    UseMainWeapon = 2,
    Movement = 4,
    Rotation = 8,
    ReceiveDamage = 16,
    UsePerk = 32,
    UseRage = 64,
    EnemyCapabilitySet = UseMainWeapon | Movement | Rotation | ReceiveDamage,
    PlayerCapabilitySet = EnemyCapabilitySet | UsePerk | UseRage,
    EnabledActionExists = PlayerCapabilitySet,
}

public interface ICapabilitiesHolder : IEntity
{
    Capabilities CurrentCapabilities { get; }
}

public static class CapabilitiesHolderExtension
{
    /// <summary>Whether at least one of the flags is set.</summary>
    public static bool IsEnabled(this ICapabilitiesHolder holder, Capabilities flags) => (holder.CurrentCapabilities & flags) != 0;

    public static bool IsAllEnabled(this ICapabilitiesHolder holder, Capabilities flags) => (holder.CurrentCapabilities & flags) == flags;

    /// <summary>Whether none of the flags is set.</summary>
    public static bool IsBlocked(this ICapabilitiesHolder holder, Capabilities flags) => !holder.IsEnabled(flags);

    public static bool IsAnyBlocked(this ICapabilitiesHolder holder, Capabilities flags) => !holder.IsAllEnabled(flags);

    public static bool IsAllActionsBlocked(this ICapabilitiesHolder holder) => holder.IsBlocked(Capabilities.EnabledActionExists);
}
