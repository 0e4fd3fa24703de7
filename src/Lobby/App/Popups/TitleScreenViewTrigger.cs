using Core.Coroutines;
using Lobby.Lessons;
using Lobby.TitleScreen;

namespace Lobby.App;

/// <summary>What the lobby looks like when nothing else wants to be seen, and its lessons.</summary>
public sealed class TitleScreenViewTrigger(ITeamManager teamManager, IMetaTutorialManager lessons, IUIManager uiManager, ILogger log)
    : ViewTriggerBase<TitleScreenViewTrigger>(uiManager, log)
{
    public override IEnumerator<YieldData> ShowViewAsync()
    {
        UIManager.ShowView<TitleScreenViewModel>();
        // Whoever is wanted in a team has no time for them.
        if (!teamManager.ForceTeamInviteRequired)
            lessons.Initialize();
        yield break;
    }

    protected override void OnInitialize() => IsReadyToShow = true;
}
