/*
 * Tests which notifications the game schedules at a given local time, and how the desktop platform
 * shows them over D-Bus once they are due. For the manager, the test class is both the clock,
 * which returns _now, and the platform, which collects notifications in _scheduled; Schedule runs
 * one such round. The D-Bus test instead drives the real desktop platform with the same clock. It
 * fires the timer by hand through _tick and reads what arrives at Desktop, a fake service on a
 * private bus.
 */
using System.Diagnostics;
using System.Globalization;
using System.Threading.Channels;
using Client.Features;
using Client.Platform;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Storage;
using Tmds.DBus.Protocol;

namespace Client.Tests.Platform;

public sealed class NotificationTests : TimeProvider, IGameNotificationsPlatform
{
    private readonly FakePreferences _preferences = new();
    private readonly List<GameNotification> _scheduled = [];
    private readonly PlayerPrefsChampionshipInfoIO _championship;
    private readonly PlayerPrefsDailyLoginRewardInfoIO _dailyLogin;
    private readonly GameNotificationManager _manager;
    private readonly TestLog _log = new();
    /// <summary>
    /// Local time, two hours ahead of UTC. It must be set before the clock is read: its default is
    /// the lowest DateTime, from which GetUtcNow can't subtract two hours without throwing.
    /// </summary>
    private DateTime _now;

    public NotificationTests()
    {
        var json = new JsonAdapter();
        _championship = new PlayerPrefsChampionshipInfoIO(_preferences, json, _log);
        _dailyLogin = new PlayerPrefsDailyLoginRewardInfoIO(_preferences, json, _log);
        // These are the real English texts of the game, so that a missing one is noticed by
        // EveryNotificationVariantHasItsText.
        var texts = new Localizer(json, _preferences, Path.Combine(ContentBuilder.ContentCompiler.FindFolder(AppContext.BaseDirectory), "texts", "en.json"));
        texts.LoadStaticLocale();
        var permissions = new DevicePermissionsManager(
            [new GrantedPermissionProcessor(DevicePermissionType.Notifications)], static () => [], NullLogger.Instance);
        // The test is passed twice, once as the platform and once as the clock.
        _manager = new GameNotificationManager(this, texts, texts, _preferences, permissions, _championship, _dailyLogin, this, _log);
    }

    public override TimeZoneInfo LocalTimeZone { get; } = TimeZoneInfo.CreateCustomTimeZone("There", TimeSpan.FromHours(2), "There", "There");

    bool IGameNotificationsPlatform.IsLaunchedByNotification => false;

    /// <summary>
    /// Undoes the offset of LocalTimeZone: 16:59 in _now is 14:59 UTC, which the zone turns back
    /// into 16:59.
    /// </summary>
    public override DateTimeOffset GetUtcNow() => new(_now.AddHours(-2), TimeSpan.Zero);

    /// <summary>
    /// A reminder goes to the next time its hour comes round: at 16:59 the one for 17 o'clock is
    /// still due on the 5th, but at 17:00 sharp it moves to the 6th. The last two come three and
    /// seven days after the 5th, whatever the hour.
    /// </summary>
    [Theory]
    [InlineData("2026-01-05 16:59", "5 17", "5 21", "8 19", "12 19")]
    [InlineData("2026-01-05 17:00", "6 17", "5 21", "8 19", "12 19")]
    [InlineData("2026-01-05 21:30", "6 17", "6 21", "8 19", "12 19")]
    public void RemindersAreScheduledForTheEvening(string now, string again, string reward, string threeDays, string sevenDays) =>
        Assert.Equal([again, reward, threeDays, sevenDays], Schedule(now).Where(static notification => notification.Id < 6).Select(GetDue));

    [Fact]
    public void RemindersForNewPlayersEndAfterAWeek()
    {
        _preferences.SetString("InstallDayKey", "2026-01-05");
        Schedule("2026-01-05 12:00");
        // An install day stored in the other format is still understood, and is written back as
        // day, month and year.
        Assert.Equal("05.01.2026", _preferences.GetString("InstallDayKey"));
        // The 14th is nine days after the installation, so the week is over.
        Assert.DoesNotContain(Schedule("2026-01-14 12:00"), static notification => notification.Id is 4 or 5);
    }

