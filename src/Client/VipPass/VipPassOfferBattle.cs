using Client.App;
using Client.Features;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Microsoft.Extensions.Logging;

namespace Client.VipPass;

public sealed class VipPassOfferBattleModel(IRoomController roomController, IVipPassInfo vipPassInfo, ILogger log) : ModelBase<VipPassOfferBattleModel>(log)
{
    /// <summary>Leaves for the lobby, where the pass is sold.</summary>
    public void GoToStore() => vipPassInfo.LeaveForShop(roomController);
}

/// <summary>Offers the VIP pass on the results screen, when the player has watched a certain number of videos.</summary>
public sealed class VipPassOfferBattleViewModel(VipPassOfferBattleModel model, ILogger log)
    : ViewModelBase<VipPassOfferBattleModel, VipPassOfferBattleViewModel>(model, log)
{
    public void GoToStoreClickHandler() => Model.GoToStore();

    public void CloseClickHandler() => CloseScreen();
}
