/*
 * Draws the fixed parts of the arena: obstacles, traps, walls and the zones where enemies spawn.
 * Each proxy wraps one entity and checks its flag on every draw, so it can stay in a list while it
 * is hidden.
 */
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Fight.DebugDrawing;
using Game.Common.Base;
using Game.Common.Fight.Actors;

namespace Game.Client.DevTools;

public sealed class PVPDebugToolObstacleProxy(Obstacle obstacle, DevToolCommonState state) : IDebugDrawable
{
    public void Draw(IDebugDrawer drawer)
    {
        // The polygon is placed at the obstacle's position on each draw, so a change of position
        // shows at once.
        if (state.ShowObstacles)
            drawer.DrawPoly(Color.black, obstacle.Polygon.Transform(obstacle.Position));
    }
}

public sealed class PVPDebugToolTrapProxy(Trap trap, DevToolCommonState state) : IDebugDrawable
{
    public void Draw(IDebugDrawer drawer)
    {
        if (state.ShowTraps && !trap.IsDead)
            drawer.DrawRectCenterSize(Color.magenta, trap.Position, trap.Scale);
    }
}

public sealed class PVPDebugToolWallProxy(Wall wall, DevToolCommonState state) : IDebugDrawable
{
    /// <summary>
    /// Converted once on creation, as walls are drawn without a position. Later changes to the
    /// wall's list of polygons are not picked up.
    /// </summary>
    private readonly Polygon[] _polygons = [.. wall.Polygons.Select(static points => new Polygon([.. points]))];

    public void Draw(IDebugDrawer drawer)
    {
        if (!state.ShowTraps)
            return;
        foreach (var polygon in _polygons)
            drawer.DrawPoly(Color.magenta, polygon);
    }
}

public sealed class PVPDebugToolEnemySpawnProxy(IEnemySpawnZone zone, DevToolCommonState state) : IDebugDrawable
{
    public void Draw(IDebugDrawer drawer)
    {
        if (state.ShowEnemySpawns)
            drawer.DrawRect(Color.grey, zone.Area);
    }
}
