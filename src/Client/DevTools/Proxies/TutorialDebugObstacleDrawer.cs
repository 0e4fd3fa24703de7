using Game.Client.Fight.DebugDrawing;
using Game.Common.Base;
using Game.Common.Definitions;

namespace Game.Client.DevTools;

/// <summary>Draws the colliders that block the way in the scripted first match, with their names.</summary>
public sealed class TutorialDebugObstacleDrawer(DevToolCommonState state) : IDebugDrawable
{
    // Below the ids of players, which are small positive numbers, and of enemies, which can be any int.
    private const long FirstTextId = long.MinValue;

    public void Draw(IDebugDrawer drawer)
    {
        if (!state.ShowObstacles || BaseDataFacade.Instance.TutorialDef is not { } def)
            return;
        var id = FirstTextId;
        foreach (var (name, points) in new (string, List<Vector2>)[]
        {
            ("FirstDoorCollider", def.FirstDoorCollider),
            ("SecondDoorCollider", def.SecondDoorCollider),
            ("RageDoorCollider", def.RageDoorCollider),
            ("FinalDoorCollider", def.FinalDoorCollider),
            ("RoadToShootingTopCollider", def.RoadToShootingTopCollider),
            ("RoadToShootingBottomCollider", def.RoadToShootingBottomCollider),
            ("RoadToRageBatteryTopCollider", def.RoadToRageBatteryTopCollider),
            ("RoadToRageBatteryBottomCollider", def.RoadToRageBatteryBottomCollider),
        })
        {
            drawer.DrawPolyWithText(Color.cyan, new Polygon([.. points]), id++, name, points.FirstOrDefault());
        }
    }
}
