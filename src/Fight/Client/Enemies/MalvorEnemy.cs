using Game.Client.Fight.Actors.Enemies;
using Game.Common.Fight.Actors;

// Declared in the global namespace, since logs contain its name without one.
[ClientSyncedEntity(EntityTypeCode.MalvorEnemy)]
public sealed partial class MalvorEnemy : Enemy, IEnemyWithAim
{
    /// <summary>The direction to the target, set when an attack starts.</summary>
    [Sync] public partial Vector2 Aim { get; set; }
}
