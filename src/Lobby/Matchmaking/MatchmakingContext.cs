/*
 * Keeps the list of players waiting for a match in step with the server and moves the player to
 * the battle when it starts. Queue messages go through UpdateQueue, which changes Players, then
 * emits the active boosters and sets the league values. The start message sets IsStartingMatch and
 * runs a countdown that ends by joining the battle room. Until then the player can return to the
 * lobby, and booster changes are sent as requests whose replies come back through an observable.
 */
using System.Collections.ObjectModel;
using Client.Widgets;
using Core.Collections;
using Core.Coroutines;
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;

namespace Lobby.Matchmaking;

/// <summary>A player in the queue.</summary>
/// <param name="Id">The id, which is negative for bots.</param>
/// <param name="Level">Counted from 1.</param>
public sealed record MatchmakingPlayerData(
    long Id,
    byte TeamId,
    bool IsCurrent,
    string Name,
    int Level,
    PlayerDescriptor PlayerDescriptor,
    int PedestalId,
    string PerkSlotIconName,
    UserBadgesEntry? Badges);

/// <summary>
/// PlayerId is the Id of the queue entry, so it can be matched with MatchmakingPlayerData.Id.
/// </summary>
public readonly record struct MatchmakingBattleBoosterUsedData(long PlayerId, BattleBoosterType BattleBoosterType);

/// <summary>The queue for a match, in which players can send stickers to each other.</summary>
public interface IMatchmakingContext : IReactiveObject<IMatchmakingContext>
{
    /// <summary>The seconds until the match is joined, once all players have been found.</summary>
    int Time { get; }

    int EstimatedTime { get; }

    int LeagueNumber { get; }

    int LeagueBonusPercent { get; }

    bool IsStartingMatch { get; }

    IObservable<MatchmakingStickerShowData> StickerShown { get; }

    /// <summary>The players in the order of their arrival.</summary>
    ObservableCollection<MatchmakingPlayerData> Players { get; }

    ObservableCollection<MatchmakingStickerData> Stickers { get; }

    /// <summary>Emits the active boosters of all players whenever the queue changes. Deactivated boosters aren't reported.</summary>
    IObservable<MatchmakingBattleBoosterUsedData> BattleBoosterUsed { get; }

    IReadOnlyDictionary<BattleBoosterType, int> BoosterBonusValues { get; }

    void ShowSticker(MatchmakingStickerCode stickerId);

    /// <summary>Returns to the lobby, unless the match is already starting.</summary>
    void CancelMatchMaking();

    /// <summary>Emits once whether the server has accepted the change.</summary>
    IObservable<bool> UseBattleBooster(BattleBoosterType boosterType, bool isActivate);

    GoodDef GetBattleBoosterGoodDef(BattleBoosterType boosterType);
}