    /// <summary>
    /// The end is given in UTC, so 20:00 is 22 o'clock here: 7 comes four hours before it, 8 at the
    /// end and 9 twelve hours later, at 10. With an end at 14 o'clock local time, 7 would be due at
    /// 10, which is already past at noon, so it is left out. If no championship is running, the
    /// time is that of the next start and only 9 remains.
    /// </summary>
    [Theory]
    [InlineData(true, "2026-01-05 20:00", "7 18;8 22;9 10")]
    [InlineData(true, "2026-01-05 12:00", "8 14;9 2")]
    [InlineData(false, "2026-01-05 12:00", "9 14")]
    public void TheEndAndTheNextStartOfTheChampionshipAreAnnounced(bool isRunning, string universalEnd, string expected)
    {
        _championship.WriteChampionshipInfo(isRunning, DateTime.Parse(universalEnd, CultureInfo.InvariantCulture));
        var announced = Schedule("2026-01-05 12:00").Where(static notification => notification.Id is > 6 and < 10);
        Assert.Equal(expected, string.Join(';', announced.Select(static notification => $"{notification.Id} {notification.DeliveryTime.Hour}")));
    }

    [Fact]
    public void NotificationsAboutPresentsAndOffersAlternateForTenDays()
    {
        // Without stored login data there are as many notifications as in the three groups of five
        // below.
        Assert.Equal(15, Schedule("2026-01-05 08:00").Count(static notification => notification.Id >= 100));
        _dailyLogin.WriteDailyLoginRewardInfo(new DailyLoginRewardInfo(true, 2100002, 3));
        // The order depends on whether the day of the year is odd, as it is here.
        var all = Schedule("2026-01-05 08:00");
        // Two groups share 10 o'clock by turns, from the 5th to the 14th: this one has the even
        // days and the next one the odd days. It's 8 o'clock, so the 5th itself still counts. The
        // third group comes at 13 o'clock on the days of the first.
        Assert.Equal(["6 10", "8 10", "10 10", "12 10", "14 10"], all.Where(static notification => notification.Id is >= 100 and < 110).Select(GetDue));
        Assert.Equal(["5 10", "7 10", "9 10", "11 10", "13 10"], all.Where(static notification => notification.Id is >= 110 and < 120).Select(GetDue));
        Assert.Equal(["6 13", "8 13", "10 13", "12 13", "14 13"], all.Where(static notification => notification.Id is >= 120 and < 130).Select(GetDue));
        Assert.Equal("Days to go: 3. Take your gift every day!", all.First(static notification => notification.Id == 100).Body);
    }

    [Fact]
    public void EveryNotificationVariantHasItsText()
    {
        // With a championship running, the texts about it are checked too.
        _championship.WriteChampionshipInfo(true, new DateTime(2026, 1, 8));
        // The variants are chosen at random.
        for (var i = 0; i < 50; i++)
        {
            // The localizer returns a key it doesn't know unchanged, so "PUSH_" in a title or body
            // means that a text is missing. Fifty rounds make it likely, though not certain, that
            // each variant comes up.
            var nameless = Schedule("2026-01-05 08:00")
                .Where(static notification => $"{notification.Title}{notification.Body}".Contains("PUSH_", StringComparison.Ordinal));
            Assert.Empty(nameless);
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("{")]
    [InlineData("""{"IsRunning":true,"ExpireTime":"soon"}""")]
    public void InvalidChampionshipDataIsIgnored(string stored)
    {
        _preferences.SetString("ChampionshipExpireTime", stored);
        Assert.False(_championship.TryReadChampionshipInfo(out _, out _));
        // Only broken JSON is logged. An empty entry and an unreadable date are rejected silently.
        Assert.Equal(stored == "{" ? 1 : 0, _log.Take().Length);
    }

    [Fact]
    public async Task DueNotificationsAreShownOnTheDesktop()
    {
        Assert.SkipUnless(File.Exists("/usr/bin/dbus-daemon"), "There is no D-Bus here.");
        // Without forking, the daemon stays the process that Kill ends below. It prints the
        // address of its bus as a line, which is read next.
        using var daemon = Process.Start(new ProcessStartInfo("/usr/bin/dbus-daemon", "--session --nofork --print-address") { RedirectStandardOutput = true })!;
        try
        {
            var address = (await daemon.StandardOutput.ReadLineAsync(TestContext.Current.CancellationToken))!;
            // Set before the platform is created, so that it connects to this bus and not to the
            // one of the user's session.
            Environment.SetEnvironmentVariable("DBUS_SESSION_BUS_ADDRESS", address);
            using var desktop = new DBusConnection(address);
            await desktop.ConnectAsync();
            var shown = new Desktop();
            // Added before the name is requested, so that the service can answer from the moment
            // others can find it.
            desktop.AddMethodHandler(shown);
            await desktop.RequestNameAsync("org.freedesktop.Notifications", RequestNameOptions.None);

            _now = new DateTime(2026, 1, 5, 12, 0, 0);
            using var platform = new DesktopNotificationsPlatform(this, _log);
            platform.ScheduleNotification(new GameNotification(1, "Later", "", _now.AddHours(1)));
            platform.ScheduleNotification(new GameNotification(2, "Now", "Come!", _now));
            platform.OnBackground();
            // The platform has created its timer by now, which set _tick. Of the two notifications
            // only the second is due, though it was scheduled last; a due time equal to the
            // current time counts as due.
            _tick!();
            Assert.Equal("Notify Now Come!", await shown.TakeAsync());
            _now = _now.AddHours(1);
            _tick();
            Assert.Equal("Notify Later ", await shown.TakeAsync());
            // After the machine has been asleep for days, the notification appears only once.
            platform.ScheduleNotification(new GameNotification(3, "Every day", "", _now.AddHours(1), RepeatEveryDay: true));
            // It's now 13:00 on the 8th, so the times at 14:00 on the 5th, 6th and 7th have all
            // been missed.
            _now = _now.AddDays(3);
            _tick();
            // A second tick must not show it again: another "Notify" in the queue would be read
            // where "Close 7" is expected.
            _tick();
            Assert.Equal("Notify Every day ", await shown.TakeAsync());
            platform.DismissAllDisplayedNotifications();
            Assert.Equal("Close 7", await shown.TakeAsync());
        }
        finally
        {
            daemon.Kill();
        }
    }

    /// <summary>
    /// Keeps the callback for the test to call. The timer returned has no due time, so it never
    /// fires by itself and only gives the platform something to dispose or change.
    /// </summary>
    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        _tick = () => callback(state);
        return new Timer(static _ => { });
    }

