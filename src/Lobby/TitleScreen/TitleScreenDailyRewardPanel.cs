using Lobby.DailyReward;

namespace Lobby.TitleScreen;

public sealed class TitleScreenDailyRewardSubModel(ILogger log) : SubModelBase<TitleScreenDailyRewardSubModel>(log);

/// <summary>Leads to the presents for every day. They come by themselves when one waits, so that it wears no dot.</summary>
public sealed class TitleScreenDailyRewardSubViewModel(TitleScreenDailyRewardSubModel model, IUIManager uiManager, ILogger log)
    : SubViewModelBase<TitleScreenDailyRewardSubModel, TitleScreenDailyRewardSubViewModel>(model, log)
{
    public bool IsAttentionMarkerActive => false;

    public void ClickHandler() => uiManager.ShowView<DailyRewardViewModel>();
}
