/*
 * Checks that pickups have a value and an icon, and that loot tables contain only known pickups.
 * It also requires by name or id the pickups and tables that matches count on. FlagTable is shared
 * with ModeChecks, which searches locations for it.
 */
using Game.Common.Definitions;

namespace ContentBuilder.Checks;

internal static class LootChecks
{
    /// <summary>The id of the loot table with the flag. Matches also use it when the flag's owner dies.</summary>
    public const int FlagTable = 1023;

    public static void Run(CheckedContent content)
    {
        var definitions = content.Definitions;
        // Matches load these by name.
        content.RequireNames(
            nameof(definitions.PickupDefs),
            definitions.PickupDefs.Select(static pickup => pickup.Name),
            "Krobles1",
            "TutorialKrobles",
            "25hp",
            "50hp",
            "RageEnergy2",
            "RageEnergy4",
            "OneTutorialRageEnergy",
            "TutorialRageEnergy");
        foreach (var pickup in definitions.PickupDefs)
        {
            content.Require(pickup.Value > 0f, pickup, "Value is missing");
            try
            {
                // Called only to see whether it throws; the icon itself isn't used. Other
                // exceptions than the one caught here end the run of this check.
                pickup.GetIcon();
            }
            catch (ArgumentOutOfRangeException)
            {
                content.Require(false, pickup, $"there is no icon for {pickup.ResourceType} with the id {pickup.Id}");
            }
        }

        var pickups = definitions.PickupDefs.Select(static pickup => pickup.Id).ToHashSet();
        foreach (var table in definitions.PickupTableDefs)
        {
            foreach (var row in table.Items)
                content.Require(pickups.Contains(row.PickupDefId), table, $"there is no pickup {row.PickupDefId}");
        }
        // A missing table has no row to blame, so these faults go straight to content.Faults with
        // the name of the list.
        foreach (var (id, use) in ((int, string)[])[(1006, "the krobles of the first match"), (FlagTable, "the flag")])
        {
            content.Faults.Require(
                content.LootTables.Contains(id), $"design: {nameof(definitions.PickupTableDefs)}", $"{id}, {use}, is missing");
        }
    }
}
