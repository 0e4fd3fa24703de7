/*
 * Checks each mode's numbers, then whether each of its locations can hold its players and offers
 * what its goal needs. Run looks up the one or two locations of a mode, and calls CheckPlayerZones
 * and FindFault for each that exists. FindFault picks the rules by the mode and the type of its
 * Config, and returns the first fault as text or null if there is none. For the flag it relies on
 * ObjectChecks.GetLootTables and LootChecks.FlagTable.
 */
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Server.Definitions;

namespace ContentBuilder.Checks;

/// <summary>Checks that modes are complete, and that their locations have what they need.</summary>
internal static class ModeChecks
{
    public static void Run(CheckedContent content)
    {
        var definitions = content.Definitions;
        var locations = definitions.InteractiveObjectSettings.ToDictionary(static settings => settings.LocationId);
        // Maps modifier ids to the attribute that they change. FindFault needs both: whether an id
        // exists, and whether it changes the movement speed.
        var modifiers = definitions.AttributeModifiers.ToDictionary(static modifier => modifier.Id, static modifier => modifier.AttributeType);
        foreach (var mode in content.Rules.Modes)
        {
            content.Require(mode.DurationInSeconds > 0, mode, "DurationInSeconds is missing");
            content.Require(mode.PlayerCount > 0, mode, "PlayerCount is missing");
            // A TeamCount of 0 stands for a mode without teams and must be tested first, or the
            // remainder would divide by zero. With 2 teams, 10 players pass and 9 don't.
            content.Require(mode.TeamCount == 0 || mode.PlayerCount % mode.TeamCount == 0, mode, "PlayerCount must be a multiple of TeamCount");
            foreach (var table in mode.Config?.PlayerDeathLootTableIds ?? [])
                content.Require(content.LootTables.Contains(table), mode, $"there is no loot table {table}");
            // A FirstLocationId of 0 means that the mode has only one location.
            int[] locationIds = mode.FirstLocationId == 0 ? [mode.LocationId] : [mode.LocationId, mode.FirstLocationId];
            foreach (var id in locationIds)
            {
                if (!locations.TryGetValue(id, out var location))
                {
                    content.Require(false, mode, $"there is no location {id}");
                    continue;
                }
                CheckPlayerZones(content, mode, location);
                // The result is null if the mode and location fit together, so the pattern matches
                // only a fault.
                if (FindFault(mode, location, modifiers) is { } fault)
                {
                    content.Require(false, mode, id == mode.LocationId ? fault : $"FirstLocationId: {fault}");
                    // If the fault is in the mode itself, the other location would only repeat it.
                    break;
                }
            }
        }
    }

    /// <summary>
    /// Adds up the places for each team. Without teams the loop still runs once, as team 1, and
    /// compares with the whole PlayerCount.
    /// </summary>
    private static void CheckPlayerZones(CheckedContent content, HostMode mode, InteractiveObjectSettings location)
    {
        for (var team = 1; team <= Math.Max(1, mode.TeamCount); team++)
        {
            // Zones with a TeamId of 0 are open to each team. With places for 2 in a zone of team
            // 1 and for 1 in an open zone, team 1 has a capacity of 3.
            var capacity = location.PlayerSpawnZones
                .Where(zone => zone.TeamId == 0 || zone.TeamId == team)
                .Sum(static zone => zone.Capacity);
            var needed = mode.TeamCount == 0 ? mode.PlayerCount : mode.PlayersPerTeam;
            content.Require(
                capacity >= needed,
                mode,
                $"the player zones of location {location.LocationId} hold {capacity} of the {needed} players of team {team}");
        }
    }

