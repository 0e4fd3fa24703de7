namespace Game.Common.Definitions.Derived;

/// <summary>Finds the days with new quests. The counts are for the days of a week, starting with Sunday.</summary>
public static class QuestDays
{
    private const int DaysOfWeek = 7;

    /// <summary>Returns the next midnight with new quests, or <see cref="DateTime.MaxValue"/> if no day has any.</summary>
    public static DateTime GetNext(IReadOnlyList<int>? counts, DateTime now)
    {
        for (var days = 1; days <= DaysOfWeek; days++)
        {
            if (GetCount(counts, now.AddDays(days)) > 0)
                return now.Date.AddDays(days);
        }
        return DateTime.MaxValue;
    }

    /// <summary>Returns the day of the current quests, which is today or earlier, or <see cref="DateTime.MinValue"/> if no day has any.</summary>
    public static DateTime GetLatest(IReadOnlyList<int>? counts, DateTime now)
    {
        for (var days = 0; days < DaysOfWeek; days++)
        {
            if (GetCount(counts, now.AddDays(-days)) > 0)
                return now.Date.AddDays(-days);
        }
        return DateTime.MinValue;
    }

    public static int GetCount(IReadOnlyList<int>? counts, DateTime day) => counts?.ElementAtOrDefault((int)day.DayOfWeek) ?? 0;
}
