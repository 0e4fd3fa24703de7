using Client.Platform;
using Client.Widgets;
using Core.Client.Vellum.UI.Extensions;
using Lobby.Teams;

namespace Lobby.TitleScreen;

/// <summary>The player's membership in a team.</summary>
public sealed partial class TitleScreenGroupByInvitationSubModel(
    IMetaTutorialStateModel lessons, IUserProfileController profile, IRoomController roomController, ILogger log)
    : SubModelBase<TitleScreenGroupByInvitationSubModel>(log)
{
    private IGroupByInvitationContext? _context;

    [Observable] public partial bool IsUserInTeam { get; private set; }

    /// <summary>False until the mandatory part of the lobby tutorial is finished.</summary>
    [Observable] public partial bool IsButtonEnabled { get; private set; }

    public void LeaveTeam() => _context?.LeaveGroup();

    protected override void OnInitialize()
    {
        _context = roomController.Room?.RequestContext<IGroupByInvitationContext>();
        CompositeDisposable.Follow(profile, profile => profile.IsTeamMember, isMember => IsUserInTeam = isMember);
        CompositeDisposable.Follow(lessons, lessons => lessons.IsHardTutorialFinished, isFinished => IsButtonEnabled = isFinished);
    }
}

/// <summary>The button that opens the team's screen.</summary>
public sealed partial class TitleScreenGroupByInvitationSubViewModel(
    TitleScreenGroupByInvitationSubModel model, IUIManager uiManager, INativeButtonsHandler nativeButtons, GameConfig server, ILogger log)
    : SubViewModelBase<TitleScreenGroupByInvitationSubModel, TitleScreenGroupByInvitationSubViewModel>(model, log)
{
    public bool HasOthers => !server.IsAlone;

    public bool IsUserInTeam => Model.IsUserInTeam;

    public bool IsButtonEnabled => Model.IsButtonEnabled;

    public void OpenGroupByInvitationClickHandler() => uiManager.ShowView<GroupByInvitationViewModel>();

    /// <summary>Asks a team member whether to leave the team for a match of their own.</summary>
    /// <param name="onLeaveTeam">Called if the player agrees, without waiting for the server.</param>
    public void RequestNotTeamBattle(Action? onLeaveTeam) => uiManager.SystemMessage("TEAM_INVITE_LEAVE_POPUP_HEADER", "TEAM_INVITE_NO_CLASSIC_BATTLE_MESSAGE")
        .WithButton("CANCEL", null, isHighlighted: true)
        .WithCloseButton(static () => { })
        .WithNativeClose(nativeButtons, static () => { })
        .WithButton(
            "TEAM_INVITE_LEAVE_BUTTON",
            () =>
            {
                Model.LeaveTeam();
                onLeaveTeam?.Invoke();
            },
            isHighlighted: false);
}
