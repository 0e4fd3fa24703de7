using Client.App;
using Client.Features;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Microsoft.Extensions.Logging;

namespace Client.VipPass;

public sealed class VipPassOfferBattleModel(IRoomController roomController, IVipPassInfo vipPassInfo, ILogger log) : ModelBase<VipPassOfferBattleModel>(log)
{
    /// <summary>The pass is to be had in the lobby.</summary>
    public void GoToStore() => vipPassInfo.LeaveForShop(roomController);
}

/// <summary>Tells those who watch many videos after their matches of the VIP pass.</summary>
public sealed class VipPassOfferBattleViewModel(VipPassOfferBattleModel model, ILogger log)
    : ViewModelBase<VipPassOfferBattleModel, VipPassOfferBattleViewModel>(model, log)
{
    public void GoToStoreClickHandler() => Model.GoToStore();

    public void CloseClickHandler() => CloseScreen();
}