public sealed partial class MatchmakingContext(
    ICoroutineManager coroutineManager, IGameServerApi gameServerApi, IRoomController roomController, IPrivateUserProfileData user, ILogger log)
    : StickerContextBase<IMatchmakingContext>(gameServerApi, roomController, log), IMatchmakingContext
{
    /// <summary>
    /// Marks the countdown as belonging to this context, so that OnDispose can stop it without
    /// touching other coroutines.
    /// </summary>
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private readonly ISubject<MatchmakingBattleBoosterUsedData> _battleBoosterUsed = RxExtensions.CreateSubject<MatchmakingBattleBoosterUsedData>();

    [Observable] public partial int Time { get; private set; }

    [Observable] public partial int EstimatedTime { get; private set; }

    [Observable] public partial int LeagueNumber { get; private set; }

    [Observable] public partial int LeagueBonusPercent { get; private set; }

    [Observable] public partial bool IsStartingMatch { get; private set; }

    public ObservableCollection<MatchmakingPlayerData> Players { get; } = [];

    public IObservable<MatchmakingBattleBoosterUsedData> BattleBoosterUsed => _battleBoosterUsed;

    public IReadOnlyDictionary<BattleBoosterType, int> BoosterBonusValues => BaseDataFacade.Instance.BattleBoosterModel.BonusValues;

    public void CancelMatchMaking()
    {
        // Once the countdown runs, a join to the lobby would compete with the join to the battle
        // at its end, so the call does nothing.
        if (!IsStartingMatch)
            RoomController.RoomJoin(RoomTypeCode.Meta);
    }

    /// <summary>
    /// A reply with status Ok emits true and one with another status emits false, each followed by
    /// completion. If the request itself fails, no value is emitted and the observable ends with
    /// the error, so subscribers need an error handler too.
    /// </summary>
    public IObservable<bool> UseBattleBooster(BattleBoosterType boosterType, bool isActivate)
    {
        var result = RxExtensions.CreateSubject<bool>();
        var request = new PlayerMessage.BattleBoosterOperationC2S
        {
            BoosterType = boosterType,
            OperationCode = isActivate ? BattleBoosterOperationCode.Activate : BattleBoosterOperationCode.Deactivate,
        };
        // The request is bound to the context's disposables, so it doesn't outlive the queue.
        GameServerApi.Request(request).Send(
            reply =>
            {
                result.OnNext(reply.Status == StatusCode.Ok);
                result.OnCompleted();
            },
            error =>
            {
                Log.Error("Unable to change a booster", error);
                result.OnError(error);
            })?.AddTo(CompositeDisposable!);
        return result;
    }

    /// <summary>
    /// Goes from the booster type to the id of its good, and from there to the good in the shop.
    /// Both steps use indexers, so the type must have an entry in each table.
    /// </summary>
    public GoodDef GetBattleBoosterGoodDef(BattleBoosterType boosterType) =>
        BaseDataFacade.Instance.Shop.Goods[BaseDataFacade.Instance.BattleBoosterModel.BoosterGoodIdsForMatchmaking[boosterType]];

    protected override void OnInitialize()
    {
        base.OnInitialize();
        GameServerApi.Subscribe<PlayerMessage.MatchMakingQueueChangedS2C>(UpdateQueue).AddTo(CompositeDisposable!);
        GameServerApi.Subscribe<PlayerMessage.StartMatchS2C>(_ => Start()).AddTo(CompositeDisposable!);
    }

    protected override void OnDispose()
    {
        // The countdown is stopped first, as it would otherwise go on and join the battle room
        // after the context is gone.
        coroutineManager.KillCoroutines(_coroutineTag);
        Players.Clear();
        _battleBoosterUsed.Dispose();
        base.OnDispose();
    }

    /// <summary>Applies the new list of all waiting players. Those who were already in the queue keep their data.</summary>
    private void UpdateQueue(PlayerMessage.MatchMakingQueueChangedS2C message)
    {
        // A missing list counts as empty, which removes all players, and OfType drops null entries
        // so that the loops below can read each entry.
        UserProfileBattleEntry[] entries = [.. (message.Players ?? []).OfType<UserProfileBattleEntry>()];
        Log.Debug($"MatchMaking Queue Changed. Length: {entries.Length}");
        // ToArray finishes the query before anything is removed, because changing Players while it
        // is enumerated would throw.
        foreach (var removedPlayer in Players.Where(player => !Array.Exists(entries, entry => entry.Id == player.Id)).ToArray())
            Players.Remove(removedPlayer);
        foreach (var entry in entries)
        {
            // New players are added at the end, which keeps the order of arrival. If players 1 and
            // 2 wait and the message lists 3 and 2, player 1 is removed and 3 is added, giving 2,
            // 3. A player that Describe rejects isn't added and is tried again with the next
            // message.
            if (Players.All(player => player.Id != entry.Id) && Describe(entry) is { } player)
                Players.Add(player);
        }
        // Runs after the list is updated, so that a subscriber can look up the booster's player in
        // Players. Boosters are emitted again with each message, even if unchanged, so handlers
        // must accept repeats.
        foreach (var entry in entries)
        {
            foreach (var booster in entry.Boosters ?? [])
                _battleBoosterUsed.OnNext(new MatchmakingBattleBoosterUsedData(entry.Id, booster));
        }
        LeagueNumber = message.League;
        LeagueBonusPercent = BaseDataFacade.Instance.BattleRewardsDef.BonusPercentByLeague.GetClampedOrDefault(message.League);
    }

    /// <summary>Returns null if the definitions don't contain the player's skin, so that the others can still be shown.</summary>
    private MatchmakingPlayerData? Describe(UserProfileBattleEntry entry)
    {
        // An entry without a character is rejected as well, since the fields below are read from
        // it.
        if (entry.Character is not { } character || !BaseDataFacade.Instance.InventoryModel.CharacterSkinDefs.ContainsKey(character.Skin))
        {
            Log.Warn($"{entry.Id} can't be shown in the queue");
            return null;
        }
        // Levels in the profile start at 0, so 1 is added for display: level 0 is shown as 1.
        return new MatchmakingPlayerData(
            entry.Id,
            entry.TeamId,
            entry.Id == user.UserId,
            entry.Name ?? "",
            character.Level + 1,
            PlayerDescriptor.FromSkinId(character.Skin),
            character.Pedestal,
            $"Perks-icon_perk_{character.Perk}",
            entry.Badges);
    }

    private void Start()
    {
        Log.Debug("Starting match!");
        // Set before the countdown starts, so that cancelling is already blocked when the first
        // second is shown.
        IsStartingMatch = true;
        coroutineManager.RunCoroutine(CountDown(), _coroutineTag);
    }

    private IEnumerator<YieldData> CountDown()
    {
        // A delay of 3 sets Time to 3, 2 and 1 with a wait after each, then to 0, and joins the
        // battle. Without a room, or with a descriptor of another kind, the delay is 0 and the
        // battle is joined without waiting.
        for (var left = (Room?.BaseDescriptor as RoomExtendDescriptor.MatchMaking)?.MatchmakingDelay ?? 0; left >= 1; left--)
        {
            Time = left;
            yield return 1f;
        }
        Time = 0;
        RoomController.RoomJoin(RoomTypeCode.Battle);
    }
}
