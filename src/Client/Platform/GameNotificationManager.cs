namespace Client.Platform;

/// <summary>Calls the player back to the game while he does something else.</summary>
public interface IGameNotificationManager
{
    /// <summary>He has come because of one.</summary>
    bool IsLaunchedByNotification { get; }

    void ScheduleNotifications();

    void CancelAllNotification();
}

/// <summary>Leaves the player alone.</summary>
public sealed class NoGameNotifications : IGameNotificationManager
{
    public bool IsLaunchedByNotification => false;

    public void ScheduleNotifications()
    {
    }

    public void CancelAllNotification()
    {
    }
}
