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

/// <summary>What can go wrong with a team. The texts are called after it.</summary>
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

/// <summary>A member of the team. It stays the same one for as long as he does.</summary>
public sealed partial class GroupByInvitationPlayerData : ReactiveObject<GroupByInvitationPlayerData>
{
    [Observable] public partial long Id { get; private set; }

    [Observable] public partial bool IsCurrent { get; private set; }

    [Observable] public partial bool IsLeader { get; private set; }

    [Observable] public partial string Name { get; private set; } = "";

    /// <summary>From 1.</summary>
    [Observable] public partial int Level { get; private set; }

    [Observable] public partial PlayerDescriptor? Descriptor { get; private set; }

    [Observable] public partial int PedestalId { get; private set; }

    [Observable] public partial string? PerkSlotIconName { get; private set; }

    [Observable] public partial TeamInviteMemberStatus MemberStatus { get; private set; }

    /// <summary>Looks up everything before it changes anything.</summary>
    /// <exception cref="KeyNotFoundException">He wears something that nobody knows here.</exception>
    internal void Update(TeamMemberDto member, long ownId, long leaderId)
    {
        var (profile, definitions) = (member.Profile!, BaseDataFacade.Instance);
        var character = profile.Character ?? throw new KeyNotFoundException("He plays nobody");
        var descriptor = PlayerDescriptor.FromUserProfileEntry(profile);
        var pedestal = definitions.InventoryModel.PedestalDefs[character.Pedestal].Id;
        var perk = definitions.PerkDefs[definitions.CharacterDefs[profile.InventorySlot?.Character ?? 0].DefaultItems.Perk].Id;
        (Id, IsCurrent, IsLeader) = (profile.Id, profile.Id == ownId, profile.Id == leaderId);
        (Name, Level) = (profile.Name ?? "", character.Level + 1);
        if (!descriptor.IsEquals(Descriptor))
            Descriptor = descriptor;
        (PedestalId, PerkSlotIconName) = (pedestal, $"Perks-icon_perk_{perk}");
        MemberStatus = member.Status;
    }
}

/// <summary>The team that players come to by its code. Nothing of it changes before the server says so.</summary>
public interface IGroupByInvitationContext : IReactiveObject<IGroupByInvitationContext>, ICommunicationContext
{
    /// <summary>The code for friends; empty while nobody can join.</summary>
    string GroupName { get; }

    GameModeCode GameMode { get; }

    TeamInviteState GroupState { get; }

    int LeagueNumber { get; }

    int LeagueBonusPercent { get; }

    bool IsStartingMatch { get; }

    /// <summary>In the order in which they came.</summary>
    ObservableCollection<GroupByInvitationPlayerData> Players { get; }

    ObservableCollection<MatchmakingStickerData> Stickers { get; }

    IObservable<MatchmakingStickerShowData> StickerShown { get; }

    /// <summary>Something hasn't worked.</summary>
    IObservable<GroupInviteContextErrors> CriticalMessage { get; }

    void ShowSticker(MatchmakingStickerCode stickerId);

    void CreateGroup();

    void JoinGroup(string name);

    /// <summary>When the leader goes, the team ends.</summary>
    void LeaveGroup();

    void SetCurrentPlayerStatus(TeamInviteMemberStatus status);

    void KickPlayerFromGroup(long playerId);

    /// <summary>Has the server look again whether the player is in a team.</summary>
    void CheckIsTeamMemberStatus();
}

