/*
 * Keeps the state of the waiting queue before a match: player slots, stickers, boosters and
 * countdown. QueueModel copies values from the room's matchmaking context, answers its player,
 * sticker and booster events, and leaves the creation and filling of slots to the derived class.
 * MatchmakingModel has one row of four slots and sorts it, while CoopMatchmakingModel has two
 * slots per team and holds players back until the own team is known. Slots are created once during
 * initialization, before any player is added, and are then reused: Show fills a free one and Clear
 * frees it again.
 */
using System.Collections.Specialized;
using Client.Events.Analytics;
using Client.Profile.Badges;
using Client.Widgets;
using Core.Coroutines;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Badges;

namespace Lobby.Matchmaking;

/// <summary>A slot in the queue, with or without a player.</summary>
public sealed partial class MatchmakingPlayerModel(ISubModelFactory subModelFactory, ILogger log)
    : ModelWithSubModelBase<MatchmakingPlayerModel>(subModelFactory, log), IStickerCard
{
    private const string IdleAnimation = "start_menu_idle_2";

    /// <summary>
    /// Clear does not reset the id, so a free slot can still carry that of its last player. Check
    /// IsPlaceholder before matching a slot by id.
    /// </summary>
    public long Id { get; private set; }

    [Observable] public partial string Name { get; private set; } = "";

    [Observable] public partial int Level { get; private set; }

    [Observable] public partial bool IsPlaceholder { get; private set; }

    [Observable] public partial bool IsCurrent { get; private set; }

    /// <summary>Whether this is the own player or a teammate.</summary>
    [Observable] public partial bool IsOnOwnSide { get; private set; }

    [Observable] public partial bool LooksLeft { get; set; }

    [Observable] public partial PlayerDescriptor? PlayerDescriptor { get; private set; }

    [Observable] public partial string PlayerAnimationName { get; private set; } = "";

    [Observable] public partial int PedestalId { get; private set; }

    [Observable] public partial string? PerkSlotIconName { get; private set; }

    /// <summary>The position of the card in its row, counted from 0. Not used with teams.</summary>
    [Observable] public partial int SortIndex { get; set; }

    [Observable] public partial bool IsMatchStarting { get; set; }

    /// <summary>
    /// Set by ShowSticker and taken back by the card when its bubble calls back. While it is true
    /// on the own slot, OnStickerClick refuses another sticker.
    /// </summary>
    [Observable] public partial bool StickerShown { get; set; }

    [Observable] public partial string StickerAnimationName { get; private set; } = "";

    [Observable] public partial string StickerSkinName { get; private set; } = "";

    [Observable] public partial bool HasPercentBooster { get; private set; }

    [Observable] public partial int BattleBoosterPercentValue { get; private set; }

    [Observable] public partial bool HasInsuranceBooster { get; private set; }

    [Observable] public partial bool IsVipPassActive { get; private set; }

    /// <summary>
    /// Created in OnInitialize. Show and Clear both use it without a null check, so a slot has to
    /// be initialized before either is called.
    /// </summary>
    [Observable] public partial UserBadgesSubModel? UserBadges { get; private set; }

    /// <summary>
    /// Fills the slot with a player. Both queues pick a placeholder for this, which Clear has left
    /// without boosters, so the booster flags are not touched here.
    /// </summary>
    public void Show(MatchmakingPlayerData player, bool isOnOwnSide)
    {
        ArgumentNullException.ThrowIfNull(player);
        Id = player.Id;
        Name = player.Name;
        Level = player.Level;
        IsPlaceholder = false;
        PlayerDescriptor = player.PlayerDescriptor;
        PlayerAnimationName = IdleAnimation;
        IsCurrent = player.IsCurrent;
        IsOnOwnSide = isOnOwnSide;
        PedestalId = player.PedestalId;
        PerkSlotIconName = player.PerkSlotIconName;
        UserBadges!.UpdateUserBadgesInfo(player.Badges);
        // A player without badges counts as having no VIP pass, because the comparison with true
        // turns null into false.
        IsVipPassActive = player.Badges?.Flags.HasFlag(UserBadgesFlags.VipPass) == true;
    }

    /// <summary>
    /// Frees the slot and numbers it. The index counts from 0 but the name from 1, so index 2 gives
    /// "{{MATCHMAKING_PLAYER}} 3" and SortIndex 2. Id, Level, LooksLeft and IsOnOwnSide keep their
    /// values.
    /// </summary>
    public void Clear(int index)
    {
        IsCurrent = false;
        IsPlaceholder = true;
        IsMatchStarting = false;
        // The card localizes the key in braces.
        Name = $"{{{{MATCHMAKING_PLAYER}}}} {index + 1}";
        SortIndex = index;
        PlayerDescriptor = null;
        PlayerAnimationName = "";
        PedestalId = 0;
        PerkSlotIconName = null;
        HasInsuranceBooster = false;
        HasPercentBooster = false;
        BattleBoosterPercentValue = 0;
        IsVipPassActive = false;
        UserBadges!.Reset();
    }

    public void ShowSticker(MatchmakingStickerData sticker)
    {
        // Reset first, so that the same sticker is animated again.
        StickerAnimationName = "";
        StickerAnimationName = sticker.Animation;
        StickerSkinName = sticker.Skin;
        // Set last, because the card reacts to this flag and the animation and skin must be in
        // place by then.
        StickerShown = true;
    }

    /// <summary>
    /// Adds a booster to those already shown. The bonus is stored for a percent booster and ignored
    /// for others.
    /// </summary>
    public void ShowBooster(BattleBoosterType booster, int bonus)
    {
        if (booster.IsKroblePercent())
            (HasPercentBooster, BattleBoosterPercentValue) = (true, bonus);
        // The flag is or-ed, so a percent booster that arrives after an insurance one does not
        // switch the insurance off. Clear is what resets it.
        HasInsuranceBooster |= booster.IsInsurance();
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        UserBadges = CreateSubModel<UserBadgesSubModel>();
        // Ties the badges to the slot, so that they are disposed together with its other
        // subscriptions.
        CompositeDisposable.Add(UserBadges);
    }
}

