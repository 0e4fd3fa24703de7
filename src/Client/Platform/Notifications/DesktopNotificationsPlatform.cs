using Core.Logging;
using Engine.Storage;
using Microsoft.Extensions.Logging;
using Tmds.DBus.Protocol;

namespace Client.Platform;

/// <param name="Id">A new notification replaces one with the same id.</param>
/// <param name="DeliveryTime">In local time.</param>
public sealed record GameNotification(int Id, string Title, string Body, DateTime DeliveryTime, bool RepeatEveryDay = false)
{
    /// <summary>The name of the icon file, without extension.</summary>
    public string SmallIcon { get; init; } = "";

    /// <inheritdoc cref="SmallIcon"/>
    public string LargeIcon { get; init; } = "";
}

/// <summary>Shows notifications of the operating system.</summary>
public interface IGameNotificationsPlatform : IDisposable
{
    bool IsLaunchedByNotification { get; }

    void ScheduleNotification(GameNotification notification);

    void CancelAllScheduledNotifications();

    void DismissAllDisplayedNotifications();

    void OnForeground();

    void OnBackground();
}

/// <summary>
/// Shows due notifications through D-Bus while the game is minimized. None appear after the game has been closed. On systems without D-Bus they are
/// only logged.
/// </summary>
public sealed class DesktopNotificationsPlatform(TimeProvider time, ILogger log) : IGameNotificationsPlatform
{
    private const string Service = "org.freedesktop.Notifications";
    private const string Path = "/org/freedesktop/Notifications";
    private const string Sender = "Kroble Arena";

    // Lets the system decide how long notifications stay visible.
    private const int DefaultTimeout = -1;

    private static readonly TimeSpan Interval = TimeSpan.FromSeconds(20);

    private readonly Dictionary<int, GameNotification> _scheduled = [];
    private readonly List<uint> _displayedIds = [];
    private readonly Lock _sequenceLock = new();
    private Task _lastAction = Task.CompletedTask;
    private ITimer? _timer;

    public bool IsLaunchedByNotification => false;

    /// <summary>Returns the path of an icon. The system loads icons from files.</summary>
    public static string GetIconFile(string icon) => System.IO.Path.Combine(UserFolder.Path, icon + ".png");

    public void ScheduleNotification(GameNotification notification)
    {
        ArgumentNullException.ThrowIfNull(notification);
        lock (_scheduled)
            _scheduled[notification.Id] = notification;
    }

    public void CancelAllScheduledNotifications()
    {
        lock (_scheduled)
            _scheduled.Clear();
    }

    public void DismissAllDisplayedNotifications() => RunInSequence(CloseAsync);

    public void OnForeground()
    {
        _timer?.Dispose();
        _timer = null;
    }

    public void OnBackground()
    {
        OnForeground();
        _timer = time.CreateTimer(_ => ShowDueNotifications(), null, Interval, Interval);
    }

    public void Dispose() => OnForeground();

    private void ShowDueNotifications()
    {
        var now = time.GetLocalNow().DateTime;
        GameNotification[] due;
        lock (_scheduled)
        {
            due = [.. _scheduled.Values.Where(notification => notification.DeliveryTime <= now)];
            foreach (var notification in due)
            {
                // Skips missed days, so that the notification appears only once after the machine has been asleep for days.
                if (notification.RepeatEveryDay)
                {
                    _scheduled[notification.Id] =
                        notification with { DeliveryTime = notification.DeliveryTime.AddDays((now - notification.DeliveryTime).Days + 1) };
                }
                else
                {
                    _scheduled.Remove(notification.Id);
                }
            }
        }
        if (due.Length > 0)
            RunInSequence(() => ShowAsync(due));
    }

    // Runs actions one after another, because notifications that are to be closed may not have been displayed yet.
    private void RunInSequence(Func<Task> action)
    {
        lock (_sequenceLock)
            _lastAction = _lastAction.ContinueWith(_ => action(), CancellationToken.None, TaskContinuationOptions.None, TaskScheduler.Default).Unwrap();
    }

    private async Task ShowAsync(GameNotification[] notifications)
    {
        try
        {
            using var connection = await ConnectAsync();
            foreach (var notification in notifications)
            {
                var id = await connection.CallMethodAsync(CreateCall(connection, notification), static (message, _) => message.GetBodyReader().ReadUInt32());
                _displayedIds.Add(id);
            }
        }
        catch (Exception exception)
        {
            // Not an error, because some machines have no notification service.
            log.Info(
                $"{string.Join(", ", notifications.Select(static notification => notification.Title))}: notifications can't be shown. {exception.Message}");
        }
    }

    private async Task CloseAsync()
    {
        if (_displayedIds.Count == 0)
            return;

        try
        {
            using var connection = await ConnectAsync();
            foreach (var id in _displayedIds)
                await connection.CallMethodAsync(CreateCloseCall(connection, id));
        }
        catch (Exception exception)
        {
            // Notifications disappear by themselves anyway.
            log.Info($"Notifications can't be closed. {exception.Message}");
        }
        _displayedIds.Clear();
    }

    private static async Task<DBusConnection> ConnectAsync()
    {
        var connection = new DBusConnection(DBusAddress.Session ?? throw new InvalidOperationException("There is no D-Bus."));
        await connection.ConnectAsync();
        return connection;
    }

    private static MessageBuffer CreateCall(DBusConnection connection, GameNotification notification)
    {
        using var writer = connection.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, Path, Service, "Notify", "susssasa{sv}i", MessageFlags.None);
        writer.WriteString(Sender);
        writer.WriteUInt32(0);
        writer.WriteString(GetIconFile(notification.SmallIcon));
        writer.WriteString(notification.Title);
        writer.WriteString(notification.Body);
        writer.WriteArray(Array.Empty<string>());
        writer.WriteDictionary(new Dictionary<string, VariantValue> { ["image-path"] = GetIconFile(notification.LargeIcon) });
        writer.WriteInt32(DefaultTimeout);
        return writer.CreateMessage();
    }

    private static MessageBuffer CreateCloseCall(DBusConnection connection, uint id)
    {
        using var writer = connection.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, Path, Service, "CloseNotification", "u", MessageFlags.None);
        writer.WriteUInt32(id);
        return writer.CreateMessage();
    }
}
