namespace Game.Client.Fight.PerkSystem.PerksGameNodes;

/// <summary>One launch of a perk, by any player.</summary>
[ClientSyncedEntity(EntityTypeCode.PerkLaunch)]
public sealed partial class PerkLaunchClientDTO : BaseZaridoroGameNode
{
    [Sync] public partial byte ApplierEntityPlayerId { get; set; }

    /// <summary>A point or a direction.</summary>
    [Sync] public partial Vector2 Target { get; set; }

    [Sync] public partial int DefPerkId { get; set; }

    [Sync] public partial bool InLaunching { get; set; }
}