    /// <summary>
    /// The first arm that matches decides. Several arms have the goal in their pattern, so a wrong
    /// type of Config, no Config and a goal of 0 all end in the last arm. A new mode needs its own
    /// arm, or it is reported there.
    /// </summary>
    private static string? FindFault(HostMode mode, InteractiveObjectSettings location, Dictionary<int, AttributeType> modifiers) =>
        (mode.Mode, mode.Config) switch
        {
            (GameModeCode.Tutorial or GameModeCode.TutorialBattle or GameModeCode.DevMode, _) => null,
            (GameModeCode.BattleNewbieLocation0, NewbieKillZombiesConfig { ZombiesToKill: > 0 }) => null,
            (GameModeCode.BattleNewbieLocation1, NewbiePickupKroblesConfig { KroblesToPickup: > 0 }) => FindCollectorFault(location),
            (GameModeCode.BattleForKrobles or GameModeCode.BattleForKroblesHardcore, BattleForKrobleConfig { KroblesToCollect: > 0 }) =>
                FindCollectorFault(location),
            (GameModeCode.FlagCapture, FlagCaptureConfig flag) =>
                flag is not
                {
                    // These lists are tested before the others because of what follows:
                    // TicksForOneKroble[0] needs a first value, and modifiers[id] would throw if
                    // ContainsKey hadn't passed before. For TicksForOneKroble, 60, 30 and 20 are
                    // fine, as they make the flag 1, 2 and 3 times as fast. 60 and 40 fail,
                    // because that would be 1.5 times.
                    FlagSpeedTimeMarksInTicks.Length: > 0, TicksForOneKroble.Length: > 0,
                    BuffsLevelTickTiming.Length: > 0, FlagOwnerBuffs.Length: > 0,
                }
                    ? "each list of the flag needs at least one value"
                    : flag.KroblesToCollect <= 0 ? "KroblesToCollect is missing"
                    // Players see how much faster the flag earns krobles than at first, as a whole number.
                    : !Array.TrueForAll(flag.TicksForOneKroble, ticks => ticks > 0 && flag.TicksForOneKroble[0] % ticks == 0)
                        ? "TicksForOneKroble: the first must be a multiple of each"
                    : !Array.TrueForAll(flag.FlagOwnerBuffs, modifiers.ContainsKey) ? "FlagOwnerBuffs: there is no such attribute modifier"
                    // The speed of players is fixed at the start of a match.
                    : Array.Exists(flag.FlagOwnerBuffs, id => modifiers[id] == AttributeType.PlayerMovementSpeed)
                        ? "FlagOwnerBuffs: PlayerMovementSpeed can't be changed during a match"
                    : !HasFlag(location) ? "there is no flag: no pickup zone and no box of its location contains it"
                    : null,
            (GameModeCode.BattleNewbieLocation2 or GameModeCode.CoopHotSpot, CoopHotSpotConfig hotSpot) =>
                hotSpot.TargetScore <= 0 ? "TargetScore is missing"
                : hotSpot.TargetScore > (location.HotSpotCollectors ?? []).Sum(static spot => spot.Capacity)
                    ? "TargetScore is more than the hot spots hold"
                    : null,
            (GameModeCode.CoopLama, CoopLamaConfig lama) => FindLamaFault(mode, location, lama),
            (GameModeCode.CoopTrain, CoopTrainConfig) =>
                mode.TeamCount != 1 ? "TeamCount must be 1"
                : location.PushedCollectors is not
                    [{ Path.Length: >= 2, InitialCount: > 0, TransferPackLoadTimeMs: > 0, StealTimeMs: > 0, ActivationDistance: > 0f, MovePerKroble: > 0f }]
                    ? "it needs one pushed collector with a path, an InitialCount, its times, ActivationDistance and MovePerKroble"
                : null,
            _ => $"{mode.Config?.ClassType.ToString() ?? "no Config"} does not fit {mode.Mode}, or its goal is missing: ModeChecks says what each mode needs",
        };

    /// <summary>
    /// Looks for the table in pickup zones and in each state of the activatable objects. A new kind
    /// of Logic that drops loot counts here only once GetLootTables knows it.
    /// </summary>
    private static bool HasFlag(InteractiveObjectSettings location) =>
        (location.PickupSpawnZones ?? []).Select(static zone => zone.PickupTypeId)
            .Concat((location.ActivatableObjects ?? []).SelectMany(static arenaObject => arenaObject.States).SelectMany(ObjectChecks.GetLootTables))
            .Contains(LootChecks.FlagTable);

    /// <summary>
    /// The pattern fails for a list that is null as well as for an empty one.
    /// </summary>
    private static string? FindCollectorFault(InteractiveObjectSettings location) =>
        location is { Collectors.Count: > 0, CollectorSpawnZones.Count: > 0 } ? null : "its location needs Collectors and CollectorSpawnZones";

    private static string? FindLamaFault(HostMode mode, InteractiveObjectSettings location, CoopLamaConfig lama)
    {
        // A set, so a team may have several goal zones. SetEquals below demands exactly teams 1
        // and 2, and a zone for any other team is a fault.
        var goals = (location.PulledCollectorGoalZones ?? []).Select(static zone => zone.TeamId).ToHashSet();
        if (mode.TeamCount != 2 || !goals.SetEquals([1, 2]) || location.PulledCollectors is not { Count: > 0 })
            return "it needs two teams, a goal zone for each, and PulledCollectors";
        // One more than the goal, so that each number from 0 to CollectorsToFinish is a valid
        // index for rows and columns. With a CollectorsToFinish of 2, it takes 3 rows of 3 values.
        var size = lama.CollectorsToFinish + 1;
        // If KrobleRewards is null, the comparison is false and the fault is returned without
        // reading the rows.
        return lama.KrobleRewards?.Count == size && lama.KrobleRewards.TrueForAll(row => row.Length == size)
            ? null
            : $"KrobleRewards needs {size} rows of {size}";
    }
}
