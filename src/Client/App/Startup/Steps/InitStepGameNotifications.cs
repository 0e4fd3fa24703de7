/*
 * Clears pending notifications and reports whether one of them started the game. It comes after
 * the analytics step, and the event is published only for a launch by notification.
 */
using Client.Events.Analytics;
using Client.Platform;
using Screens.Events;

namespace Client.App;

/// <summary>Cancels the notifications that would remind the player to come back.</summary>
[InitStepOrder(1, typeof(InitStepClientAnalyticSystem), typeof(InitStepLocalizerStatic))]
public sealed class InitStepGameNotifications(IGameNotificationManager notifications) : InitStepBase
{
    protected override void OnStart()
    {
        notifications.CancelAllNotification();
        if (notifications.IsLaunchedByNotification)
            new GameViewEventLaunchedByNotification().Publish();
        Done();
    }
}
