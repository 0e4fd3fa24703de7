/*
 * Keeps the client's picture of a team in step with the server. Requests to create, join, leave,
 * kick or change a status go out through one helper, and their replies lead to analytics events or
 * to errors on CriticalMessage. The team's properties and members come from TeamInviteChangeS2C
 * messages instead, which OnTeamChanged copies into the observable properties before it merges the
 * members into Players. The one exception is a confirmed departure, which clears Players at once.
 * When the server announces a match, the context raises IsStartingMatch and joins the battle room.
 */
using System.Collections.ObjectModel;
using Client.Events.Analytics;
using Client.Widgets;
using Core.Collections;
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;

namespace Lobby.Teams;

/// <summary>The errors of team requests. Their names are part of localization keys.</summary>
public enum GroupInviteContextErrors
{
    NoError = 0,
    CreateGroupFailed = 1,
    JoinGroupFailed = 2,
    LeaveGroupFailed = 3,
    ChangeGameModeFailed = 4,
    ChangeStateFailed = 5,
    SendStickerFailed = 6,
    TeamNotExists = 7,
    TeamIsFull = 8,
    InvalidToken = 9,
    ErrorKickPlayer = 10,
    MemberAlreadyJoined = 11,
}

/// <summary>A member of the team. The instance stays the same for as long as the player is in the team.</summary>
public sealed partial class GroupByInvitationPlayerData : ReactiveObject<GroupByInvitationPlayerData>
{
    [Observable] public partial long Id { get; private set; }

    [Observable] public partial bool IsCurrent { get; private set; }

    [Observable] public partial bool IsLeader { get; private set; }

    [Observable] public partial string Name { get; private set; } = "";

    /// <summary>Counted from 1.</summary>
    [Observable] public partial int Level { get; private set; }

    [Observable] public partial PlayerDescriptor? Descriptor { get; private set; }

    [Observable] public partial int PedestalId { get; private set; }

    [Observable] public partial string? PerkSlotIconName { get; private set; }

    [Observable] public partial TeamInviteMemberStatus MemberStatus { get; private set; }

    /// <summary>Updates all properties, or none of them if an exception is thrown.</summary>
    /// <exception cref="KeyNotFoundException">The definitions don't contain the player's character or items.</exception>
    internal void Update(TeamMemberDto member, long ownId, long leaderId)
    {
        // The caller must pass a member with a profile. OnTeamChanged filters out the others.
        var profile = member.Profile!;
        var definitions = BaseDataFacade.Instance;
        var character = profile.Character ?? throw new KeyNotFoundException("The player has no character");
        var descriptor = PlayerDescriptor.FromUserProfileEntry(profile);
        var pedestal = definitions.InventoryModel.PedestalDefs[character.Pedestal].Id;
        // A profile without an inventory slot falls back to the default perk of character 0.
        var perk = definitions.PerkDefs[definitions.CharacterDefs[profile.InventorySlot?.Character ?? 0].DefaultItems.Perk].Id;
        // Assignments begin here, after the lookups that can throw. A new lookup belongs above
        // this line, or a failure would leave the player half updated.
        Id = profile.Id;
        IsCurrent = profile.Id == ownId;
        IsLeader = profile.Id == leaderId;
        Name = profile.Name ?? "";
        Level = character.Level + 1;
        // An equal descriptor keeps its old instance, so those who follow the property aren't made
        // to rebuild a figure that looks the same.
        if (!descriptor.IsEquals(Descriptor))
            Descriptor = descriptor;
        PedestalId = pedestal;
        PerkSlotIconName = $"Perks-icon_perk_{perk}";
        MemberStatus = member.Status;
    }
}

/// <summary>The team, which other players join with its code. It only changes when the server has confirmed it.</summary>
public interface IGroupByInvitationContext : IReactiveObject<IGroupByInvitationContext>, ICommunicationContext
{
    /// <summary>The code for joining the team, or an empty string if nobody can join.</summary>
    string GroupName { get; }

    GameModeCode GameMode { get; }

    TeamInviteState GroupState { get; }

    int LeagueNumber { get; }

    int LeagueBonusPercent { get; }

