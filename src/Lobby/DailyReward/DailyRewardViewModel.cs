namespace Lobby.DailyReward;

/// <summary>A train that brings a present every day.</summary>
public sealed class DailyRewardViewModel(ITopControlsController topControls, DailyRewardModel model, ILogger log)
    : ViewModelBase<DailyRewardModel, DailyRewardViewModel>(model, log)
{
    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.DefaultState);
    }
}
