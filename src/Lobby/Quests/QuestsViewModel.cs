namespace Lobby.Quests;

/// <summary>What is to be done today and in this season, and what it brings.</summary>
public sealed class QuestsViewModel(ITopControlsController topControls, QuestsModel model, ILogger log) : ViewModelBase<QuestsModel, QuestsViewModel>(model, log)
{
    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.DefaultState);
    }
}
