using Lobby.DailyReward;

namespace Lobby.TitleScreen;

public sealed class TitleScreenDailyRewardSubModel(ILogger log) : SubModelBase<TitleScreenDailyRewardSubModel>(log);

/// <summary>The button that opens the daily rewards. It has no marker, since they open by themselves on this or a later visit.</summary>
public sealed class TitleScreenDailyRewardSubViewModel(TitleScreenDailyRewardSubModel model, IUIManager uiManager, ILogger log)
    : SubViewModelBase<TitleScreenDailyRewardSubModel, TitleScreenDailyRewardSubViewModel>(model, log)
{
    public bool IsAttentionMarkerActive => false;

    public void ClickHandler() => uiManager.ShowView<DailyRewardViewModel>();
}