/// <summary>The queue for a match with its players, stickers and boosters. Derived classes arrange the players.</summary>
public abstract partial class QueueModel<TSelf>(
    ICoroutineManager coroutineManager,
    IRoomController roomController,
    IUserProfileController profile,
    ModelCollection<MatchmakingStickerModel> stickers,
    ModelCollection<MatchmakingBattleBoosterModel> battleBoosters,
    ILogger log) : ModelBase<TSelf>(log)
    where TSelf : class, IModel<TSelf>
{
    private const float SecondsBetweenStickers = 3f;

    /// <summary>
    /// Marks the delayed calls of this queue, so that OnDispose can stop them without touching
    /// those of others.
    /// </summary>
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    /// <summary>
    /// Null until OnInitialize has fetched it from the room. Methods that forward requests, such as
    /// CancelMatchmaking, must not run before that.
    /// </summary>
    private IMatchmakingContext _context = null!;

    [Observable] public partial GameModeCode GameMode { get; private set; }

    [Observable] public partial bool IsMatchStarting { get; private set; }

    /// <summary>The seconds left until the match is joined.</summary>
    [Observable] public partial int ElapsedTime { get; private set; }

    [Observable] public partial int EstimatedTime { get; private set; }

    [Observable] public partial int LeagueLevel { get; private set; }

    [Observable] public partial int LeagueBonusPercent { get; private set; }

    /// <summary>
    /// False for SecondsBetweenStickers after the own player has sent a sticker, and until the
    /// stickers have been loaded.
    /// </summary>
    [Observable] public partial bool IsStickerAvailable { get; private set; }

    [Observable] public partial bool IsOnboardInProgress { get; private set; }

    public bool IsBattleBoostersAvailable => !IsOnboardInProgress;

    /// <summary>The player's diamonds when the queue opened, minus the prices of the boosters bought here.</summary>
    [Observable] public partial int HardCurrency { get; private set; }

    /// <summary>
    /// True from the moment a booster is requested until the answer or an error arrives. The screen
    /// blocks its back button meanwhile.
    /// </summary>
    [Observable] public partial bool IsPendingActivationOfBattleBooster { get; private set; }

    public ModelCollection<MatchmakingStickerModel> Stickers => stickers;

    public ModelCollection<MatchmakingBattleBoosterModel> BattleBoosters => battleBoosters;

    /// <summary>All places, including the free ones.</summary>
    public abstract IEnumerable<MatchmakingPlayerModel> AllPlayers { get; }

    public void CancelMatchmaking()
    {
        Log.Debug("Cancel matchmaking!");
        _context.CancelMatchMaking();
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Requires a current room that offers a matchmaking context; neither is checked.
        _context = roomController.Room!.RequestContext<IMatchmakingContext>()!;
        GameMode = roomController.Room.GameMode;
        CompositeDisposable.Follow(_context, context => context.IsStartingMatch, SetMatchStarting);
        CompositeDisposable.Follow(_context, context => context.Time, time => ElapsedTime = time);
        CompositeDisposable.Follow(_context, context => context.EstimatedTime, time => EstimatedTime = time);
        CompositeDisposable.Follow(_context, context => context.LeagueNumber, league => LeagueLevel = league);
        CompositeDisposable.Follow(_context, context => context.LeagueBonusPercent, percent => LeagueBonusPercent = percent);
        // The slots must exist before players are added, since AddPlayers looks for free slots and
        // creates none.
        CreateSlots();
        _context.Players.CollectionChanged += OnPlayersChanged;
        // Players who joined before the subscription raise no change event, so the present ones
        // are added from a copy of the list.
        AddPlayers([.. _context.Players]);
        foreach (var sticker in _context.Stickers)
        {
            stickers.AddNew(sticker, static (data, model) => model.InitializeFromData(data))
                .StickerClickCommand.Subscribe(OnStickerClick).AddTo(CompositeDisposable);
        }
        // Stickers reported by the context take the same path to the slots as the own ones in
        // OnStickerClick.
        _context.StickerShown.Subscribe(sticker => AllPlayers.ShowSticker(_context.Stickers, sticker.PlayerId, sticker.StickerId)).AddTo(CompositeDisposable);
        IsStickerAvailable = true;
        CompositeDisposable.Follow(profile, profile => profile.IsOnboardInProgress, isInProgress => IsOnboardInProgress = isInProgress);
        // Read once and not followed. From here on Activate and Deactivate keep the amount up to
        // date. It has to be set before the boosters are built, because their prices are compared
        // with it.
        HardCurrency = profile.Resources.GetValueOrDefault(ResourceType.GoldKrobles);
        CompositeDisposable.Follow(profile, profile => profile.CurrentGameMode, UpdateBattleBoosters);
        _context.BattleBoosterUsed.Subscribe(OnBattleBoosterUsed).AddTo(CompositeDisposable);
    }

    protected override void OnDispose()
    {
        Log.Info("Dispose Matchmaking model!");
        // Stops the pending delay from OnStickerClick, which would otherwise set a property of a
        // disposed model.
        coroutineManager.KillCoroutines(_coroutineTag);
        // This is a plain event handler that is not part of CompositeDisposable, so it has to be
        // removed by hand.
        _context.Players.CollectionChanged -= OnPlayersChanged;
        stickers.Clear();
        battleBoosters.Clear();
        base.OnDispose();
    }

    /// <summary>
    /// Adds one free slot and returns it for further setup. Initialize has to come before Clear,
    /// because Clear resets the badges that Initialize creates.
    /// </summary>
    protected static MatchmakingPlayerModel AddSlot(ModelCollection<MatchmakingPlayerModel> slots, int index) => slots.AddNew(index, static (index, slot) =>
    {
        slot.Initialize();
        slot.Clear(index);
    });

    protected abstract void CreateSlots();

    /// <summary>
    /// Gets the players present at the start, and later the new ones of each change. The list is
    /// empty when a change only removes players.
    /// </summary>
    protected abstract void AddPlayers(IReadOnlyList<MatchmakingPlayerData> players);

    /// <summary>Called when a player has left and the slot has been cleared.</summary>
    protected abstract void OnPlayerLeft(MatchmakingPlayerData player);

    /// <summary>
    /// Applies one change of the player list. Either item list of the event can be null, which is
    /// treated as empty.
    /// </summary>
    private void OnPlayersChanged(object? sender, NotifyCollectionChangedEventArgs change)
    {
        AddPlayers([.. change.NewItems?.OfType<MatchmakingPlayerData>() ?? []]);
        foreach (var player in change.OldItems?.OfType<MatchmakingPlayerData>() ?? [])
        {
            // Free slots are skipped because they may still hold the id of a player who left
            // earlier. Index 0 is provisional: in the queue without teams, Sort assigns the final
            // one right after.
            AllPlayers.FirstOrDefault(slot => !slot.IsPlaceholder && slot.Id == player.Id)?.Clear(0);
            // Called even if no slot matched, since in the team queue the player may still be
            // waiting for a place.
            OnPlayerLeft(player);
        }
    }

    private void SetMatchStarting(bool isStarting)
    {
        if (isStarting)
            new GameEventMatchIsStarting(AllPlayers.Count(static player => player.Id >= 0), AllPlayers.Count(static player => player.Id < 0)).Publish();
        foreach (var player in AllPlayers)
            player.IsMatchStarting = isStarting;
        // Set after the slots, so that whoever reacts to this property finds all cards already
        // switched.
        IsMatchStarting = isStarting;
    }

    private void OnStickerClick(MatchmakingStickerModel sticker)
    {
        // Ignores the click during the pause, while the own slot is still showing a sticker, or
        // when the own player has no slot yet. The negated pattern covers the missing slot too.
        if (!IsStickerAvailable || AllPlayers.FirstOrDefault(static player => player.IsCurrent) is not { StickerShown: false } ownPlayer)
            return;
        IsStickerAvailable = false;
        // Shows the sticker at once, without waiting for the context, which is told last.
        AllPlayers.ShowSticker(_context.Stickers, ownPlayer.Id, sticker.Id);
        coroutineManager.ExecuteWithDelay(() => IsStickerAvailable = true, SecondsBetweenStickers, _coroutineTag);
        _context.ShowSticker(sticker.Id);
    }

    /// <summary>
    /// Shows a used booster on the card of the player who used it. A type without an entry in
    /// BoosterBonusValues gets a bonus of 0.
    /// </summary>
    private void OnBattleBoosterUsed(MatchmakingBattleBoosterUsedData used)
    {
        foreach (var player in AllPlayers.Where(player => !player.IsPlaceholder && player.Id == used.PlayerId))
            player.ShowBooster(used.BattleBoosterType, _context.BoosterBonusValues.GetValueOrDefault(used.BattleBoosterType));
    }

    /// <summary>
    /// Builds the booster list anew for a game mode. Each entry starts with the owned amount from
    /// the profile, 0 if there is none, and with whether it is already active.
    /// </summary>
    private void UpdateBattleBoosters(GameModeCode mode)
    {
        battleBoosters.Clear();
        foreach (var type in BaseDataFacade.Instance.BattleBoosterModel.GetValidBoostersForGameMode(mode))
        {
            var data = new MatchmakingBattleBoosterData(
                type, profile.Resources.GetValueOrDefault(type.ConvertToResourceType()), profile.ActiveBattleBoosters.Contains(type));
            battleBoosters.AddNew(data, (data, model) => model.InitializeFromData(data, _context.GetBattleBoosterGoodDef(data.BattleBoosterType)))
                .ActivateRequest.Subscribe(OnActivateBattleBooster).AddTo(CompositeDisposable);
        }
        UpdateNotEnoughResources();
    }

    private void UpdateNotEnoughResources()
    {
        // Having exactly the price is enough: with 50 diamonds a booster for 50 stays affordable
        // and one for 51 does not.
        foreach (var booster in battleBoosters)
            booster.NotEnoughResources = HardCurrency < booster.Price;
    }

    /// <summary>
    /// Asks the context to switch a booster on or off. State, stock and diamonds change only after
    /// it has agreed; a refusal or an error is just reported.
    /// </summary>
    private void OnActivateBattleBooster((MatchmakingBattleBoosterModel Booster, bool IsActivate) request)
    {
        SetPendingBattleBoosters(true);
        _context.UseBattleBooster(request.Booster.BattleBoosterType, request.IsActivate).Subscribe(
            isAgreed =>
            {
                // All boosters are released before the answer is evaluated, so a refusal leaves
                // them usable.
                SetPendingBattleBoosters(false);
                if (!isAgreed)
                    Report(request.Booster, "ServerError");
                else if (request.IsActivate)
                    Activate(request.Booster);
                else
                    Deactivate(request.Booster);
            },
            _ =>
            {
                SetPendingBattleBoosters(false);
                Report(request.Booster, "Unknown");
            }).AddTo(CompositeDisposable);
    }

    /// <summary>Reports a failed request to analytics. The booster keeps its state.</summary>
    private static void Report(MatchmakingBattleBoosterModel booster, string error) =>
        new GameEventLobbyItemBuyClickError(booster.GoodDef!.Id, error).Publish();

    private void SetPendingBattleBoosters(bool isPending)
    {
        IsPendingActivationOfBattleBooster = isPending;
        foreach (var booster in battleBoosters)
            booster.Pending = isPending;
    }

    /// <summary>
    /// Books an agreed activation. An owned booster is used up before diamonds are spent: with 100
    /// diamonds and a price of 30, a stock of 2 becomes 1, while a stock of 0 leaves 70 diamonds.
    /// </summary>
    private void Activate(MatchmakingBattleBoosterModel booster)
    {
        booster.ChangeState(MatchmakingBattleBoosterModel.State.Activated);
        if (booster.AvailableCount < 1)
            HardCurrency -= booster.Price;
        else
            booster.SetAvailableCount(booster.AvailableCount - 1);
        // Keeps at most one booster of a group active. Another active one of the same group goes
        // back to idle and its stock grows by one.
        foreach (var other in battleBoosters)
        {
            if (other == booster || other.CurrentState != MatchmakingBattleBoosterModel.State.Activated
                || !other.BattleBoosterType.IsSameBoosterGroup(booster.BattleBoosterType))
                continue;
            other.ChangeState(MatchmakingBattleBoosterModel.State.Idle);
            other.SetAvailableCount(other.AvailableCount + 1);
        }
        // Needed after each booking, because the changed amount of diamonds can make other
        // boosters affordable or too expensive.
        UpdateNotEnoughResources();
        GameEventEx.GameEventLobbyItemBuyClick(booster.GoodDef!).Publish();
    }

    /// <summary>
    /// Books an agreed deactivation as the reverse of Activate. A booster bought here returns its
    /// price, so 70 diamonds and a price of 30 make 100 again; an owned one returns to the stock.
    /// </summary>
    private void Deactivate(MatchmakingBattleBoosterModel booster)
    {
        booster.ChangeState(MatchmakingBattleBoosterModel.State.Idle);
        if (WasBoughtInMatchMaking(booster))
        {
            HardCurrency += booster.Price;
            booster.SetAvailableCount(0);
        }
        else
            booster.SetAvailableCount(booster.AvailableCount + 1);
        UpdateNotEnoughResources();
    }

    /// <summary>
    /// Asks the profile, since AvailableCount cannot tell: it is 0 both after a purchase and after
    /// using the last owned booster. With 1 in the profile the booster was owned, with 0 it was
    /// bought.
    /// </summary>
    private bool WasBoughtInMatchMaking(MatchmakingBattleBoosterModel booster) =>
        profile.Resources.GetValueOrDefault(booster.BattleBoosterType.ConvertToResourceType()) < 1;
}