    void IGameNotificationsPlatform.ScheduleNotification(GameNotification notification) => _scheduled.Add(notification);

    void IGameNotificationsPlatform.CancelAllScheduledNotifications() => _scheduled.Clear();

    void IGameNotificationsPlatform.DismissAllDisplayedNotifications()
    {
    }

    void IGameNotificationsPlatform.OnForeground()
    {
    }

    void IGameNotificationsPlatform.OnBackground()
    {
    }

    void IDisposable.Dispose()
    {
    }

    private Action? _tick;

    /// <summary>
    /// Day and hour are enough for the comparisons: "5 17" is 17 o'clock on the 5th.
    /// </summary>
    private static string GetDue(GameNotification notification) => $"{notification.DeliveryTime.Day} {notification.DeliveryTime.Hour}";

    /// <summary>
    /// Cancelling first empties _scheduled, so rounds in one test don't add up. The result is a
    /// copy because the next round clears the same list.
    /// </summary>
    private List<GameNotification> Schedule(string now)
    {
        _now = DateTime.Parse(now, CultureInfo.InvariantCulture);
        _manager.CancelAllNotification();
        _manager.ScheduleNotifications();
        return [.. _scheduled];
    }

    /// <summary>A fake notification service of the desktop.</summary>
    private sealed class Desktop : IPathMethodHandler
    {
        private readonly Channel<string> _calls = Channel.CreateUnbounded<string>();

        public string Path => "/org/freedesktop/Notifications";

        public bool HandlesChildPaths => false;

        /// <summary>
        /// Calls are handed out in order of arrival, and a missing one fails the test after twenty
        /// seconds.
        /// </summary>
        public async Task<string> TakeAsync() =>
            await _calls.Reader.ReadAsync(TestContext.Current.CancellationToken).AsTask().WaitAsync(TimeSpan.FromSeconds(20));

        public ValueTask HandleMethodAsync(MethodContext context)
        {
            var reader = context.Request.GetBodyReader();
            if (context.Request.MemberAsString == "Notify")
            {
                // The reader only moves forward, so the application name, the id to replace and
                // the icon must be read to get to the title and the body.
                reader.ReadString();
                reader.ReadUInt32();
                reader.ReadString();
                _calls.Writer.TryWrite($"Notify {reader.ReadString()} {reader.ReadString()}");
                using var writer = context.CreateReplyWriter("u");
                // The same id is returned for each notification, and the platform has to send it
                // back to close one.
                writer.WriteUInt32(7);
                context.Reply(writer.CreateMessage());
            }
            else
            {
                // Any other method is taken for a request to close a notification, whose only
                // argument is the id.
                _calls.Writer.TryWrite($"Close {reader.ReadUInt32()}");
                // No signature means a reply without content.
                using var writer = context.CreateReplyWriter(null);
                context.Reply(writer.CreateMessage());
            }
            return default;
        }
    }
}
