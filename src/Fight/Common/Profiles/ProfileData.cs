using Game.Common.Entities.Badges;

namespace Game.Common.Fight;

/// <summary>The data of a participant that all players may see.</summary>
[ServerSyncedEntity(EntityTypeCode.ProfileData)]
[ClientSyncedEntity(EntityTypeCode.ProfileData)]
public sealed partial class ProfileData : Entity
{
    /// <summary>The id, positive for users and negative for bots.</summary>
    [Sync] public partial long Id { get; set; }

    [Sync] public partial string? Name { get; set; }

    [Sync] public partial int Pedestal { get; set; }

    [Sync] public partial int Grave { get; set; }

    [Sync] public partial int SkinId { get; set; }

    [Sync] public partial int MainWeaponDefId { get; set; }

    [Sync] public partial int RageWeaponDefId { get; set; }

    [Sync] public partial int PerkDefId { get; set; }

    /// <summary>The level. It determines the modifiers of the character, the weapons and the perk.</summary>
    [Sync] public partial int Level { get; set; }

    [Sync] public partial bool HasInsurance { get; set; }

    [Sync] public partial UserBadgesEntry? UserBadges { get; set; }
}
