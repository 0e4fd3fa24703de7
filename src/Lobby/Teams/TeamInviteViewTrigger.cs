using Core.Coroutines;
using Lobby.App;

namespace Lobby.Teams;

/// <summary>Opens the team's screen if the player has been invited or returns to a team. The lobby tutorial is skipped then.</summary>
public sealed class TeamInviteViewTrigger(
    ITeamManager teamManager, IMetaTutorialStateModel metaTutorialState, IUserProfileController profile, IUIManager uiManager, ILogger log)
    : ViewTriggerBase<TeamInviteViewTrigger>(uiManager, log)
{
    public override IEnumerator<YieldData> PrepareAsync()
    {
        if (!IsReadyToShow || metaTutorialState.IsTutorialFinished)
            yield break;
        var isPending = true;
        profile.SkipMetaTutorial().Subscribe(
            _ => isPending = false,
            error =>
            {
                // The player joins the team anyway.
                Log.Error("Unable to skip the lessons", error);
                isPending = false;
            }).AddTo(CompositeDisposable!);
        while (isPending)
            yield return 0f;
    }

    public override IEnumerator<YieldData> ShowViewAsync()
    {
        var room = UIManager.ShowView<GroupByInvitationViewModel, GroupByInvitationModel>();
        // If the screen can't be opened, it isn't tried again on every visit.
        if (room is null)
            teamManager.HandleForceTeamInvite();
        return WaitUntilClosed(room);
    }

    protected override void OnInitialize() => teamManager.When(teams => teams.ForceTeamInviteRequired).StartWith(teamManager.ForceTeamInviteRequired)
        .Subscribe(isRequired => IsReadyToShow = isRequired).AddTo(CompositeDisposable!);
}
