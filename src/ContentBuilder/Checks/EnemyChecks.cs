/*
 * Checks the definitions of traps, enemy views, enemy settings and perks for values that would
 * fail only during a match. Run indexes the views by id, checks each with CheckView, and passes
 * the index to CheckSubType, so that references from subtypes can be resolved. Problems are
 * reported through the shared CheckedContent, so one run can name several.
 */
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Level;
using Game.Server.Fight.Actors.Enemies;

namespace ContentBuilder.Checks;

internal static class EnemyChecks
{
    /// <summary>How long before the end of its appearance the delivery toy becomes vulnerable, in milliseconds.</summary>
    private const int DeliveryZombieVulnerableMs = 1466;

    public static void Run(CheckedContent content)
    {
        var definitions = content.Definitions;
        // These puddles are looked up by name, so renaming one in the definitions is reported
        // here.
        content.RequireNames(
            nameof(definitions.TrapDefs),
            definitions.TrapDefs.Select(static trap => trap.Name),
            "FirePuddle",
            "FrostPuddle",
            "CreeperExplosionPuddle",
            "DeliveryZombieSpawnPuddle",
            "FreezePuddle",
            "BaristaPerkPuddle",
            "BedwetterPuddle",
            "LolipopTrapPuddle",
            "NetTrapPuddle",
            "SodapopTrapPuddle");
        // If two tags had the same number, quests for one kind of enemy would also count the other.
        foreach (var same in content.Rules.EnemyTags.GroupBy(static tag => tag.Value, static tag => tag.Key).Where(static same => same.Count() > 1))
            content.Require(false, content.Rules.EnemyTags, $"{string.Join(" and ", same)} have the same number {same.Key}");
        // View ids must be unique, because ToDictionary throws on a duplicate.
        var views = definitions.EnemyViewDefs.ToDictionary(static view => view.Id);
        foreach (var view in views.Values)
            CheckView(content, view);
        foreach (var settings in definitions.EnemySettings)
        {
            content.Require(settings.BasicEnemyStats.MaxHealth > 0f, settings, "BasicEnemyStats.MaxHealth is missing");
            // Type ids need to be unique only within one settings row. Each repeated id is
            // reported once, however many types share it.
            foreach (var same in settings.EnemyTypes.GroupBy(static type => type.Id).Where(static same => same.Count() > 1))
                content.Require(false, settings, $"two EnemyTypes have the id {same.Key}");
            foreach (var type in settings.EnemyTypes)
            {
                foreach (var subType in type.SubTypes)
                    CheckSubType(content, settings, type, subType, views);
                // Subtype ids are unique per type: 1:2 and 2:2 can exist side by side, but not 1:2
                // twice.
                foreach (var same in type.SubTypes.GroupBy(static subType => subType.Id).Where(static same => same.Count() > 1))
                {
                    content.Require(
                        false,
                        settings,
                        $"{string.Join(" and ", same.Select(static subType => subType.Name))} of type {type.Id} have the same id {same.Key}");
                }
            }
        }
        // Only perks with EnemySettings refer to an enemy view; the others are skipped.
        foreach (var perk in definitions.PerkDefs.Where(static perk => perk.EnemySettings is not null))
        {
            content.Require(
                views.ContainsKey(perk.EnemySettings!.PerkEnemyViewId), perk, "EnemySettings.PerkEnemyViewId must be the id of an EnemyViewDef");
        }
    }

    private static void CheckView(CheckedContent content, EnemyViewDef view)
    {
        // Without a Polygon the comparison is with null, which is false, so a missing one is
        // reported like one of two points.
        content.Require(view.Polygon?.Points.Length >= 3, view, "it needs a Polygon of at least three points, or bullets can't hit it");
        // The name itself selects the behaviour, and upper and lower case count. CommonEnemies
        // lists the names that need none, so that a misspelled name is noticed.
        content.Require(
            Enum.IsDefined(typeof(EnemyBehaviorTypes), view.Name) || content.Rules.CommonEnemies.Contains(view.Name),
            view,
            $"\"{view.Name}\" is not a behaviour; if it does nothing special, add it to CommonEnemies");
        content.Require(view.ColliderRadius > 0f, view, "ColliderRadius is missing");
        // Other enemies pass at once. With an appearance of 2000 ms the toy becomes vulnerable
        // after 2000 - 1466 = 534 ms; at 1466 ms or less, no time would remain before that.
        content.Require(
            view.Name != "DeliveryZombie" || view.AppearAnimationDurationMs > DeliveryZombieVulnerableMs,
            view,
            $"AppearAnimationDurationMs must be above {DeliveryZombieVulnerableMs}");
        foreach (var tag in view.Tags)
            content.Require(content.Rules.EnemyTags.ContainsKey(tag), view, $"the tag \"{tag}\" is missing in EnemyTags");
    }

    /// <summary>
    /// Faults are reported for the whole settings row, so each message starts with the type id,
    /// subtype id and name to tell which entry is meant.
    /// </summary>
    private static void CheckSubType(
        CheckedContent content, EnemySettings settings, EnemyType type, EnemySubType subType, Dictionary<int, EnemyViewDef> views)
    {
        var name = $"{type.Id}:{subType.Id} {subType.Name}";
        content.Require(views.ContainsKey(subType.EnemyViewDefId), settings, $"{name}: there is no EnemyViewDef {subType.EnemyViewDefId}");
        content.Require(
            content.LootTables.Contains(subType.LootTableDefId), settings, $"{name}: there is no loot table {subType.LootTableDefId}");
        var factors = subType.StatsMultipliers;
        // The pattern also fails when StatsMultipliers is null. As these are factors, a single 0
        // would reduce the whole stat to 0, whatever its basic value.
        content.Require(
            factors is { MaxHealthMultiplier: > 0f, MaxSpeedMultiplier: > 0f, AttackCooldownMultiplier: > 0f, RangeMultiplier: > 0f },
            settings,
            $"{name}: the StatsMultipliers for health, speed, cooldown and range must be above 0");
    }
}
