/*
 * Initializes purchasing once the profile is available; InitStepJoinDefaultRoom calls the same
 * Initialize again later.
 */
using Client.Features;

namespace Client.App;

[InitStepOrder(2, typeof(InitStepGetUserProfile))]
public sealed class InitStepPurchasing(IPurchasingContext purchasing) : InitStepBase
{
    protected override void OnStart()
    {
        purchasing.Initialize();
        Done();
    }
}
