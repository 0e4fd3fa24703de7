/*
 * Gives the client the areas in which enemies spawn, behind one common interface. Two of the zones
 * receive their rectangle by sync, while the event zone receives only an id and takes its
 * rectangle from the match configuration when it starts.
 */
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;

namespace Game.Client.Fight.SpawnZones
{
    [ClientSyncedEntity(EntityTypeCode.EnemySpawnZone)]
    public sealed partial class EnemySpawnZone : Entity, IEnemySpawnZone
    {
        [Sync] public partial Rect SpawnArea { get; set; }

        [Sync] public partial int Capacity { get; set; }

        public Rect Area => SpawnArea;
    }

    [ClientSyncedEntity(EntityTypeCode.SpecialZombieSpawnZone)]
    public sealed partial class SpecialZombieSpawnZone : Entity, IEnemySpawnZone
    {
        [Sync] public partial Rect SpawnArea { get; set; }

        public Rect Area => SpawnArea;
    }
}

namespace Game.Client.Fight.SpawnZones.EventZone
{
    [ClientSyncedEntity(EntityTypeCode.EnemyEventSpawnZone)]
    public sealed partial class EnemyEventSpawnZone : Entity, IEnemySpawnZone, IClientManagedLifetime
    {
        [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

        /// <summary>
        /// Matched against the Id of each configuration, so it isn't a position in the list.
        /// </summary>
        [Sync] public partial int ConfigId { get; set; }

        /// <summary>The zone's configuration. Null until the zone has started.</summary>
        public EnemyEventSpawnZoneConfig? Config { get; private set; }

        /// <summary>
        /// Before the start this is the default rectangle, with zero position and size.
        /// </summary>
        public Rect Area => Config?.SpawnArea ?? default;

        /// <summary>
        /// Single throws if no configuration or more than one has this id.
        /// </summary>
        public void OnStartClient() =>
            Config = MatchStaticParameters.GetInteractiveObjectSettings().EnemyEventSpawnZones!.Single(config => config.Id == ConfigId);

        public void OnFinishClient()
        {
        }
    }
}
