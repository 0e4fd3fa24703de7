namespace Game.Server.Fight.Actors.Enemies;

/// <summary>
/// The behavior of an enemy, named like its view. The class of each behavior is marked with its value. Enemies without a special behavior are
/// listed in <see cref="Definitions.HostTable.CommonEnemies"/>.
/// </summary>
public enum EnemyBehaviorTypes
{
    CommonEnemy = 0,
    Fat = 1,
    FatEnemyForTests = 2,
    Black = 3,
    BlackFly = 4,
    Beetle = 5,
    Icecream = 6,
    Cop = 7,
    BrannikZombie = 8,
    Malvor = 9,
    Creeper = 10,
    DeliveryZombie = 11,
    InstantDeathBomb = 12,
}
