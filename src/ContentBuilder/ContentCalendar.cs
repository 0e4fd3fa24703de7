using System.Globalization;
using Game.Common.Definitions.Models;

namespace ContentBuilder;

/// <summary>What is to be written next. The game goes on without it, so that nothing of this is a fault.</summary>
public static class ContentCalendar
{
    /// <summary>A season ends where the next one begins. There is one left to write it in.</summary>
    public static IEnumerable<string> GetReminders(DefinitionsDto definitions, DateTime now)
    {
        if (definitions.BattlePassDef.Seasons.Select(static season => season.StartedAt).Order().ToArray() is not [.., var previous, var last] || previous > now)
            yield break;
        yield return string.Create(
            CultureInfo.InvariantCulture,
            $"design: BattlePassDef: the last season {(last > now ? "begins" : "has begun")} on {last:yyyy-MM-dd} and won't end before there is another one");
    }
}
