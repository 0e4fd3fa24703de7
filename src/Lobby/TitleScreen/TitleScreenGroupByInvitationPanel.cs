using Client.Platform;
using Client.Widgets;
using Core.Client.Vellum.UI.Extensions;
using Lobby.Teams;

namespace Lobby.TitleScreen;

/// <summary>Whether the player is in a team, which he leaves to play on his own.</summary>
public sealed partial class TitleScreenGroupByInvitationSubModel(
    IMetaTutorialStateModel lessons, IUserProfileController profile, IRoomController roomController, ILogger log)
    : SubModelBase<TitleScreenGroupByInvitationSubModel>(log)
{
    private IGroupByInvitationContext? _context;

    [Observable] public partial bool IsUserInTeam { get; private set; }

    /// <summary>Not before the lessons that everybody needs.</summary>
    [Observable] public partial bool IsButtonEnabled { get; private set; }

    public void LeaveTeam() => _context?.LeaveGroup();

    protected override void OnInitialize()
    {
        _context = roomController.Room?.RequestContext<IGroupByInvitationContext>();
        CompositeDisposable.Follow(profile, profile => profile.IsTeamMember, isMember => IsUserInTeam = isMember);
        CompositeDisposable.Follow(lessons, lessons => lessons.IsHardTutorialFinished, isFinished => IsButtonEnabled = isFinished);
    }
}

/// <summary>Leads to the team's room.</summary>
public sealed partial class TitleScreenGroupByInvitationSubViewModel(
    TitleScreenGroupByInvitationSubModel model, IUIManager uiManager, INativeButtonsHandler nativeButtons, GameConfig server, ILogger log)
    : SubViewModelBase<TitleScreenGroupByInvitationSubModel, TitleScreenGroupByInvitationSubViewModel>(model, log)
{
    public bool HasOthers => !server.IsAlone;

    public bool IsUserInTeam => Model.IsUserInTeam;

    public bool IsButtonEnabled => Model.IsButtonEnabled;

    public void OpenGroupByInvitationClickHandler() => uiManager.ShowView<GroupByInvitationViewModel>();

    /// <summary>Asks before the player leaves his team for a match of his own.</summary>
    /// <param name="onLeaveTeam">What he does then, without waiting for the server.</param>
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
