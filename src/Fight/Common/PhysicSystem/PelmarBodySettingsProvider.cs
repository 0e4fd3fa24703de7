/*
 * Maps each body type to its movement and touch rules in a table built once. Swept makes the
 * entries for bodies that are updated separately along their whole way, Stepped those for bodies
 * that the world's step moves, and Static those for obstacles. A touch needs both sides to accept,
 * so a pair has to be entered in both rows: bullets list all statics, yet pass
 * ObstacleOnlyForBodies, which doesn't accept them.
 */
using static Game.Common.Fight.PhysicSystem.LogicalBodyTypes;

namespace Game.Common.Fight.PhysicSystem;

/// <summary>The settings for each type of body.</summary>
public static class PelmarBodySettingsProvider
{
    /// <summary>
    /// This and Everything must stay above Settings: static fields are initialized in textual
    /// order, and the table would otherwise get 0 for them.
    /// </summary>
    private static readonly int Statics = Kinds(WallPart, Obstacle, ObstacleOnlyForBodies);
    private static readonly int Everything = Kinds(Enum.GetValues<LogicalBodyTypes>());

    private static readonly Dictionary<LogicalBodyTypes, PelmarBodySettings> Settings = new()
    {
        [Bullet] = Swept(CollisionMasks.None, Statics | Kinds(EnemyForBulletsBody)),
        [MultiCollisionBullet] = Swept(CollisionMasks.None, Statics | Kinds(EnemyForBulletsBody), multiCollisions: true),
        [Player] = Swept(CollisionMasks.WithStatic, Statics | Kinds(PlayerTrigger)),
        [PlayerClient] = Swept(CollisionMasks.WithStatic, Statics),
        [EnemyMovement] = Stepped(CollisionMasks.WithAll, Statics),
        [EnemyForBulletsBody] = Stepped(CollisionMasks.WithAll, Kinds(Bullet, MultiCollisionBullet)),
        [WallPart] = Static(Everything),
        [Obstacle] = Static(Everything),
        [PlayerTrigger] = Stepped(CollisionMasks.WithStatic, Kinds(Player)),
        [ObstacleOnlyForBodies] = Static(Kinds(Player, PlayerClient, EnemyMovement)),
    };

    public static PelmarBodySettings GetSettingsForBodyType(LogicalBodyTypes bodyType) => Settings[bodyType];

    private static PelmarBodySettings Swept(CollisionMasks mask, int touches, bool multiCollisions = false) =>
        new(true, false, mask, touches, true, multiCollisions);

    private static PelmarBodySettings Stepped(CollisionMasks mask, int touches) => new(false, false, mask, touches, false, false);

    private static PelmarBodySettings Static(int touches) => new(false, true, CollisionMasks.WithAll, touches, false, false);

    private static int Kinds(params ReadOnlySpan<LogicalBodyTypes> kinds)
    {
        // Each type sets one bit: WallPart, Obstacle and ObstacleOnlyForBodies (6, 7 and 9) give
        // 64 + 128 + 512 = 704.
        var bits = 0;
        foreach (var kind in kinds)
            bits |= 1 << (int)kind;
        return bits;
    }
}
