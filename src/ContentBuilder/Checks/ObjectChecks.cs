/*
 * Checks the activatable objects, collectors and event zones of each location, and the enemies
 * that appear outside of ordinary spawning. Run handles one location at a time and needs its
 * EnemySettings only for the last step, CheckCalledEnemies. There, enemies and event zones are
 * looked up within the same location. GetLootTables is also used by ModeChecks to search for the
 * flag, so it must list each table that a state can drop from.
 */
using Game.Common.Definitions.Models.BattleEvent;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Level;
using Game.Common.Definitions.Models.Level.Activatable;
using Game.Common.Definitions.Models.Level.Activatable.Activator;
using Game.Common.Definitions.Models.Level.Activatable.Logic;

namespace ContentBuilder.Checks;

/// <summary>Checks the interactive objects of arenas, and that everything they use exists.</summary>
internal static class ObjectChecks
{
    // The names of the client's SortingLayer, which this project can't use.
    private static readonly string[] SortingLayers =
        ["Default", "Traps", "Aim", "Collectors", "Main", "Bullets", "VfxAlphaBlend", "VfxPremultiply", "PvPUI", "PvPText"];

    public static void Run(CheckedContent content)
    {
        var enemies = content.Definitions.EnemySettings.ToDictionary(static settings => settings.LocationId);
        foreach (var location in content.Definitions.InteractiveObjectSettings)
        {
            foreach (var arenaObject in location.ActivatableObjects ?? [])
                CheckObject(content, location, arenaObject);
            CheckCollectors(content, location);
            // Locations without EnemySettings are passed over here, because LevelChecks is where
            // they are reported.
            if (enemies.TryGetValue(location.LocationId, out var settings))
                CheckCalledEnemies(content, location, settings);
        }
    }

    /// <summary>Returns the loot tables that a state of an object uses.</summary>
    public static IEnumerable<int> GetLootTables(ActivatableObjectStateConfig state) => state.Logic switch
    {
        LogicConfigPickupSpawn spawn => [spawn.PickupTypeId],
        LogicConfigLotteryBox box => [box.JackpotPickupTypeId, box.ConsolationPrizePickupTypeId],
        _ => [],
    };

    /// <summary>
    /// Checks one object through the local Require at the end, which adds the object's id to each
    /// message, since the location alone wouldn't tell which object is meant.
    /// </summary>
    private static void CheckObject(CheckedContent content, InteractiveObjectSettings location, ActivatableObjectConfig arenaObject)
    {
        Require(arenaObject.States.Length > 0, "needs a state");
        // More looks than states are allowed, but each state must have one at its index.
        Require(arenaObject.View.States.Length >= arenaObject.States.Length, "its View needs a look for each state");
        foreach (var figure in arenaObject.View.Skeltas ?? [])
            Require(SortingLayers.Contains(figure.SortingLayer), "each figure needs a SortingLayer, such as Main or Traps");
        foreach (var part in arenaObject.View.States.SelectMany(static state => state.SubViews ?? []))
            Require(!string.IsNullOrEmpty(part.ResourceId), "each of the SubViews needs a ResourceId");
        foreach (var state in arenaObject.States)
        {
            Require(state is { Activator: not null, Logic: not null }, "each state needs an Activator and a Logic");
            // A Compound may combine several activators, but only one level deep. Other activators
            // pass at once.
            Require(
                state.Activator is not ActivatorConfigCompound compound
                    || !compound.Configs.Exists(static part => part is ActivatorConfigCompound),
                "a Compound cannot be part of another one");
            // A state without a Logic gives an empty list here, so it is reported only by the
            // check above.
            foreach (var table in GetLootTables(state))
                Require(content.LootTables.Contains(table), $"there is no loot table {table}");
            // One weight above 0 is enough. A missing list gives null, which isn't true, so it
            // fails like a list of zeros.
            Require(
                state.Logic is not LogicConfigLotteryBox box || box.JackpotDropRndWeights?.Any(static weight => weight > 0) == true,
                "JackpotDropRndWeights is missing: the jackpot would never drop");
        }

        void Require(bool isSound, string fault) => content.Require(isSound, location, $"the object {arenaObject.Id}: {fault}");
    }

