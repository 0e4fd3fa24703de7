using Client.Events.Analytics;
using Client.Platform;
using Screens.Events;

namespace Client.App;

/// <summary>The player is here: nobody needs to call him any more.</summary>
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
