/*
 * Drives the screen of a team on top of the room's IGroupByInvitationContext. OnInitialize fetches
 * the contexts, mirrors their properties and creates a fixed set of slots. When the context's
 * Players change, slots are freed or filled, and UpdateSlots then refreshes the player's own role,
 * the order, the menus and the full flag. Commands go to the context, and most of their effects
 * come back through the followed properties. Rewards are recalculated as a whole when the
 * treasury, the licences, the modes or the team's mode change.
 */
using System.Collections.Specialized;
using Client.Widgets;
using Core.Coroutines;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Modes;
using Lobby.GameModes;
using Lobby.Treasury;

namespace Lobby.Teams;

/// <summary>The room of a team, with its members, their states and the game mode.</summary>
public sealed partial class GroupByInvitationModel(
    ICoroutineManager coroutineManager,
    IRoomController roomController,
    ModelCollection<GroupByInvitationPlayerModel> players,
    ModelCollection<MatchmakingStickerModel> stickers,
    ModelCollection<ZoviModeGroupInviteItemModel> locationModes,
    IUserProfileController profile,
    ITeamManager teamManager,
    IGameModeController gameModes,
    ILogger log) : ModelBase<GroupByInvitationModel>(log)
{
    /// <summary>
    /// The number of slots, which is fixed for the life of the model. Members beyond the fourth get
    /// no slot.
    /// </summary>
    private const int MaxPlayersInMatchmaking = 4;
    private const float SecondsBetweenStickers = 3f;

    /// <summary>
    /// Marks the delayed sticker action, so that OnDispose can stop it before it touches a disposed
    /// model.
    /// </summary>
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    /// <summary>
    /// Kept apart from CompositeDisposable because it is emptied and refilled whenever the slots
    /// change, while the other subscriptions last as long as the model.
    /// </summary>
    private readonly ICompositeDisposable _ownPlayerSubscriptions = RxExtensions.CreateCompositeDisposable();
    private ISubject<bool> _onGroupClosed = null!;
    private IGroupByInvitationContext _context = null!;
    /// <summary>
    /// Null if the room doesn't offer a treasury. The reward properties then keep their initial
    /// values.
    /// </summary>
    private ITreasuryContext? _treasury;
    private IZoviModeContext? _modes;

    [Observable] public partial string GroupName { get; private set; } = "";

    [Observable] public partial TeamInviteState GroupState { get; private set; }

    [Observable] public partial bool IsMatchStarting { get; private set; }

    [Observable] public partial int LeagueNumber { get; private set; }

    [Observable] public partial int LeagueBonusPercent { get; private set; }

    [Observable] public partial bool IsTeamMember { get; private set; }

    [Observable] public partial TeamInviteMemberStatus CurrentMemberStatus { get; private set; }

    [Observable] public partial bool IsCurrentPlayerLeader { get; private set; }

    [Observable] public partial bool IsTeamFull { get; private set; }

    [Observable] public partial bool IsStickerAvailable { get; private set; }

    /// <summary>The last error. Also notifies if the same error occurs again.</summary>
    public GroupInviteContextErrors CriticalMessage
    {
        get;
        private set
        {
            field = value;
            OnPropertyChanged();
        }
    }

    [Observable] public partial GameModeCode CurrentGameMode { get; private set; }

    [Observable] public partial int Krobles { get; private set; }

    [Observable] public partial int KroblesCapacity { get; private set; }

    [Observable] public partial int Bp { get; private set; }

    [Observable] public partial int BpCapacity { get; private set; }

    [Observable] public partial int SecondsToRefill { get; private set; }

    /// <summary>The number of available modes with increased rewards.</summary>
    [Observable] public partial int AmountOfMultiplesAvailable { get; private set; }

    [Observable] public partial IncreasedRewardLevel CurrentModeRewardLevel { get; private set; }

    public ModelCollection<GroupByInvitationPlayerModel> Players => players;

    public ModelCollection<MatchmakingStickerModel> Stickers => stickers;

    public ModelCollection<ZoviModeGroupInviteItemModel> LocationModes => locationModes;

    /// <summary>Emits when the player is no longer in a team: whether they were its leader.</summary>
    public IObservable<bool> OnGroupClosed => _onGroupClosed;

    public void CreateGroup() => _context.CreateGroup();

    public void JoinGroup(string name) => _context.JoinGroup(name);

    public void LeaveGroup() => _context.LeaveGroup();

    /// <summary>
    /// Any status other than ready turns into ready, including OffTeamScreen. The decision rests on
    /// the status last confirmed by the server, so a second click before the confirmation sends the
    /// same status again.
    /// </summary>
    public void GoToBattleToggle() => _context.SetCurrentPlayerStatus(
        CurrentMemberStatus == TeamInviteMemberStatus.OnTeamScreenReady
            ? TeamInviteMemberStatus.OnTeamScreenNotReady
            : TeamInviteMemberStatus.OnTeamScreenReady);

    /// <summary>Shows the other members that the player has left the team's screen.</summary>
    public void HandleClose()
    {
        // Says nothing for a team that isn't Ready, and leaves an Inactive player as they are.
        if (GroupState == TeamInviteState.Ready && CurrentMemberStatus != TeamInviteMemberStatus.Inactive)
            _context.SetCurrentPlayerStatus(TeamInviteMemberStatus.OffTeamScreen);
    }

    /// <summary>Shows the other members that the player has returned to the team's screen.</summary>
    public void ComeBack()
    {
        // Returns as not ready, so the player has to confirm again after an absence.
        if (IsTeamMember)
            _context.SetCurrentPlayerStatus(TeamInviteMemberStatus.OnTeamScreenNotReady);
    }

    protected override void OnInitialize()
    {
        // Must exist before GroupState is followed, because OnGroupState emits through it.
        _onGroupClosed = RxExtensions.CreateSubject<bool>();
        CompositeDisposable.Add(_ownPlayerSubscriptions);
        var room = roomController.Room ?? throw new InvalidOperationException("There is no room");
        _context = room.RequestContext<IGroupByInvitationContext>() ?? throw new InvalidOperationException("Teams are not available in this room");
        CompositeDisposable.Follow(_context, context => context.IsStartingMatch, isStarting => IsMatchStarting = isStarting);
        CompositeDisposable.Follow(_context, context => context.GroupName, name => GroupName = name);
        CompositeDisposable.Follow(_context, context => context.GroupState, OnGroupState);
        CompositeDisposable.Follow(_context, context => context.LeagueNumber, league => LeagueNumber = league);
        CompositeDisposable.Follow(_context, context => context.LeagueBonusPercent, percent => LeagueBonusPercent = percent);
        // A plain event, which CompositeDisposable doesn't cover. OnDispose has to remove the
        // handler itself.
        _context.Players.CollectionChanged += OnPlayersChanged;
        _context.StickerShown.Subscribe(sticker => players.ShowSticker(_context.Stickers, sticker.PlayerId, sticker.StickerId)).AddTo(CompositeDisposable);
        foreach (var sticker in _context.Stickers)
        {
            stickers.AddNew(sticker, static (data, model) => model.InitializeFromData(data))
                .StickerClickCommand.Subscribe(OnStickerClick).AddTo(CompositeDisposable);
        }
        CreateSlots();
        IsStickerAvailable = true;
        CompositeDisposable.Follow(profile, profile => profile.IsTeamMember, isMember => IsTeamMember = isMember);
        (_treasury, _modes) = (room.RequestContext<ITreasuryContext>(), room.RequestContext<IZoviModeContext>());
        // UpdateTreasury draws on several sources, so a change in any of those followed here runs
        // it again. The treasury and mode contexts have to be fetched before this point, since
        // without them it returns early or counts no modes.
        CompositeDisposable.Follow(profile, profile => profile.Treasury, _ => UpdateTreasury());
        CompositeDisposable.Follow(profile, profile => profile.Licences, _ => UpdateTreasury());
        CompositeDisposable.Follow(gameModes, modes => modes.AvailableGameModes, _ => UpdateTreasury());
        CompositeDisposable.Follow(_context, context => context.GameMode, mode =>
        {
            // Stored first, because UpdateTreasury reads CurrentGameMode to find the reward level.
            CurrentGameMode = mode;
            UpdateTreasury();
        });
        if (_modes is not null)
            CompositeDisposable.Follow(_modes, modes => modes.ZoviGameModes, _ => UpdateTreasury());
        if (_treasury is not null)
            CompositeDisposable.Follow(_treasury, treasury => treasury.SecondsToRefill, seconds => SecondsToRefill = seconds);
        CompositeDisposable.Follow(gameModes, modes => modes.GameModeSlots, ShowModes);
        _context.CriticalMessage.Subscribe(error => CriticalMessage = error).AddTo(CompositeDisposable);
        // Opening the screen counts as coming back to it. This relies on IsTeamMember, which is
        // followed above.
        if (IsTeamMember)
            _context.SetCurrentPlayerStatus(TeamInviteMemberStatus.OnTeamScreenNotReady);
        // Followed last, because an invitation can lead straight to JoinGroup. That may report an
        // error at once, so CriticalMessage has to be followed by then.
        CompositeDisposable.Follow(teamManager, manager => manager.ForceTeamInviteRequired, AcceptInvitation);
    }

    protected override void OnDispose()
    {
        Log.Info("Dispose Matchmaking model!");
        coroutineManager.KillCoroutines(_coroutineTag);
        // Detached before the slots are cleared, so that a later change of the team can't reach
        // this model.
        _context.Players.CollectionChanged -= OnPlayersChanged;
        players.Clear();
        stickers.Clear();
        locationModes.Clear();
    }

    private void CreateSlots()
    {
        for (var i = 0; i < MaxPlayersInMatchmaking; i++)
        {
            // A slot starts as a free place and is then taken over by the member at the same
            // position, if there is one. With two members, slots 0 and 1 show them and slots 2 and
            // 3 stay free.
            players.AddNew(i, (index, slot) =>
            {
                slot.Initialize();
                slot.PlaceholderState(index);
                if (_context.Players.ElementAtOrDefault(index) is { } member)
                    slot.PlayerState(member);
            });
        }
        UpdateSlots();
    }

    private void OnPlayersChanged(object? sender, NotifyCollectionChangedEventArgs change)
    {
        // When the whole list is cleared, the event doesn't contain the members.
        var slotsToClear = change.Action == NotifyCollectionChangedAction.Reset
            ? players.Where(static slot => !slot.IsPlaceholder)
            : (change.OldItems?.OfType<GroupByInvitationPlayerData>() ?? [])
                .Select(member => players.FirstOrDefault(slot => slot.Id == member.Id)).OfType<GroupByInvitationPlayerModel>();
        // The copy settles which slots to free before PlaceholderState changes the property that
        // the query tests. The 0 is temporary, since Sort passes a new number to the free slots.
        foreach (var slot in slotsToClear.ToArray())
            slot.PlaceholderState(0);
        // Runs after the freeing, so that a newcomer can take the slot of someone who left in the
        // same change. If no slot is free, the member is skipped.
        foreach (var member in change.NewItems?.OfType<GroupByInvitationPlayerData>() ?? [])
            players.LastOrDefault(static slot => slot.IsPlaceholder)?.PlayerState(member);
        UpdateSlots();
    }

    private void UpdateSlots()
    {
        // Comes first because it can change IsCurrentPlayerLeader, which the menus below depend
        // on.
        FollowOwnPlayer();
        Sort();
        foreach (var slot in players)
            slot.CalculateMenuAllowed(IsCurrentPlayerLeader);
        IsTeamFull = players.All(static slot => !slot.IsPlaceholder);
    }

    /// <summary>Sorts the leader first, then the other members, and then the free places.</summary>
    private void Sort()
    {
        // Numbers run from the last slot to the first, matching the way newcomers take the last
        // free slot. For free, free, B and the leader A, A gets 0, B gets 1, and the free slots
        // get 4 and 3. The loop walks over a copy, so changes to the slots can't disturb it.
        var (members, free) = (1, 0);
        foreach (var slot in players.Reverse().ToArray())
        {
            if (slot.IsLeader)
                slot.SortIndex = 0;
            else if (slot.IsPlaceholder)
                slot.PlaceholderState(players.Count - free++);
            else
                slot.SortIndex = members++;
        }
    }

    private void FollowOwnPlayer()
    {
        // Drops the previous slot, which may by now show somebody else. If the player has no slot,
        // the role and status keep their last values, so OnGroupState can still tell whether a
        // departed player was the leader.
        _ownPlayerSubscriptions.Clear();
        if (players.FirstOrDefault(static slot => slot.IsCurrent) is not { } ownPlayer)
            return;
        // Leadership can pass on without a change in the collection, so the menus are also
        // recalculated here and not just in UpdateSlots.
        _ownPlayerSubscriptions.Follow(ownPlayer, ownPlayer => ownPlayer.IsLeader, isLeader =>
        {
            IsCurrentPlayerLeader = isLeader;
            foreach (var slot in players)
                slot.CalculateMenuAllowed(isLeader);
        });
        _ownPlayerSubscriptions.Follow(ownPlayer, ownPlayer => ownPlayer.MemberStatus, status => CurrentMemberStatus = status);
    }

    private void OnStickerClick(MatchmakingStickerModel sticker)
    {
        // Ignores the click during the pause, without an own slot, or while the player's last
        // sticker is still visible.
        if (!IsStickerAvailable || players.FirstOrDefault(static slot => slot.IsCurrent) is not { StickerShown: false } ownPlayer)
            return;
        // Blocks further stickers for three seconds and shows this one locally before telling the
        // context, so the player sees it without waiting for the server.
        IsStickerAvailable = false;
        players.ShowSticker(_context.Stickers, ownPlayer.Id, sticker.Id);
        coroutineManager.ExecuteWithDelay(() => IsStickerAvailable = true, SecondsBetweenStickers, _coroutineTag);
        _context.ShowSticker(sticker.Id);
    }

    private void OnGroupState(TeamInviteState state)
    {
        // Reacts to the change into NullTeam and not to a repeat of it. The comparison needs the
        // old state, so GroupState is assigned at the end.
        if (state == TeamInviteState.NullTeam && state != GroupState)
        {
            _onGroupClosed.OnNext(IsCurrentPlayerLeader);
            // The team is gone but the profile still counts the player as a member, so the server
            // is asked to check.
            if (IsTeamMember)
                _context.CheckIsTeamMemberStatus();
        }
        GroupState = state;
    }

    private void UpdateTreasury()
    {
        // Leaves the old values in place if data is missing or the level has no definition. Levels
        // are counted from 0: with 10 of them, 9 is the last one accepted.
        if (_treasury?.TreasuryDef is not { } definition || profile.Treasury is not { } entry || entry.Level >= definition.Levels.Count)
            return;
        (Krobles, KroblesCapacity, _, Bp, BpCapacity, _) = definition.GetSums(entry, profile.Licences.HasLicence(LicenceFlags.RoleVipPass));
        // Counts the modes that are visible, currently available and marked true in the player's
        // entry. A mode missing from the entry counts as false, and without a mode context the
        // result is 0.
        AmountOfMultiplesAvailable = _modes?.ZoviGameModes.Values
            .Count(mode => !mode.IsHidden && gameModes.AvailableGameModes.Contains(mode.Mode) && entry.GameModes.GetValueOrDefault(mode.Mode)) ?? 0;
        CurrentModeRewardLevel = definition.GetRewardLevel(entry, CurrentGameMode);
    }

    private void ShowModes(IReadOnlyList<GameModeSlotDto> slots)
    {
        // Rebuilt from scratch for a new set of slots, without those that currently hold DevMode.
        locationModes.Clear();
        locationModes.AddRange(
            slots.Where(static slot => slot.CurrentGameMode != GameModeCode.DevMode), static (slot, model) => model.InitializeFromData(slot));
    }

    private void AcceptInvitation(bool isRequired)
    {
        if (!isRequired)
            return;
        // Read before Reset, which may discard it. Resetting before the join uses the invitation
        // up even if joining fails, and also when there is no code to join with.
        var code = teamManager.UserAcceptedTeamCode;
        teamManager.Reset();
        if (!string.IsNullOrEmpty(code))
            _context.JoinGroup(code);
    }
}
