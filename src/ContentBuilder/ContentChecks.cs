/*
 * Checks that the references between the definitions and the host's table can be resolved, and
 * that some values suit a running match. Run first puts empty arrays in place of null tables, in
 * the definitions object itself, so that the other methods can loop over them. It then checks
 * loot, items and levels, and finally traps, enemy tags and modes. The first fault throws a
 * ContentException, mostly through Require, so later faults only show once earlier ones are gone.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Level;
using Game.Server.Definitions;

namespace ContentBuilder;

/// <summary>What loading alone would not notice, and a match would.</summary>
internal static class ContentChecks
{
    /// <summary>
    /// CheckLoot demands this table even if no enemy or zone refers to it.
    /// </summary>
    private const int FlagLootTable = 1023;

    /// <summary>Looked up by name while a match runs.</summary>
    private static readonly string[] TrapNames =
    [
        "FirePuddle", "FrostPuddle", "CreeperExplosionPuddle", "DeliveryZombieSpawnPuddle", "FreezePuddle", "BaristaPerkPuddle",
        "BedwetterPuddle", "LolipopTrapPuddle", "NetTrapPuddle", "SodapopTrapPuddle",
    ];

    public static void Run(DefinitionsDto definitions, HostTable host)
    {
        // Empty tables are left out of the files.
        foreach (var field in typeof(DefinitionsDto).GetFields().Where(static field => field.FieldType.IsArray))
        {
            // The new array needs the element type of the field, because SetValue rejects an array
            // of another type. GetFields only finds public fields, so a table must be one to be
            // filled in here.
            if (field.GetValue(definitions) is null)
                field.SetValue(definitions, Array.CreateInstance(field.FieldType.GetElementType()!, 0));
        }
        CheckLoot(definitions);
        CheckItems(definitions);
        CheckLevels(definitions);
        foreach (var name in TrapNames)
            Require(definitions.TrapDefs.Any(trap => trap.Name == name), $"TrapDefs: \"{name}\" is missing");
        // Only tags that views use need an id; an id that no view uses is no fault.
        foreach (var tag in definitions.EnemyViewDefs.SelectMany(static view => view.Tags))
            Require(host.EnemyTags.ContainsKey(tag), $"Host: the enemy tag \"{tag}\" has no id");
        foreach (var mode in host.Modes)
        {
            Require(mode.Config is not null, $"Host: mode {mode.Mode} has no configuration");
            // A location needs entries in all three tables. Its level is its id divided by 100
            // without the remainder, so locations 1201 and 1202 are both on level 12.
            Require(
                definitions.InteractiveObjectSettings.Any(settings => settings.LocationId == mode.LocationId)
                && definitions.EnemySettings.Any(settings => settings.LocationId == mode.LocationId)
                && definitions.LevelDefs.Any(level => level.Id == mode.LocationId / 100),
                $"Host: mode {mode.Mode} is played on location {mode.LocationId}, which is incomplete");
        }
    }

    /// <summary>
    /// Follows the references from both ends: rows of loot tables must name known pickups, and
    /// enemies and pickup zones must name known loot tables.
    /// </summary>
    private static void CheckLoot(DefinitionsDto definitions)
    {
        var pickups = definitions.PickupDefs.Select(static pickup => pickup.Id).ToHashSet();
        Require(definitions.PickupDefs.Any(static pickup => pickup.Name == "Krobles1"), "PickupDefs: \"Krobles1\" is missing");
        foreach (var table in definitions.PickupTableDefs)
        {
            foreach (var row in table.Items)
                Require(pickups.Contains(row.PickupDefId), $"PickupTableDefs {table.Id}: there is no pickup {row.PickupDefId}");
        }
        var tables = definitions.PickupTableDefs.Select(static table => table.Id).ToHashSet();
        Require(tables.Contains(FlagLootTable), $"PickupTableDefs: {FlagLootTable}, the flag, is missing");
        foreach (var settings in definitions.EnemySettings)
        {
            // There is no exemption for enemies without loot: each subtype has to name a table
            // that exists.
            foreach (var subType in settings.EnemyTypes.SelectMany(static type => type.SubTypes))
                Require(tables.Contains(subType.LootTableDefId), $"EnemySettings {settings.LocationId}, {subType.Name}: there is no loot table {subType.LootTableDefId}");
        }
        foreach (var settings in definitions.InteractiveObjectSettings)
        {
            // PickupTypeId is compared with the ids of loot tables here, not with those of
            // pickups. A location may have no list of pickup zones.
            foreach (var zone in settings.PickupSpawnZones ?? [])
                Require(tables.Contains(zone.PickupTypeId), $"InteractiveObjectSettings {settings.LocationId}: there is no loot table {zone.PickupTypeId}");
        }
    }

    private static void CheckItems(DefinitionsDto definitions)
    {
        // Items of all six tables share one range of ids. The set is filled by the first loop and
        // then used to look up what characters wear, so that loop has to come first.
        var items = new HashSet<int>();
        foreach (var item in new IEnumerable<BaseInventoryItemDef>[]
                 {
                     definitions.CharacterDefs, definitions.WeaponDefs, definitions.PerkDefs, definitions.CharacterSkinDefs,
                     definitions.PedestalDefs, definitions.GraveDefs,
                 }.SelectMany(static table => table))
        {
            // Add returns false for an id that is already in the set: if a weapon and a perk both
            // have id 7, the perk is reported, as its table comes later.
            Require(items.Add(item.Id), $"{item.ItemType} {item.Name}: the id {item.Id} is taken by another item");
        }
        // With 0.5, a push of 8 shrinks to 4, 2 and 1, while with 1 it would stay at 8. A weapon
        // without the attribute counts as 0 and passes.
        foreach (var weapon in definitions.WeaponDefs)
        {
            // What is left of a push after each tick.
            Require(
                weapon.AttributeBaseValues.GetValueOrDefault(AttributeType.WeaponThrowOffDecelerationVelocity) < 1f,
                $"WeaponDefs {weapon.Name}: WeaponThrowOffDecelerationVelocity must be below 1, or what it pushes never stops");
        }
        foreach (var perk in definitions.PerkDefs)
        {
            // Only these two kinds of perks need EnemySettings; others may leave them out.
            Require(
                perk.AbilityLogic is not (AbilityLogic.Lollipop or AbilityLogic.Crafter) || perk.EnemySettings is not null,
                $"PerkDefs {perk.Name}: EnemySettings of the creature that it summons are missing");
        }
        foreach (var character in definitions.CharacterDefs)
        {
            var worn = character.DefaultItems;
            foreach (var id in new[] { worn.MainWeapon, worn.RageWeapon, worn.Perk, worn.Skin, worn.Grave, worn.Pedestal })
                Require(items.Contains(id), $"CharacterDefs {character.Name}: there is no item {id}");
        }
    }

    private static void CheckLevels(DefinitionsDto definitions)
    {
        // ToDictionary throws an ArgumentException if two obstacles have the same id.
        var obstacles = definitions.ObstacleDefs.ToDictionary(static def => def.Id);
        foreach (var settings in definitions.InteractiveObjectSettings)
        {
            // The level is needed for the checks below, so a missing one throws here instead of
            // going through Require.
            var level = definitions.LevelDefs.FirstOrDefault(level => level.Id == settings.LocationId / 100)
                ?? throw new ContentException($"InteractiveObjectSettings {settings.LocationId}: there is no level");
            foreach (var (kind, zone) in Zones(settings))
            {
                // A zone may touch the border of the level, but not cross it.
                Require(
                    zone.min.x >= level.Rect.min.x && zone.min.y >= level.Rect.min.y && zone.max.x <= level.Rect.max.x && zone.max.y <= level.Rect.max.y,
                    $"InteractiveObjectSettings {settings.LocationId}: a {kind} zone lies outside the level");
                foreach (var placed in level.Objects.Where(static placed => placed.Type == LevelDef.ObjectType.Obstacle))
                {
                    if (!obstacles.TryGetValue(placed.DefId, out var def))
                        throw new ContentException($"LevelDefs {level.Id}: there is no obstacle {placed.DefId}");
                    // Covers only tests the middle of the zone, so an obstacle may overlap its
                    // edges.
                    Require(!Covers(placed, def, zone), $"InteractiveObjectSettings {settings.LocationId}: the {kind} zone at {zone.center} is blocked by an obstacle");
                }
            }
        }
    }

    /// <summary>
    /// Joins the four kinds of zones, so that CheckLevels can treat them alike and name the kind in
    /// its message. Collector and pickup zones may be null, but the player and enemy lists have to
    /// exist.
    /// </summary>
    private static IEnumerable<(string Kind, Rect Area)> Zones(InteractiveObjectSettings settings) =>
        settings.PlayerSpawnZones.Select(static zone => ("player", zone.SpawnArea))
            .Concat(settings.EnemySpawnZones.Select(static zone => ("enemy", zone.SpawnArea)))
            .Concat((settings.CollectorSpawnZones ?? []).Select(static zone => ("collector", zone.SpawnArea)))
            .Concat((settings.PickupSpawnZones ?? []).Select(static zone => ("pickup", zone.SpawnArea)));

    /// <summary>Whether the middle of the zone is inside the obstacle.</summary>
    private static bool Covers(LevelDef.ObjectOnLevel placed, ObstacleDef def, Rect zone)
    {
        // The order matters: the shape is scaled and rotated around its own origin, and only then
        // moved. Without rotation, the point (1, 0) with a scale of 2 and a position of (5, 3)
        // becomes (7, 3).
        var points = Array.ConvertAll(def.Polygon.Points, point => (point * placed.Scale).Rotate(placed.Rotation) + placed.Position);
        var inside = false;
        // j is the point before i and starts at the last one, so the edge that closes the polygon
        // is included. Four points give the pairs 0-3, 1-0, 2-1 and 3-2.
        for (int i = 0, j = points.Length - 1; i < points.Length; j = i++)
        {
            var (a, b) = (points[i], points[j]);
            // Counts the edges to the right of the middle at its height; an odd number means
            // inside. In a square from 0 to 4, the point (1, 2) has only the right edge beyond it
            // and is inside, while (-1, 2) has two and is outside. The first condition also rules
            // out level edges, for which b.y - a.y would be 0.
            if (a.y > zone.center.y != b.y > zone.center.y && zone.center.x < (b.x - a.x) * (zone.center.y - a.y) / (b.y - a.y) + a.x)
                inside = !inside;
        }
        return inside;
    }

    /// <summary>
    /// The message is built before the call even if the check passes, so its text may only use
    /// values that exist in both cases.
    /// </summary>
    private static void Require(bool isSound, string message)
    {
        if (!isSound)
            throw new ContentException(message);
    }
}
