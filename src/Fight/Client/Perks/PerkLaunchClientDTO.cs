namespace Game.Client.Fight.PerkSystem.PerksGameNodes;

/// <summary>A perk that a player has released and that hasn't taken effect yet.</summary>
[ClientSyncedEntity(EntityTypeCode.PerkLaunch)]
public sealed partial class PerkLaunchClientDTO : BaseZaridoroGameNode
{
    [Sync] public partial byte ApplierEntityPlayerId { get; set; }

    /// <summary>The target point or the direction, depending on the perk.</summary>
    [Sync] public partial Vector2 Target { get; set; }

    [Sync] public partial int DefPerkId { get; set; }

    [Sync] public partial bool InLaunching { get; set; }
}
