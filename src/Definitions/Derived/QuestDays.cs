namespace Game.Common.Definitions.Derived;

/// <summary>When there are new quests. A week has a count for each of its days, from Sunday on.</summary>
public static class QuestDays
{
    private const int DaysOfWeek = 7;

    /// <summary>The midnight that brings the next ones.</summary>
    public static DateTime GetNext(IReadOnlyList<int>? counts, DateTime now)
    {
        for (var days = 1; days <= DaysOfWeek; days++)
        {
            if (GetCount(counts, now.AddDays(days)) > 0)
                return now.Date.AddDays(days);
        }
        return DateTime.MaxValue;
    }

    /// <summary>The day of those that hold now: today or before.</summary>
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