public sealed partial class GroupByInvitationContext(
    IGameServerApi gameServerApi, IRoomController roomController, IPrivateUserProfileData user, IUserProfileController profile, ILogger log)
    : StickerContextBase<IGroupByInvitationContext>(gameServerApi, roomController, log), IGroupByInvitationContext
{
    private readonly ISubject<GroupInviteContextErrors> _criticalMessage = RxExtensions.CreateSubject<GroupInviteContextErrors>();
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
        var (name, count, wasLeader) = (GroupName, Players.Count, _isLeader);
        Request(
            new PlayerMessage.TeamInviteLeaveC2S(),
            reply =>
            {
                Log.Info($"LeaveGroup: {reply.Code}");
                if (reply.Code == TeamInviteLeaveCode.TeamNotExists)
                    _criticalMessage.OnNext(GroupInviteContextErrors.LeaveGroupFailed);
                if (reply.Code != TeamInviteLeaveCode.TeamLeft)
                    return;
                if (wasLeader)
                    new GameEventGroupByInviteDestroy(name).Publish();
                else
                    new GameEventGroupByInviteLeft(name, count).Publish();
                Players.Clear();
            },
            nameof(LeaveGroup),
            GroupInviteContextErrors.TeamNotExists);
    }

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

    public void KickPlayerFromGroup(long playerId) => Request(
        new PlayerMessage.TeamInviteKickC2S { UserId = playerId },
        reply =>
        {
            Log.Info($"KickPlayerFromGroup: {reply.Code}");
            if (reply.Code != TeamInviteKickCode.Success)
                _criticalMessage.OnNext(GroupInviteContextErrors.ErrorKickPlayer);
        },
        nameof(KickPlayerFromGroup),
        GroupInviteContextErrors.ErrorKickPlayer);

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

    private void CreateOrJoinGroup(string token, string what, GroupInviteContextErrors failure) => Request(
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
        what,
        failure);

    /// <summary>Whoever leaves his team to play alone has left this room when the answer comes, and it is reported all the same.</summary>
    private void Request<TReply>(RpcRequestPlayerMessage<TReply> request, Action<TReply> onReply, string what, GroupInviteContextErrors failure)
        where TReply : RpcPlayerMessage => GameServerApi.Request(request).SetBlocking(true).Send(
            onReply,
            error =>
            {
                Log.Error($"{what}.exc: {error.Message}");
                _criticalMessage.OnNext(failure);
            });

    private void OnTeamChanged(PlayerMessage.TeamInviteChangeS2C message)
    {
        if (message.TeamDescriptor is not { } team)
            return;
        GameMode = team.GameMode;
        GroupName = team.State == TeamInviteState.Ready ? team.Token ?? "" : "";
        GroupState = team.State;
        LeagueNumber = team.League;
        LeagueBonusPercent = BaseDataFacade.Instance.BattleRewardsDef.BonusPercentByLeague.GetClampedOrDefault(team.League);
        if (team.Members is { } members)
            UpdatePlayers([.. members.OfType<TeamMemberDto>().Where(static member => member.Profile is not null)], team.LeaderId);
        Log.Debug($"Team({team.Token}, {team.State}, {team.GameMode}, [{string.Join(", ", (team.Members ?? []).Select(static member => $"({member?.Profile?.Id}, {member?.Status})"))}])");
    }

    /// <summary>Who stays keeps his place, and whoever is new comes last.</summary>
    private void UpdatePlayers(TeamMemberDto[] members, long leaderId)
    {
        _isLeader = user.UserId == leaderId;
        var gone = new List<GroupByInvitationPlayerData>();
        foreach (var player in Players)
        {
            if (Array.Find(members, member => member.Profile!.Id == player.Id) is { } member)
                TryUpdate(player, member, leaderId);
            else
                gone.Add(player);
        }
        // Whoever hears of it already sees the others as they are now.
        foreach (var player in gone)
            Players.Remove(player);
        foreach (var member in members)
        {
            if (Players.Any(player => player.Id == member.Profile!.Id))
                continue;
            var player = new GroupByInvitationPlayerData();
            if (TryUpdate(player, member, leaderId))
                Players.Add(player);
        }
    }

    /// <summary>One whom this game can't show doesn't cost the others theirs.</summary>
    private bool TryUpdate(GroupByInvitationPlayerData player, TeamMemberDto member, long leaderId)
    {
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

    /// <summary>There is no queue for a team.</summary>
    private void Start()
    {
        Log.Debug("Starting match!");
        IsStartingMatch = true;
        RoomController.RoomJoin(RoomTypeCode.Battle);
    }
}
