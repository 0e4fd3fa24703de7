using Core.Coroutines;
using Lobby.App;

namespace Lobby.Shop;

/// <summary>Whoever has asked for the VIP pass in a match comes to where it is sold.</summary>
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
