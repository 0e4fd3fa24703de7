/*
 * Declares client types for kinds of enemies, each tied to an entity type code by its attribute.
 * They take their state and logic from Enemy, and only InstantDeathBombEnemy overrides anything.
 */
namespace Game.Client.Fight.Actors.Enemies;

[ClientSyncedEntity(EntityTypeCode.BeetleEnemy)]
public sealed partial class BeetleEnemy : Enemy;

[ClientSyncedEntity(EntityTypeCode.BlackEnemy)]
public sealed partial class BlackEnemy : Enemy;

[ClientSyncedEntity(EntityTypeCode.CopEnemy)]
public sealed partial class CopEnemy : Enemy;

[ClientSyncedEntity(EntityTypeCode.CreeperEnemy)]
public sealed partial class CreeperEnemy : Enemy;

[ClientSyncedEntity(EntityTypeCode.DeliveryZombieEnemy)]
public sealed partial class DeliveryZombieEnemy : Enemy;

[ClientSyncedEntity(EntityTypeCode.FatEnemy)]
public sealed partial class FatEnemy : Enemy;

[ClientSyncedEntity(EntityTypeCode.FatEnemyForTests)]
public sealed partial class FatEnemyForTests : Enemy;

[ClientSyncedEntity(EntityTypeCode.BrannikZombie)]
public sealed partial class BrannikZombie : Enemy;

[ClientSyncedEntity(EntityTypeCode.IcecreamEnemy)]
public sealed partial class IcecreamEnemy : Enemy;

[ClientSyncedEntity(EntityTypeCode.InstantDeathBombEnemy)]
public sealed partial class InstantDeathBombEnemy : Enemy
{
    /// <summary>
    /// Replaces the check of IsDead and State in Enemy, so this enemy reports that it can't be
    /// damaged even while it is alive.
    /// </summary>
    public override bool CanReceiveDamage => false;
}
