using Core.Coroutines;
using Lobby.App;

namespace Lobby.Teams;

/// <summary>Whoever is wanted in a team comes to its room, past all lessons.</summary>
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
                // The team doesn't wait for that.
                Log.Error("Unable to skip the lessons", error);
                isPending = false;
            }).AddTo(CompositeDisposable!);
        while (isPending)
            yield return 0f;
    }

    public override IEnumerator<YieldData> ShowViewAsync()
    {
        var room = UIManager.ShowView<GroupByInvitationViewModel, GroupByInvitationModel>();
        // Who couldn't get in isn't sent there each time.
        if (room is null)
            teamManager.HandleForceTeamInvite();
        return WaitUntilClosed(room);
    }

    protected override void OnInitialize() => teamManager.When(teams => teams.ForceTeamInviteRequired).StartWith(teamManager.ForceTeamInviteRequired)
        .Subscribe(isRequired => IsReadyToShow = isRequired).AddTo(CompositeDisposable!);
}
