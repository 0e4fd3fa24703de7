/*
 * Names the kinds of bodies; the values serve as bit positions and list indexes, so they must run
 * from 0 without gaps.
 */
namespace Game.Common.Fight.PhysicSystem;

public enum LogicalBodyTypes
{
    Bullet = 0,
    MultiCollisionBullet = 1,
    Player = 2,
    PlayerClient = 3,
    EnemyMovement = 4,
    EnemyForBulletsBody = 5,
    WallPart = 6,
    Obstacle = 7,
    PlayerTrigger = 8,
    ObstacleOnlyForBodies = 9,
}
