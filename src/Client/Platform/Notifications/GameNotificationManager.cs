/*
 * Builds the player's reminders as local-time notifications and hands them to the platform, which
 * shows them when due. ScheduleNotifications creates the whole set, stores it and then starts the
 * platform's background mode; CancelAllNotification stops that mode and removes what is displayed
 * or scheduled. Both do nothing until the texts are initialized and permission is granted, and
 * both log exceptions instead of passing them on. The manager keeps no changing state itself: the
 * install day lives in the preferences, and fixed ids let a new schedule replace the old entries.
 */
using System.Globalization;
using Client.Features;
using Core.Client.UI;
using Core.Logging;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Storage;

namespace Client.Platform;

/// <summary>Schedules notifications that remind the player to come back.</summary>
public interface IGameNotificationManager
{
    /// <summary>Whether the player has started the game through a notification.</summary>
    bool IsLaunchedByNotification { get; }

    void ScheduleNotifications();

    void CancelAllNotification();
}

/// <summary>
/// Schedules daily reminders, championship events, and notifications about presents, rankings and offers, which start on different days and then
/// repeat daily.
/// </summary>
public sealed class GameNotificationManager(
    IGameNotificationsPlatform platform,
    ILocalizer localizer,
    ILocaleTables texts,
    ILocalPlayerPrefs preferences,
    IDevicePermissionsManager permissions,
    IChampionshipInfoIO championship,
    IDailyLoginRewardInfoIO dailyLoginReward,
    TimeProvider time,
    ILogger log) : IGameNotificationManager
{
    /// <summary>
    /// DesktopNotificationsPlatform turns these ids into file names in the user folder by adding
    /// ".png", so a renamed id needs a renamed file.
    /// </summary>
    public const string LargeNotificationIconId = "app_icon_large";
    public const string SmallNotificationIconId = "app_icon_small";
    private const string InstallDayKey = "InstallDayKey";
    /// <summary>
    /// Used both to write and to read the install day. After a change, stored days no longer parse
    /// and the install day starts again from today.
    /// </summary>
    private const string DayTimeFormat = "dd.MM.yyyy";
    /// <summary>
    /// Each cycle covers two days, so 5 cycles plan 10 days ahead.
    /// </summary>
    private const int PrePlaningCycles = 5;
    /// <summary>
    /// The cycle index is added to this and the next three ids, giving 100 to 104, 110 to 114 and
    /// so on. More than 10 cycles would make the ranges overlap, and notifications would replace
    /// each other.
    /// </summary>
    private const int BigRewardId = 100;
    private const int DailyRewardId = 110;
    private const int ChampionshipPlaceId = 120;
    private const int NewOfferId = 130;

    public bool IsLaunchedByNotification => platform.IsLaunchedByNotification;

    public void ScheduleNotifications()
    {
        if (!texts.IsInitialized)
        {
            log.Warn("ScheduleNotifications couldn't be started due localizer not initialized");
            return;
        }
        try
        {
            if (!permissions.HasPermission(DevicePermissionType.Notifications))
                return;
            // The set is complete before the first one is scheduled, so a failure while creating
            // them schedules nothing.
            foreach (var notification in CreateNotifications())
            {
                log.Info($"schedule notifications {notification}");
                platform.ScheduleNotification(notification);
            }
            platform.OnBackground();
        }
        catch (Exception exception)
        {
            // The game works without notifications.
            log.Error("ERROR ScheduleNotifications", exception);
        }
    }

    public void CancelAllNotification()
    {
        if (!texts.IsInitialized)
        {
            log.Info("CancelAllNotification couldn't be started due localizer not initialized");
            return;
        }
        try
        {
            if (!permissions.HasPermission(DevicePermissionType.Notifications))
                return;
            // Stopping the timer comes first, so that no further tick shows notifications while
            // the displayed and scheduled ones are being removed.
            platform.OnForeground();
            platform.DismissAllDisplayedNotifications();
            platform.CancelAllScheduledNotifications();
        }
        catch (Exception exception)
        {
            // The game works without notifications.
            log.Error("ERROR CancelAllNotification", exception);
        }
    }

    internal IEnumerable<GameNotification> CreateNotifications()
    {
        // Read once, so that all groups are planned from the same day even if midnight passes
        // meanwhile.
        var now = time.GetLocalNow().DateTime;
        return [.. CreateReminders(now), .. CreateChampionship(now), .. CreateDaily(now)];
    }

    /// <summary>Returns the given hour of today, or of tomorrow if it has already begun.</summary>
    private static DateTime GetNext(DateTime now, int hour) => now.Date.AddDays(now.Hour < hour ? 0 : 1).AddHours(hour);

    private IEnumerable<GameNotification> CreateReminders(DateTime now)
    {
        yield return Create(2, "PUSH_PLAY_AGAIN", GetNext(now, 17), repeats: true);
        yield return Create(3, "PUSH_DOUBLE_REWARD", GetNext(now, 21), repeats: true);
        var installed = GetInstallDay(now);
        foreach (var (id, name, days) in new[] { (4, "PUSH_THREE_DAY", 3), (5, "PUSH_SEVEN_DAY", 7) })
        {
            // Due at 19:00, three and seven days after the install day. Those already past are
            // left out, because the platform would show them at its next check.
            if (installed.AddDays(days).AddHours(19) is var due && due > now)
                yield return Create(id, name, due);
        }
    }

    private IEnumerable<GameNotification> CreateChampionship(DateTime now)
    {
        if (!championship.TryReadChampionshipInfo(out var isRunning, out var expireTime))
            yield break;
        // The expiry is taken as UTC whatever its kind says, since the conversion rejects local
        // times. The platform compares due times with local time.
        var end = TimeZoneInfo.ConvertTimeFromUtc(DateTime.SpecifyKind(expireTime, DateTimeKind.Utc), time.LocalTimeZone);
        // For an end at 20:00 this is due at 16:00, and it is left out if scheduling happens after
        // 16:00.
        if (isRunning && end.AddHours(-4) >= now)
            yield return Create(7, "PUSH_CHAMPIONSHIP_END_SOON", end.AddHours(-4), variants: 2);
        if (isRunning)
            yield return Create(8, "PUSH_CHAMPIONSHIP_END", end, variants: 4);
        // While a championship runs, the next is announced 12 hours after its end; otherwise the
        // expiry itself is the time of the announcement.
        yield return Create(9, "PUSH_CHAMPIONSHIP_NEW", isRunning ? end.AddHours(12) : end, variants: 3);
    }

    /// <summary>
    /// Returns two kinds of notifications for the mornings and two for the afternoons. On each of the next ten days, one of each two starts to
    /// repeat daily.
    /// </summary>
    private IEnumerable<GameNotification> CreateDaily(DateTime now)
    {
        var reward = dailyLoginReward.ReadDailyLoginRewardInfo();
        var (morning, afternoon) = (GetNext(now, 10), GetNext(now, 13));
        var odd = now.DayOfYear % 2;
        for (var i = 0; i < PrePlaningCycles; i++)
        {
            // On an even day of the year, day runs 0, 2, 4, 6, 8 and otherDay 1, 3, 5, 7, 9; on an
            // odd day they swap. Scheduling again on the next day, before 10:00 both times, thus
            // keeps each kind on the same calendar days.
            var (day, otherDay) = ((2 * i) + odd, (2 * i) + 1 - odd);
            // Uses Build directly, because these texts need the number of days filled in and
            // Create only looks up fixed ones.
            if (reward.IsActive)
                yield return Build(BigRewardId + i, Format("HEADER"), Format("TEXT"), morning.AddDays(day), repeats: true);
            yield return Create(DailyRewardId + i, "PUSH_COLLECT_DAILY_LOGIN_REWARD", morning.AddDays(otherDay), variants: 3, repeats: true);
            yield return Create(ChampionshipPlaceId + i, "PUSH_CHAMPIONSHIP_PLACE", afternoon.AddDays(day), variants: 3, repeats: true);
            yield return Create(NewOfferId + i, "PUSH_NEW_PROFITABLE_OFFER", afternoon.AddDays(otherDay), variants: 3, repeats: true);
        }

        string Format(string part) => localizer.LocalizeAndFormat(
            $"PUSH_TIME_TO_NEXT_BIG_REWARD_{part}_{reward.NextBigRewardStuffId}".ToLocalizedFormatString(reward.DaysToNextBigReward));
    }

    /// <param name="name">The prefix of the localization keys.</param>
    /// <param name="due">In local time.</param>
    /// <param name="variants">The number of alternative texts, or 0 for a single one without a number in its keys.</param>
    /// <param name="repeats">Whether to repeat the notification every day.</param>
    private GameNotification Create(int id, string name, DateTime due, int variants = 0, bool repeats = false)
    {
        // Drawn once for both keys, so that title and text belong together. With 3 variants the
        // suffix is "_0", "_1" or "_2", and both keys must exist for each.
        var variant = variants == 0 ? "" : string.Create(CultureInfo.InvariantCulture, $"_{Random.Shared.Next(variants)}");
        return Build(id, localizer.Localize($"{name}_HEADER{variant}"), localizer.Localize($"{name}_TEXT{variant}"), due, repeats);
    }

    private static GameNotification Build(int id, string title, string body, DateTime due, bool repeats) =>
        new(id, title, body, due, repeats) { LargeIcon = LargeNotificationIconId, SmallIcon = SmallNotificationIconId };

    private DateTime GetInstallDay(DateTime now)
    {
        // If no valid day is stored, today is saved and becomes the install day. Both paths return
        // midnight, on which the 19:00 due times rely.
        if (Invariant.TryParseExact(preferences.GetString(InstallDayKey), DayTimeFormat, out DateTime day))
            return day;
        preferences.SetString(InstallDayKey, now.ToStringInvariant(DayTimeFormat));
        return now.Date;
    }
}