    /// <summary>Checks the values without which a collector accepts no krobles or doesn't move.</summary>
    private static void CheckCollectors(CheckedContent content, InteractiveObjectSettings location)
    {
        // Reduces the four kinds of collectors to an id and a pack size, so that one loop can
        // check them. Each list may be null.
        var packs = (location.Collectors ?? []).Select(static tube => (tube.Id, tube.TransferPackSize))
            .Concat((location.HotSpotCollectors ?? []).Select(static spot => (spot.Id, spot.TransferPackSize)))
            .Concat((location.PulledCollectors ?? []).Select(static llama => (llama.Id, llama.TransferPackSize)))
            .Concat((location.PushedCollectors ?? []).Select(static train => (train.Id, train.TransferPackSize)));
        foreach (var (id, size) in packs)
            content.Require(size > 0, location, $"the collector {id} takes nothing: TransferPackSize is missing");
        foreach (var tube in location.Collectors ?? [])
            content.Require(tube.Capacity > 0, location, $"the collector {tube.Id} has no Capacity");
        // PushedCollectors aren't checked for movement here: ModeChecks does that for the mode
        // that uses them.
        foreach (var llama in location.PulledCollectors ?? [])
        {
            content.Require(
                llama is { Speed.Length: > 0, ActivationDistance: > 0f },
                location,
                $"the collector {llama.Id} follows nobody: it needs Speed and ActivationDistance");
        }
    }

    /// <summary>
    /// Covers enemies that are named by type and subtype, in special spawn zones and event zones.
    /// Each must be among the EnemyTypes of this location.
    /// </summary>
    private static void CheckCalledEnemies(CheckedContent content, InteractiveObjectSettings location, EnemySettings settings)
    {
        // OfType also drops the null of zones without a special enemy.
        foreach (var special in location.EnemySpawnZones.Select(static zone => zone.SpecialZombie).OfType<SpecialZombieInfo>())
            RequireEnemy(special.EnemyTypeId, special.EnemySubTypeId);

        var zones = location.EnemyEventSpawnZones ?? [];
        // Ids of 1, 2 and 2 leave 2 distinct ones of 3 zones, which is a fault. The ids must be
        // unique because events refer to zones by them.
        content.Require(zones.DistinctBy(static zone => zone.Id).Count() == zones.Count, location, "two event zones have the same id");
        foreach (var zone in zones)
        {
            content.Require(
                zone is { EnemySubTypesId.Length: > 0, SpawnEvents.Length: > 0, EnableTriggers.Length: > 0 },
                location,
                $"nothing ever comes out of the event zone {zone.Id}: it needs EnemySubTypesId, SpawnEvents and EnableTriggers");
            foreach (var subType in zone.EnemySubTypesId)
                RequireEnemy(zone.EnemyTypeId, subType);
            // Zones that turn this one off must exist just like those that turn it on, so both
            // lists of triggers are searched.
            SpawnTrigger[] triggers = [.. zone.EnableTriggers ?? [], .. zone.DisableTriggers ?? []];
            var events = triggers.Select(static trigger => trigger.BattleEvent).Concat(zone.SpawnEvents ?? []);
            // FindZone returns null for events that don't refer to a zone, and OfType keeps only
            // the real ids. An event may name another zone of the location or its own.
            foreach (var id in events.Select(FindZone).OfType<int>())
                content.Require(zones.Exists(other => other.Id == id), location, $"there is no event zone {id}");
        }

        // The subtype must be listed under that very type: 5:2 fails if 2 exists only under type
        // 6.
        void RequireEnemy(int type, int subType) => content.Require(
            settings.EnemyTypes.Exists(row => row.Id == type && row.SubTypes.Exists(sub => sub.Id == subType)),
            location,
            $"there is no enemy {type}:{subType} here");
    }

    /// <summary>
    /// Gets the zone that an event refers to, or null for no event and for other kinds. A new kind
    /// of event with a SpawnZoneId needs an arm here, or its id goes unchecked.
    /// </summary>
    private static int? FindZone(BattleEventConfigBase? battleEvent) => battleEvent switch
    {
        PlayerEnemySpawnBorderIntersectsEnemySpawnZoneConfig border => border.SpawnZoneId,
        PlayerIntersectsEnemySpawnZoneConfig body => body.SpawnZoneId,
        EnemySpawnZoneEnemyCountConfig count => count.SpawnZoneId,
        _ => null,
    };
}