    bool IsStartingMatch { get; }

    /// <summary>The members in the order of their arrival.</summary>
    ObservableCollection<GroupByInvitationPlayerData> Players { get; }

    ObservableCollection<MatchmakingStickerData> Stickers { get; }

    IObservable<MatchmakingStickerShowData> StickerShown { get; }

    /// <summary>Emits when a request has failed.</summary>
    IObservable<GroupInviteContextErrors> CriticalMessage { get; }

    void ShowSticker(MatchmakingStickerCode stickerId);

    void CreateGroup();

    void JoinGroup(string name);

    /// <summary>Leaves the team, which ends if the player is its leader.</summary>
    void LeaveGroup();

    void SetCurrentPlayerStatus(TeamInviteMemberStatus status);

    void KickPlayerFromGroup(long playerId);

    /// <summary>Asks the server to check again whether the player is in a team.</summary>
    void CheckIsTeamMemberStatus();
}

public sealed partial class GroupByInvitationContext(
    IGameServerApi gameServerApi, IRoomController roomController, IPrivateUserProfileData user, IUserProfileController profile, ILogger log)
    : StickerContextBase<IGroupByInvitationContext>(gameServerApi, roomController, log), IGroupByInvitationContext
{
    private readonly ISubject<GroupInviteContextErrors> _criticalMessage = RxExtensions.CreateSubject<GroupInviteContextErrors>();
    /// <summary>
    /// Set from the last list of members and read when the player leaves, to choose between the
    /// events for a destroyed team and for a team that was left.
    /// </summary>
    private bool _isLeader;

    [Observable] public partial string GroupName { get; private set; } = "";

    [Observable] public partial GameModeCode GameMode { get; private set; }

    [Observable] public partial TeamInviteState GroupState { get; private set; }

    [Observable] public partial int LeagueNumber { get; private set; }

    [Observable] public partial int LeagueBonusPercent { get; private set; }

    [Observable] public partial bool IsStartingMatch { get; private set; }

    public ObservableCollection<GroupByInvitationPlayerData> Players { get; } = [];

    public IObservable<GroupInviteContextErrors> CriticalMessage => _criticalMessage;

    public void CreateGroup() => CreateOrJoinGroup("", nameof(CreateGroup), GroupInviteContextErrors.CreateGroupFailed);

    /// <summary>
    /// Refuses two cases without asking the server. The check against the current code comes first,
    /// so a member who enters the code of their own team gets InvalidToken, and one who enters
    /// another code gets MemberAlreadyJoined.
    /// </summary>
    public void JoinGroup(string name)
    {
        if (name == GroupName)
            _criticalMessage.OnNext(GroupInviteContextErrors.InvalidToken);
        else if (profile.IsTeamMember)
            _criticalMessage.OnNext(GroupInviteContextErrors.MemberAlreadyJoined);
        else
            CreateOrJoinGroup(name, nameof(JoinGroup), GroupInviteContextErrors.JoinGroupFailed);
    }

    public void LeaveGroup()
    {
        // Name, count and role are captured before sending, because a team message may change them
        // before the reply arrives. The analytics event should describe the team as it was when
        // the player chose to leave, with the player counted.
        var name = GroupName;
        var count = Players.Count;
        var wasLeader = _isLeader;
        Request(
            new PlayerMessage.TeamInviteLeaveC2S(),
            reply =>
            {
                Log.Info($"LeaveGroup: {reply.Code}");
                if (reply.Code == TeamInviteLeaveCode.TeamNotExists)
                    _criticalMessage.OnNext(GroupInviteContextErrors.LeaveGroupFailed);
                // Just a confirmed departure goes on to the event and the clearing. After any
                // other code the members stay as they are.
                if (reply.Code != TeamInviteLeaveCode.TeamLeft)
                    return;
                if (wasLeader)
                    new GameEventGroupByInviteDestroy(name).Publish();
                else
                    new GameEventGroupByInviteLeft(name, count).Publish();
                // Raises a Reset event, which carries no old items. Whoever listens to Players
                // must be able to handle that.
                Players.Clear();
            },
            nameof(LeaveGroup),
            GroupInviteContextErrors.ChangeStateFailed);
    }

    /// <summary>
    /// Changes nothing locally. The new status reaches MemberStatus with the next team message, so
    /// callers must not expect to read it back right after the call.
    /// </summary>
    public void SetCurrentPlayerStatus(TeamInviteMemberStatus status) => Request(
        new PlayerMessage.TeamInviteSetStatusC2S { Status = status },
        reply =>
        {
            Log.Info($"TeamInviteSetReadyS2C: {reply.Code}");
            if (reply.Code == TeamInviteSetStatusCode.TeamNotExists)
                _criticalMessage.OnNext(GroupInviteContextErrors.TeamNotExists);
        },
        "TeamInviteSetReadyS2C",
        GroupInviteContextErrors.ChangeStateFailed);

    /// <summary>
    /// A kicked player also stays in Players until a team message arrives without them. Success is
    /// therefore just logged, and other codes are reported as ErrorKickPlayer.
    /// </summary>
    public void KickPlayerFromGroup(long playerId) => Request(
        new PlayerMessage.TeamInviteKickC2S { UserId = playerId },
        reply =>
        {
            Log.Info($"KickPlayerFromGroup: {reply.Code}");
            if (reply.Code != TeamInviteKickCode.Success)
                _criticalMessage.OnNext(GroupInviteContextErrors.ErrorKickPlayer);
        },
        nameof(KickPlayerFromGroup),
        GroupInviteContextErrors.ChangeStateFailed);

    /// <summary>
    /// Sent as a message without a reply handler, unlike the requests above, so a failure is not
    /// reported through CriticalMessage.
    /// </summary>
    public void CheckIsTeamMemberStatus() => GameServerApi.Message(new PlayerMessage.TeamInviteCheckIsTeamMemberStatusC2S());

    protected override void OnInitialize()
    {
        base.OnInitialize();
        GameServerApi.Subscribe<PlayerMessage.TeamInviteChangeS2C>(OnTeamChanged).AddTo(CompositeDisposable!);
        GameServerApi.Subscribe<PlayerMessage.StartMatchS2C>(_ => Start()).AddTo(CompositeDisposable!);
    }

    protected override void OnDispose()
    {
        Players.Clear();
        base.OnDispose();
    }

    /// <summary>
    /// Serves both CreateGroup and JoinGroup, which differ in the token, the name in the log and
    /// the error for a failed request. The code in the reply, not the calling method, decides which
    /// analytics event is published. The members are not in the reply, so the count sent with a
    /// join is the number received in team messages so far.
    /// </summary>
    private void CreateOrJoinGroup(string token, string requestName, GroupInviteContextErrors failure) => Request(
        new PlayerMessage.TeamInviteCreateOrJoinC2S { TeamInviteToken = token },
        reply =>
        {
            Log.Info($"CreateOrJoinGroup[{token}]: {reply.Code}: {reply.TeamInviteToken}");
            switch (reply.Code)
            {
                case TeamInviteJoinCode.TeamCreateSuccess:
                    new GameEventGroupByInviteCreate(reply.TeamInviteToken ?? "").Publish();
                    break;
                case TeamInviteJoinCode.TeamJoinSuccess:
                    new GameEventGroupByInviteJoined(reply.TeamInviteToken ?? "", Players.Count).Publish();
                    break;
                case TeamInviteJoinCode.TeamNotExists:
                    _criticalMessage.OnNext(GroupInviteContextErrors.TeamNotExists);
                    break;
                case TeamInviteJoinCode.TeamIsFull:
                    _criticalMessage.OnNext(GroupInviteContextErrors.TeamIsFull);
                    break;
                case TeamInviteJoinCode.InvalidToken:
                    _criticalMessage.OnNext(GroupInviteContextErrors.InvalidToken);
                    break;
            }
        },
        requestName,
        failure);

    /// <summary>Sends a request. The reply is handled even if this room has ended, as for a player who leaves the team to play alone.</summary>
    private void Request<TReply>(RpcRequestPlayerMessage<TReply> request, Action<TReply> onReply, string requestName, GroupInviteContextErrors failure)
        where TReply : RpcPlayerMessage => GameServerApi.Request(request).SetBlocking(true).Send(
            onReply,
            error =>
            {
                // Reached when the request itself fails. A refusal by the server arrives as a code
                // in the reply and is handled by onReply.
                Log.Error($"{requestName}.exc: {error.Message}");
                _criticalMessage.OnNext(failure);
            });

    private void OnTeamChanged(PlayerMessage.TeamInviteChangeS2C message)
    {
        // A message without a descriptor is ignored and leaves the last known team in place.
        if (message.TeamDescriptor is not { } team)
            return;
        GameMode = team.GameMode;
        // The code is exposed just while the team is Ready. In other states the name is emptied,
        // even if the message contains a token.
        GroupName = team.State == TeamInviteState.Ready ? team.Token ?? "" : "";
        // Set before the members are merged. GroupByInvitationModel reads the player's role when
        // the state becomes NullTeam, and that role is derived from the member list as it was
        // until now.
        GroupState = team.State;
        LeagueNumber = team.League;
        LeagueBonusPercent = BaseDataFacade.Instance.BattleRewardsDef.BonusPercentByLeague.GetClampedOrDefault(team.League);
        // A missing list leaves Players untouched, whereas an empty one removes everybody. Null
        // entries and members without a profile are dropped here, which is what allows the methods
        // below to use Profile without a check.
        if (team.Members is { } members)
            UpdatePlayers([.. members.OfType<TeamMemberDto>().Where(static member => member.Profile is not null)], team.LeaderId);
        Log.Debug($"Team({team.Token}, {team.State}, {team.GameMode}, "
            + $"[{string.Join(", ", (team.Members ?? []).Select(static member => $"({member?.Profile?.Id}, {member?.Status})"))}])");
    }

    /// <summary>Updates the list of members. Those who stay keep their places, and new ones are appended.</summary>
    private void UpdatePlayers(TeamMemberDto[] members, long leaderId)
    {
        // With A, B and C in Players and a message listing C, A and D, A and C are updated in
        // place, B is removed and D is appended, which gives A, C, D.
        _isLeader = user.UserId == leaderId;
        // Collected separately because a collection can't be changed while it is being enumerated.
        var removedPlayers = new List<GroupByInvitationPlayerData>();
        foreach (var player in Players)
        {
            // The result of TryUpdate is ignored on purpose of keeping the place: a player whose
            // update fails stays in the list with the previous data.
            if (Array.Find(members, member => member.Profile!.Id == player.Id) is { } member)
                TryUpdate(player, member, leaderId);
            else
                removedPlayers.Add(player);
        }
        // Removed last, so that subscribers see the updated data of the others.
        foreach (var player in removedPlayers)
            Players.Remove(player);
        // Adds whoever has no entry yet. The check runs against the growing list, so a member
        // listed twice is added once.
        foreach (var member in members)
        {
            if (Players.Any(player => player.Id == member.Profile!.Id))
                continue;
            var player = new GroupByInvitationPlayerData();
            // Filled before being added, so that listeners of the collection receive a complete
            // player. One who fails is left out and gets another attempt with the next message, as
            // they are still missing from Players.
            if (TryUpdate(player, member, leaderId))
                Players.Add(player);
        }
    }

    /// <summary>Returns false if the member can't be shown, so that the others still are.</summary>
    private bool TryUpdate(GroupByInvitationPlayerData player, TeamMemberDto member, long leaderId)
    {
        // Catches just the exception for missing definitions. Others pass through to the code that
        // delivered the message.
        try
        {
            player.Update(member, user.UserId, leaderId);
            return true;
        }
        catch (KeyNotFoundException error)
        {
            Log.Error($"{member.Profile!.Id} can't be shown in the team", error);
            return false;
        }
    }

    /// <summary>Joins the match directly, since teams don't wait in the queue.</summary>
    private void Start()
    {
        Log.Debug("Starting match!");
        // Raised before joining, so that followers hear of the start while the player is still in
        // this room.
        IsStartingMatch = true;
        RoomController.RoomJoin(RoomTypeCode.Battle);
    }
}
