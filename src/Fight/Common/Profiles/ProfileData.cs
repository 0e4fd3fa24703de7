using Game.Common.Entities.Badges;

namespace Game.Common.Fight;

/// <summary>What everyone may know of a participant.</summary>
[ServerSyncedEntity(EntityTypeCode.ProfileData)]
[ClientSyncedEntity(EntityTypeCode.ProfileData)]
public sealed partial class ProfileData : Entity
{
    /// <summary>The user's id.</summary>
    [Sync] public partial long Id { get; set; }

    [Sync] public partial string? Name { get; set; }

    [Sync] public partial int Pedestal { get; set; }

    [Sync] public partial int Grave { get; set; }

    [Sync] public partial int SkinId { get; set; }

    [Sync] public partial int MainWeaponDefId { get; set; }

    [Sync] public partial int RageWeaponDefId { get; set; }

    [Sync] public partial int PerkDefId { get; set; }

    /// <summary>Picks the values of the character's, weapons' and perk's modifiers.</summary>
    [Sync] public partial int Level { get; set; }

    [Sync] public partial bool HasInsurance { get; set; }

    [Sync] public partial UserBadgesEntry? UserBadges { get; set; }
}
