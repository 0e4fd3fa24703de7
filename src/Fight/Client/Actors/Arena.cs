/*
 * Outlines the player spawn zones of the match in blue for debugging.
 */
using Game.Client.Fight.DebugDrawing;
using Game.Common.Fight.Actors;

namespace Game.Client.Fight;

[ClientSyncedEntity(EntityTypeCode.Arena)]
public sealed partial class Arena : Entity, ISingleton, IDebugDrawable
{
    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    public void Draw(IDebugDrawer drawer)
    {
        // Missing parameters or a missing zone list count as empty, so nothing is drawn.
        foreach (var zone in MatchStaticParameters?.GetInteractiveObjectSettings().PlayerSpawnZones ?? [])
            drawer.DrawRect(Color.blue, zone.SpawnArea);
    }
}
