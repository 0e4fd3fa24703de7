namespace Lobby.Teams;

/// <summary>The room of a team. It has no view yet, so that nobody can get in.</summary>
public sealed class GroupByInvitationModel(ITeamManager teamManager, ILogger log) : ModelBase<GroupByInvitationModel>(log)
{
    protected override void OnInitialize() => teamManager.Reset();
}

public sealed class GroupByInvitationViewModel(GroupByInvitationModel model, ILogger log)
    : ViewModelBase<GroupByInvitationModel, GroupByInvitationViewModel>(model, log);
