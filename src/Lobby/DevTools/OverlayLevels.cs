using Game.Client.DevTools;

namespace Lobby.DevTools;

/// <summary>Switches groups of debug overlays on together. Each level shows more of a match, and the one after the last shows nothing.</summary>
internal static class OverlayLevels
{
    private const int Count = 4;

    public static void ShowNext(IDevToolSettings settings) => Show(settings, (GetLevel(settings) + 1) % Count);

    /// <summary>Derives the level from the settings, since the console may have changed some of them.</summary>
    private static int GetLevel(IDevToolSettings settings) =>
        settings.PlayerState.HasAnyShowFlags || settings.ZombieState.HasAnyShowFlags ? 3
        : settings.PlayerShapeState.HasAnyShowFlags || settings.ZombieShapeState.HasAnyShowFlags ? 2
        : settings.DebugInfo.HasAnyShowFlags || settings.CommonState.HasAnyShowFlags ? 1
        : 0;

    private static void Show(IDevToolSettings settings, int level)
    {
        var info = settings.DebugInfo;
        var arena = settings.CommonState;
        info.ShowFPS = info.ShowPing = info.ShowEnemyCount = level >= 1;
        arena.ShowObstacles = arena.ShowPathfindingObstacles = arena.ShowTraps = arena.ShowEnemySpawns = level >= 1;
        var player = settings.PlayerShapeState;
        var zombie = settings.ZombieShapeState;
        player.ShowRadius = player.ShowClientPosition = player.ShowServerPosition = player.ShowMoveDirection = level >= 2;
        player.ShowAttackCone = player.ShowBodySize = player.ShowPerkRadius = level >= 2;
        zombie.ShowRadius = zombie.ShowBulletBody = zombie.ShowAttackRadius = level >= 2;
        var playerState = settings.PlayerState;
        var zombieState = settings.ZombieState;
        playerState.ShowHealth = playerState.ShowDamage = playerState.ShowSpeed = playerState.ShowHits = playerState.ShowPerkCooldown = level >= 3;
        zombieState.ShowHealth = zombieState.ShowDamage = zombieState.ShowSpeed = zombieState.ShowHits = level >= 3;
        if (level > 0)
            return;
        // These are only switched on in the console.
        info.ShowGameServerAPI = info.ShowBuildInfo = arena.ShowGrid = settings.PlayerEquipmentState.ShowPlayerId = false;
        player.ShowAttackRadius = player.ShowAgrAreas = zombie.ShowMoveDirection = zombie.ShowAttackCone = false;
        playerState.ShowPerkRadius = playerState.ShowPerkDistance = playerState.ShowOtherPerkDuration = false;
    }
}