/// <summary>The queue for modes without teams.</summary>
public sealed partial class MatchmakingModel(
    ICoroutineManager coroutineManager,
    IRoomController roomController,
    IUserProfileController profile,
    ModelCollection<MatchmakingPlayerModel> players,
    ModelCollection<MatchmakingStickerModel> stickers,
    ModelCollection<MatchmakingBattleBoosterModel> battleBoosters,
    ILogger log) : QueueModel<MatchmakingModel>(coroutineManager, roomController, profile, stickers, battleBoosters, log)
{
    /// <summary>
    /// The number of slots, from which Sort also derives the indexes of the free ones. Players
    /// beyond it find no slot and are not shown.
    /// </summary>
    private const int MaxPlayersInMatchmaking = 4;

    public ModelCollection<MatchmakingPlayerModel> Players => players;

    public override IEnumerable<MatchmakingPlayerModel> AllPlayers => players;

    protected override void CreateSlots()
    {
        for (var i = 0; i < MaxPlayersInMatchmaking; i++)
            AddSlot(players, i);
    }

    protected override void AddPlayers(IReadOnlyList<MatchmakingPlayerData> players)
    {
        // Slots fill from the end of the collection, which Sort and the order of the level
        // animation rely on. Without teams, only the own player counts as the own side. The
        // parameter hides the slot collection of the same name, hence the property.
        foreach (var player in players)
            Players.LastOrDefault(static slot => slot.IsPlaceholder)?.Show(player, player.IsCurrent);
        Sort();
    }

    protected override void OnPlayerLeft(MatchmakingPlayerData player) => Sort();

    protected override void OnDispose()
    {
        // The base class comes first, as it detaches the handler that still works on the slots.
        base.OnDispose();
        players.Clear();
    }

    /// <summary>Moves the taken places before the free ones.</summary>
    private void Sort()
    {
        // Walks from the last slot to the first. Taken slots count up from 0 and free ones down
        // from 3. With players in slots 3 and 2, these get 0 and 1, slot 1 gets 3 and slot 0 gets
        // 2, so every index occurs once.
        var (taken, free) = (0, 0);
        foreach (var slot in players.Reverse())
        {
            if (slot.IsPlaceholder)
                slot.Clear(MaxPlayersInMatchmaking - 1 - free++);
            else
                slot.SortIndex = taken++;
        }
    }
}

