/*
 * Initializes analytics and finishes at once; InitStepGameNotifications names this step as a
 * prerequisite for its own event.
 */
using Client.Platform;

namespace Client.App;

[InitStepOrder(1, typeof(InitStepLocalizerStatic))]
public sealed class InitStepClientAnalyticSystem(IAnalyticSystem analyticSystem) : InitStepBase
{
    public override bool Once => true;

    protected override void OnStart()
    {
        analyticSystem.Initialize();
        Done();
    }
}
