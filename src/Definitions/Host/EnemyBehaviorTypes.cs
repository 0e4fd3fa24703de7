namespace Game.Server.Fight.Actors.Enemies;

/// <summary>
/// How an enemy behaves. The names are those of enemy views. The class of a kind is marked with it; all others are common enemies,
/// whose views stand in <see cref="Definitions.HostTable.CommonEnemies"/>.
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