/// <summary>The queue for modes with two teams.</summary>
public sealed partial class CoopMatchmakingModel(
    ICoroutineManager coroutineManager,
    IRoomController roomController,
    IUserProfileController profile,
    ModelCollection<MatchmakingPlayerModel> team,
    ModelCollection<MatchmakingPlayerModel> enemyTeam,
    ModelCollection<MatchmakingStickerModel> stickers,
    ModelCollection<MatchmakingBattleBoosterModel> battleBoosters,
    ILogger log) : QueueModel<CoopMatchmakingModel>(coroutineManager, roomController, profile, stickers, battleBoosters, log)
{
    /// <summary>
    /// Serves as the number of slots per team: each round of CreateSlots adds one to both sides,
    /// which makes four in all.
    /// </summary>
    private const int MaxTeamsInMatchmaking = 2;

    /// <summary>
    /// Players who arrived before the own team was known, in order of arrival.
    /// </summary>
    private readonly List<MatchmakingPlayerData> _waiting = [];
    /// <summary>
    /// Null until the own player arrives. It then stays fixed until disposal, even if players
    /// leave.
    /// </summary>
    private byte? _ownTeamId;

    public ModelCollection<MatchmakingPlayerModel> Team => team;

    public ModelCollection<MatchmakingPlayerModel> EnemyTeam => enemyTeam;

    public override IEnumerable<MatchmakingPlayerModel> AllPlayers => team.Concat(enemyTeam);

    protected override void CreateSlots()
    {
        for (var i = 0; i < MaxTeamsInMatchmaking; i++)
        {
            AddSlot(team, i);
            // Setting this once is enough, because neither Show nor Clear changes it.
            AddSlot(enemyTeam, i).LooksLeft = true;
        }
    }

    /// <summary>Adds players. They have to wait until the own player has arrived, since only then their sides are known.</summary>
    protected override void AddPlayers(IReadOnlyList<MatchmakingPlayerData> players)
    {
        foreach (var player in players)
        {
            _ownTeamId ??= player.IsCurrent ? player.TeamId : null;
            if (_ownTeamId is null)
            {
                _waiting.Add(player);
                continue;
            }
            // The own player is placed before those who waited and so gets the first slot of the
            // team. If A (team 1), the own player B (team 0) and C (team 1) arrive, A waits, B is
            // placed, A follows, and C is placed directly.
            Place(player);
            _waiting.ForEach(Place);
            _waiting.Clear();
        }
    }

    /// <summary>
    /// Drops a player who left before getting a slot; for the others there is nothing to remove.
    /// </summary>
    protected override void OnPlayerLeft(MatchmakingPlayerData player) => _waiting.Remove(player);

    protected override void OnDispose()
    {
        base.OnDispose();
        _ownTeamId = null;
        _waiting.Clear();
        team.Clear();
        enemyTeam.Clear();
    }

    /// <summary>
    /// Puts a player into the first free slot of their side. The own team must be known by now. If
    /// the side is full, the player is not shown.
    /// </summary>
    private void Place(MatchmakingPlayerData player)
    {
        var isOnOwnSide = player.TeamId == _ownTeamId;
        (isOnOwnSide ? team : enemyTeam).FirstOrDefault(static slot => slot.IsPlaceholder)?.Show(player, isOnOwnSide);
    }
}
