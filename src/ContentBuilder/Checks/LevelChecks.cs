/*
 * Compares what is placed in arenas with the level's bounds and obstacles, and looks up the ids
 * and names that levels and their locations refer to. Run first turns each placed obstacle into an
 * outline in level coordinates. It then decodes the level from each location id and sends all
 * zones of that location through CheckZone, which tests them against the bounds and those
 * outlines. The overlap test projects both shapes onto the normals of their sides and looks for a
 * gap. Names of decorations pass unchecked if ObjectDrawings is null.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Level;
using Game.Common.Helpers;

namespace ContentBuilder.Checks;

/// <summary>Checks that nothing appears outside of an arena or in an obstacle, and that arenas only refer to what exists.</summary>
internal static class LevelChecks
{
    /// <summary>The radius of players and of most enemies.</summary>
    private const float BodyRadius = 0.3f;

    public static void Run(CheckedContent content)
    {
        var definitions = content.Definitions;
        var levels = definitions.LevelDefs.ToDictionary(static level => level.Id);
        var obstacles = definitions.ObstacleDefs.ToDictionary(static def => def.Id);
        foreach (var def in definitions.ObstacleDefs)
            content.Require(def.Polygon.Points.Length >= 3, def, "its Polygon needs three points");
        // Outlines by level id, in level coordinates, so that all locations in a level share them.
        // Each level gets a list even without obstacles, which the lookup by level.Id below relies
        // on.
        var outlines = new Dictionary<int, List<Polygon>>();
        foreach (var level in definitions.LevelDefs)
        {
            outlines.Add(level.Id, []);
            foreach (var placed in level.Objects.Where(static placed => placed.Type == LevelDef.ObjectType.Obstacle))
            {
                // Outlines with fewer than three points are left out here, as they have been
                // reported above and enclose no area.
                if (!obstacles.TryGetValue(placed.DefId, out var def))
                    content.Require(false, level, $"there is no obstacle {placed.DefId}");
                else if (def.Polygon.Points.Length >= 3)
                    outlines[level.Id].Add(Place(def.Polygon, placed));
            }
            // Decorations have no row that could be looked up.
            foreach (var name in level.Objects.Where(static placed => placed.Type == LevelDef.ObjectType.Decor).Select(static placed => placed.DefName))
                content.Require(content.ObjectDrawings?.Contains(name ?? "") != false, level, $"there is no drawing \"{name}\" in pictures/arenas/obstacles");
        }

        var enemies = definitions.EnemySettings.ToDictionary(static settings => settings.LocationId);
        foreach (var settings in definitions.InteractiveObjectSettings)
        {
            // A location id contains the id of its level as StaticId, so several locations can use
            // the same level.
            var levelId = LocationIdHelper.DecodeLocationId(settings.LocationId).StaticId;
            if (!levels.TryGetValue(levelId, out var level))
            {
                // Without the level there are no bounds or obstacles to compare with, so the
                // remaining checks of this location are skipped.
                content.Require(false, settings, $"there is no level {levelId}");
                continue;
            }
            foreach (var (kind, area) in Zones(settings))
                CheckZone(content, settings, kind, area, level.Rect, outlines[level.Id]);
            foreach (var zone in settings.PickupSpawnZones ?? [])
                content.Require(content.LootTables.Contains(zone.PickupTypeId), settings, $"there is no loot table {zone.PickupTypeId}");
            if (!enemies.TryGetValue(settings.LocationId, out var enemySettings))
            {
                content.Require(false, settings, "the location has no EnemySettings");
                continue;
            }
            // Zones with a SpecialZombie don't need a size here; ObjectChecks looks up their enemy
            // instead. The sizes are keyed by the text of zone.Size, and a missing dictionary
            // fails like a missing key.
            foreach (var zone in settings.EnemySpawnZones.Where(static zone => zone.SpecialZombie is null))
            {
                content.Require(
                    enemySettings.SpawnZoneSizes?.ContainsKey(zone.Size.ToString()) == true, settings, $"SpawnZoneSizes has no {zone.Size}");
            }
        }
    }

    /// <summary>
    /// Puts all kinds of zones into one sequence, where optional lists may be null. An activatable
    /// object only has a position, so it counts as a square of 1 by 1 around it: at (3, 4) it
    /// reaches from (2.5, 3.5) to (3.5, 4.5). CheckZone compares the kind names, so "player" and
    /// "enemy" must stay the same in both.
    /// </summary>
    private static IEnumerable<(string Kind, Rect Area)> Zones(InteractiveObjectSettings settings) =>
        settings.PlayerSpawnZones.Select(static zone => ("player", zone.SpawnArea))
            .Concat(settings.EnemySpawnZones.Select(static zone => ("enemy", zone.SpawnArea)))
            .Concat((settings.CollectorSpawnZones ?? []).Select(static zone => ("collector", zone.SpawnArea)))
            .Concat((settings.PickupSpawnZones ?? []).Select(static zone => ("pickup", zone.SpawnArea)))
            .Concat((settings.EnemyEventSpawnZones ?? []).Select(static zone => ("event", zone.SpawnArea)))
            .Concat((settings.ActivatableObjects ?? []).Select(static arenaObject => ("object", Rect.FromCenterSize(arenaObject.Position, Vector2.one))));

    private static void CheckZone(
        CheckedContent content, InteractiveObjectSettings settings, string kind, Rect area, Rect bounds, List<Polygon> obstacles)
    {
        var name = $"the {kind} zone at {area.min}";
        // The zone itself may touch the edge of the level. The body radius isn't added here, only
        // for the obstacles below.
        var isInside = area.min.x >= bounds.min.x && area.min.y >= bounds.min.y && area.max.x <= bounds.max.x && area.max.y <= bounds.max.y;
        content.Require(isInside, settings, $"{name} is outside of the level");
        // The game doesn't move objects out of obstacles when they appear.
        var body = kind is "player" or "enemy" ? BodyRadius : 0f;
        // Grows the zone by the radius on each side, since a body can appear at its very edge. A
        // player zone of 2 by 2 at (1, 1) becomes one of 2.6 by 2.6 at (0.7, 0.7).
        var taken = new Rect(area.min - new Vector2(body, body), area.size + new Vector2(body, body) * 2f);
        content.Require(!obstacles.Exists(outline => Overlap(outline.Points, taken)), settings, $"{name} overlaps an obstacle");
    }

    /// <summary>
    /// Scales, rotates and then moves each point. Moving first would also scale and turn the
    /// position around the level's origin. Without rotation, (1, 0) at a Scale of 2 and a Position
    /// of (5, 5) becomes (7, 5). ConvertAll fills a new array, so the shared definition keeps its
    /// points.
    /// </summary>
    private static Polygon Place(Polygon outline, LevelDef.ObjectOnLevel placed) =>
        new(Array.ConvertAll(outline.Points, point => (point * placed.Scale).Rotate(placed.Rotation) + placed.Position));

    /// <summary>Whether two convex outlines overlap. They don't if a line along one of their sides separates them.</summary>
    private static bool Overlap(Vector2[] outline, Rect area)
    {
        // The corners go around the rectangle, because HasGap takes neighbours in the array as the
        // ends of a side. Both calls are needed, as the separating line may run along a side of
        // only one of the shapes.
        Vector2[] box = [area.min, new(area.min.x, area.max.y), area.max, new(area.max.x, area.min.y)];
        return !HasGap(outline, box) && !HasGap(box, outline);
    }

    /// <summary>
    /// Tries each side of the first shape as a separating line, and stops at the first that works.
    /// </summary>
    private static bool HasGap(Vector2[] sides, Vector2[] other)
    {
        for (var i = 0; i < sides.Length; i++)
        {
            // The remainder closes the outline: with 4 points, the last side runs from point 3 to
            // point 0.
            var side = sides[(i + 1) % sides.Length] - sides[i];
            // At a right angle to the side. It isn't normalized, because its length stretches both
            // projections equally and doesn't change their order.
            var across = new Vector2(-side.y, side.x);
            var (from, to) = Project(sides, across);
            var (otherFrom, otherTo) = Project(other, across);
            // Shapes that only touch count as separate: ranges of 0 to 2 and 2 to 5 have a gap.
            if (to <= otherFrom || otherTo <= from)
                return true;
        }
        return false;
    }

    /// <summary>
    /// The corners of a shape are enough to find its range along the axis. There must be at least
    /// one point, or Min throws.
    /// </summary>
    private static (float From, float To) Project(Vector2[] points, Vector2 axis) =>
        (points.Min(point => Vector2.Dot(point, axis)), points.Max(point => Vector2.Dot(point, axis)));
}
