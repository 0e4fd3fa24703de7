/*
 * Draws the blocked tiles of a pathfinding grid that it builds itself from the level's rectangle
 * and the obstacles of the match. The work is put off until the first draw with the flag on, and
 * the result is then reused.
 */
using Game.Client.Fight.Actors;
using Game.Client.Fight.DebugDrawing;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Fight.PvpCore;
using Game.Server.Fight.PathFinding;

namespace Game.Client.DevTools;

/// <summary>Draws the cells that pathfinding avoids, as they were when they were first drawn.</summary>
public sealed class PVPDebugToolPathfindingProxy(int locationId, ZariDoro core, DevToolCommonState state) : IDebugDrawable
{
    private static readonly Color BLOCKED_COLOR = Color.cyan;

    /// <summary>
    /// Null means not computed yet. An empty array counts as computed, so a level without blocked
    /// tiles is not searched again.
    /// </summary>
    private Polygon[]? _cachedPathFindingBlockedCells;

    public bool IsInitialized => _cachedPathFindingBlockedCells is not null;

    public void Draw(IDebugDrawer drawer)
    {
        if (!state.ShowPathfindingObstacles)
            return;
        foreach (var cell in _cachedPathFindingBlockedCells ??= FindBlockedCells())
            drawer.DrawPoly(BLOCKED_COLOR, cell);
    }

    private Polygon[] FindBlockedCells()
    {
        var world = new PathWorld(BaseDataFacade.Instance.Location.GetLevelDef(locationId).Rect);
        // Obstacles must be registered before the tiles are read, as they decide which are
        // blocked.
        foreach (var obstacle in core.Domain.All<Obstacle>())
            world.RegisterObstacle(obstacle.Polygon, obstacle.Position);
        return [.. world.GridController.Tiles.Where(static tile => tile.TileType == TileType.BLOCK).Select(world.TileToPoly)];
    }
}
