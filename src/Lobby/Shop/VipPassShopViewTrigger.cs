using Core.Coroutines;
using Lobby.App;

namespace Lobby.Shop;

/// <summary>Opens the page of the VIP pass if the player has asked for it in a match.</summary>
public sealed class VipPassShopViewTrigger(IVipPassInfo vipPassInfo, IUIManager uiManager, ILogger log)
    : ViewTriggerBase<VipPassShopViewTrigger>(uiManager, log)
{
    public override IEnumerator<YieldData> ShowViewAsync()
    {
        vipPassInfo.IsUserWantVipPass = false;
        yield return YieldData.Join(WaitUntilClosed(UIManager.ShowVipPass()));
    }

    protected override void OnInitialize() => vipPassInfo.When(info => info.IsUserWantVipPass).StartWith(vipPassInfo.IsUserWantVipPass)
        .Subscribe(isWanted => IsReadyToShow = isWanted).AddTo(CompositeDisposable!);
}
