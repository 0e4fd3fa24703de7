using Core.Coroutines;
using Lobby.Lessons;
using Lobby.TitleScreen;

namespace Lobby.App;

/// <summary>Opens the title screen after all other views, and starts the lobby tutorial.</summary>
public sealed class TitleScreenViewTrigger(ITeamManager teamManager, IMetaTutorialManager lessons, IUIManager uiManager, ILogger log)
    : ViewTriggerBase<TitleScreenViewTrigger>(uiManager, log)
{
    public override IEnumerator<YieldData> ShowViewAsync()
    {
        UIManager.ShowView<TitleScreenViewModel>();
        // An invitation that arrived while other views were open leads to the team screen on the next visit, so the tutorial has to wait.
        if (!teamManager.ForceTeamInviteRequired)
            lessons.Initialize();
        yield break;
    }

    protected override void OnInitialize() => IsReadyToShow = true;
}
