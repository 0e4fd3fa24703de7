using System.Globalization;
using Game.Common.Definitions.Models;

namespace ContentBuilder;

/// <summary>Reminders of content that has to be written soon. The game works without it, so these are no errors.</summary>
public static class ContentCalendar
{
    /// <summary>Reminds authors to add a season as soon as the second last one has begun. A season only ends when the next one begins.</summary>
    public static IEnumerable<string> GetReminders(DefinitionsDto definitions, DateTime now)
    {
        if (definitions.BattlePassDef.Seasons.Select(static season => season.StartedAt).Order().ToArray() is not [.., var previous, var last] || previous > now)
            yield break;
        yield return string.Create(
            CultureInfo.InvariantCulture,
            $"design: BattlePassDef: the last season {(last > now ? "begins" : "began")} on {last:yyyy-MM-dd} and won't end before there is another one");
    }
}
