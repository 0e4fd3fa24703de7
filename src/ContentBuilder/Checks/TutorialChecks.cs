/*
 * Compares the tutorial script with the attributes, animations, loot tables and locations that it
 * relies on, and reports each mismatch through CheckedContent. Run leads the way: it stops early
 * unless there is a script, a first character and usable outlines, since the later rules compute
 * with them. It then looks up the reach of that character's default weapons and perk, has
 * CheckLocation inspect both tutorial modes and CheckAnimations the animation names, and ends with
 * the rules on distances and counts. A failed rule doesn't end the run by itself, so the code
 * returns explicitly where later steps need a value.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Tutorial;

namespace ContentBuilder.Checks;

/// <summary>Checks that players can do everything that the two tutorial matches wait for.</summary>
internal static class TutorialChecks
{
    /// <summary>The initial value of the goal counter.</summary>
    private const int KroblesToCollect = 25;

    /// <summary>How many krobles of the second trail the first tutorial match uses.</summary>
    private const int KroblesOfSecondTrail = 3;

    /// <summary>
    /// Added to the whole second trail when the capacity of the player is checked: with 14 krobles
    /// on that trail, the player must be able to carry 14 + 11 = 25.
    /// </summary>
    private const int KroblesInGrave = 11;

    /// <summary>The minimum distance between the first enemies and the place where the player is held.</summary>
    private const float MinShootDistance = 1.5f;

    /// <summary>The ticks between two uses of the perk: during practice, and afterwards.</summary>
    private static readonly float[] PerkCooldowns = [2f, 600f];

    public static void Run(CheckedContent content)
    {
        var definitions = content.Definitions;
        // Without a script or a character, this returns with no fault reported. HasOutlines comes
        // last because it needs the script, and it reports the outlines that are too short itself.
        if (definitions.TutorialDef is not { } script || definitions.CharacterDefs is not [var player, ..] || !HasOutlines(content, script))
            return;
        // GetAttribute returns 0 for an unknown item or attribute. A main weapon with a reach of 0
        // then fails the first wave's rule below, as no distance is both at least 1.5 and at most
        // 0.
        var mainReach = GetAttribute(definitions.WeaponDefs, player.DefaultItems.MainWeapon, AttributeType.WeaponShootDistance);
        var rageReach = GetAttribute(definitions.WeaponDefs, player.DefaultItems.RageWeapon, AttributeType.WeaponShootDistance);
        // A perk distance of 6 and a radius of 2 count as a reach of 8.
        var perkReach = GetAttribute(definitions.PerkDefs, player.DefaultItems.Perk, AttributeType.PerkDistance)
            + GetAttribute(definitions.PerkDefs, player.DefaultItems.Perk, AttributeType.PerkRadius);
        // Null if no attribute has this type, which the last rule tests before it reads the
        // bounds.
        var perkCooldown = Array.Find(definitions.Attributes, static def => def.Type == AttributeType.PerkCooldown);

        // The cast gives the collection expression a type, without which foreach couldn't loop
        // over it.
        foreach (var mode in (GameModeCode[])[GameModeCode.Tutorial, GameModeCode.TutorialBattle])
            CheckLocation(content, script, mode);
        CheckAnimations(content);
        Require(content.LootTables.Contains(script.BigRageChargePickupTableId), "BigRageChargePickupTableId: there is no such loot table");
        // Both limits are allowed: with a reach of 6, a spawn point may be 1.5 or 6 away, but not
        // 1.4 or 6.1. An empty list passes.
        Require(
            script.EnemyFirstWaveSpawnPoints.TrueForAll(point =>
                Vector2.Distance(point, script.InArenaPoint) is var distance && distance >= MinShootDistance && distance <= mainReach),
            $"EnemyFirstWaveSpawnPoints must lie {MinShootDistance} to {mainReach} from InArenaPoint, where the player is held");
        // The margin of 2 keeps these enemies beyond the main weapon even for a player on the
        // line: with the line at 10 and a reach of 6, x must be above 18. The second half makes
        // sure that the rage weapon can hit them from where its energy lies.
        Require(
            script.EnemySecondWaveSpawnPoints.TrueForAll(point =>
                point.x > script.RageHintVerticalLine + mainReach + 2f && Vector2.Distance(point, script.RageEnergySpawnPos) <= rageReach),
            "EnemySecondWaveSpawnPoints must be out of the main weapon's reach from RageHintVerticalLine, and in the rage weapon's from RageEnergySpawnPos");
        Require(
            script.IntroKroblesSpawnPointsFirst.Count > 0
                && script.IntroKroblesSpawnPointsSeconds.Count > 1
                && script.ToBusPathKroblesSpawnPoints.Count > 0,
            "each of the three trails needs krobles, and IntroKroblesSpawnPointsSeconds two of them");
        // Krobles of the second trail beyond the third don't count here. 22 on the first trail and
        // 5 on the second give 22 + 3 = 25, which is enough, but 21 and 10 give only 24.
        Require(
            script.IntroKroblesSpawnPointsFirst.Count + Math.Min(script.IntroKroblesSpawnPointsSeconds.Count, KroblesOfSecondTrail)
                >= KroblesToCollect,
            $"IntroKroblesSpawnPointsFirst and {KroblesOfSecondTrail} of IntroKroblesSpawnPointsSeconds must be {KroblesToCollect} krobles together");
        // Unlike the rule above, this counts the second trail in full, because all of it can be
        // picked up. A character without the attribute has a capacity of 0 and fails.
        Require(
            player.AttributeBaseValues.GetValueOrDefault(AttributeType.PlayerKrobleCapacity)
                >= script.IntroKroblesSpawnPointsSeconds.Count + KroblesInGrave,
            $"{player.Name} cannot carry what lies on the way and in the grave");
        Require(
            Vector2.Distance(script.RageEnergySpawnPos, script.BotSpawnPosition) <= perkReach,
            $"the perk of {player.Name} does not reach from RageEnergySpawnPos to BotSpawnPosition");
        // Both cooldowns must fit, limits included: bounds of 2 to 600 pass, while 5 to 600 fail
        // because of the 2.
        Require(
            perkCooldown is not null
                && Array.TrueForAll(PerkCooldowns, ticks => ticks >= perkCooldown.MinValue && ticks <= perkCooldown.MaxValue),
            $"the bounds of PerkCooldown must include {string.Join(" and ", PerkCooldowns)}");

        void Require(bool isSound, string fault) => content.Require(isSound, script, fault);
    }

    /// <summary>
    /// Reports every outline with fewer than three points under its own name, then returns whether
    /// all of them have enough. CheckSecondStart depends on this, since Max throws on an empty
    /// list.
    /// </summary>
    private static bool HasOutlines(CheckedContent content, TutorialDef script)
    {
        (string Name, List<Vector2> Points)[] outlines =
        [
            (nameof(script.FirstDoorCollider), script.FirstDoorCollider),
            (nameof(script.SecondDoorCollider), script.SecondDoorCollider),
            (nameof(script.RageDoorCollider), script.RageDoorCollider),
            (nameof(script.FinalDoorCollider), script.FinalDoorCollider),
            (nameof(script.RoadToShootingTopCollider), script.RoadToShootingTopCollider),
            (nameof(script.RoadToShootingBottomCollider), script.RoadToShootingBottomCollider),
            (nameof(script.RoadToRageBatteryTopCollider), script.RoadToRageBatteryTopCollider),
            (nameof(script.RoadToRageBatteryBottomCollider), script.RoadToRageBatteryBottomCollider),
        ];
        foreach (var (name, points) in outlines)
            content.Require(points.Count >= 3, script, $"{name} needs three points");
        return Array.TrueForAll(outlines, static outline => outline.Points.Count >= 3);
    }

    /// <summary>Checks animations that the script and its screens play by name. A screen shows nothing if one is missing.</summary>
    private static void CheckAnimations(CheckedContent content)
    {
        const string Table = nameof(content.Definitions.MapAnimationSettings);
        var maps = content.Definitions.MapAnimationSettings;
        // The names of all maps are joined into one sequence, to which a map without a list adds
        // nothing. Interactive and UI animations are looked up separately, so a name in one group
        // doesn't count for the other.
        content.RequireNames(
            Table, maps.SelectMany(static map => map.InteractiveAnimations ?? []).Select(static animation => animation.AnimationName),
            "kroblesign", "busscene", "dislikescene");
        content.RequireNames(
            Table, maps.SelectMany(static map => map.UIAnimations ?? []).Select(static animation => animation.AnimationName),
            "tutorialhint", "tutorialjoystick", "fingertooltipmove", "fingertooltipaim", "fingertooltipperk", "fingertooltipult");
    }

    /// <summary>
    /// Goes from the mode code to the mode, and by its LocationId to the objects and enemies of
    /// that location. If any of the three is missing, one fault is reported and the rest is
    /// skipped, because it needs all of them.
    /// </summary>
    private static void CheckLocation(CheckedContent content, TutorialDef script, GameModeCode code)
    {
        var definitions = content.Definitions;
        if (content.Rules.Modes.Find(mode => mode.Mode == code) is not { } mode
            || Array.Find(definitions.InteractiveObjectSettings, settings => settings.LocationId == mode.LocationId) is not { } location
            || Array.Find(definitions.EnemySettings, settings => settings.LocationId == mode.LocationId) is not { } enemies)
        {
            content.Require(false, script, $"{code} needs a mode and its location");
            return;
        }
        content.Require(location.EnemySpawnZones.Count == 0, location, "EnemySpawnZones must be empty, because only the script spawns enemies");
        // Both waves must be available in both modes, whichever of them is being checked.
        foreach (var (type, subType) in ((int, int)[])
                 [
                     (script.EnemyFirstWaveType, script.EnemyFirstWaveSubType), (script.EnemySecondWaveType, script.EnemySecondWaveSubType),
                 ])
        {
            content.Require(Contains(enemies, type, subType), enemies, $"{type}:{subType} is missing, which the script spawns");
        }
        if (code == GameModeCode.TutorialBattle)
            CheckSecondStart(content, script, location);
    }

    /// <summary>Checks that the second tutorial match starts between the door that it closes and the line to which players have to walk.</summary>
    private static void CheckSecondStart(CheckedContent content, TutorialDef script, InteractiveObjectSettings location) => content.Require(
        location.PlayerSpawnZones.TrueForAll(zone =>
            zone.SpawnArea.min.x > script.SecondDoorCollider.Max(static point => point.x)
            && zone.SpawnArea.max.x < script.RageHintVerticalLine),
        location,
        "the player must start between SecondDoorCollider and RageHintVerticalLine");

    /// <summary>
    /// The subtype has to belong to the given type: 1:2 isn't found if only type 3 has a subtype 2.
    /// </summary>
    private static bool Contains(EnemySettings settings, int type, int subType) =>
        settings.EnemyTypes.Exists(row => row.Id == type && row.SubTypes.Exists(sub => sub.Id == subType));

    /// <summary>
    /// Uses the first item with this id. An unknown id and an attribute that the item doesn't set
    /// both give 0, so callers can't tell them apart.
    /// </summary>
    private static float GetAttribute(IEnumerable<BaseInventoryItemWithAttributesDef> items, int id, AttributeType type) =>
        items.FirstOrDefault(item => item.Id == id)?.AttributeBaseValues.GetValueOrDefault(type) ?? 0f;
}
