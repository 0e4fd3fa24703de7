using Game.Client.Fight.Actors.Enemies;
using Game.Common.Fight.Actors;

// In no namespace: logs know it by its bare name.
[ClientSyncedEntity(EntityTypeCode.MalvorEnemy)]
public sealed partial class MalvorEnemy : Enemy, IEnemyWithAim
{
    /// <summary>The direction to its target, from the start of an attack.</summary>
    [Sync] public partial Vector2 Aim { get; set; }
}
