/*
 * Turns game mode requests into server messages and offers the server's modes as a dictionary.
 * Each request method passes Ask a message and a function that converts the reply, in which
 * missing lists become empty ones. ZoviGameModes needs no request: it follows the server state
 * from OnInitialize on, and is empty before that.
 */
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Modes;

namespace Lobby.GameModes;

/// <summary>The game modes of the server, and requests about them. Each request yields one result or one error.</summary>
public interface IZoviModeContext : IReactiveObject<IZoviModeContext>, ICommunicationContext
{
    /// <summary>The server's regular modes, including those that the player can't choose now.</summary>
    IReadOnlyDictionary<GameModeCode, ZoviGameModeDto> ZoviGameModes { get; }

    IObservable<(IReadOnlyList<GameModeSlotDto> Slots, StuffRewardDescription? ClickReward)> RefreshGameModeSlots();

    IObservable<StatusCode> SelectGameMode(GameModeCode gameMode);

    IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards, DateTime UpdatedExpire)> ClaimSlotRewards(int slotIndex);
}

public sealed partial class ZoviModeContext(
    IGameServerApi gameServerApi, IRoomController roomController, IGameServerState serverState, ILogger log)
    : ContextBase<IZoviModeContext>(gameServerApi, roomController, log), IZoviModeContext
{
    [Observable]
    public partial IReadOnlyDictionary<GameModeCode, ZoviGameModeDto> ZoviGameModes { get; private set; } =
        new Dictionary<GameModeCode, ZoviGameModeDto>();

    /// <summary>
    /// A null array gives an empty list, and OfType drops null entries, so callers needn't check
    /// for either. GameModeController also calls this when its timer expires, without any action by
    /// the player, and the request is sent as non-blocking.
    /// </summary>
    public IObservable<(IReadOnlyList<GameModeSlotDto> Slots, StuffRewardDescription? ClickReward)> RefreshGameModeSlots() => Ask(
        new PlayerMessage.RefreshGmSlotsC2S { SendProfile = true },
        static reply => ((IReadOnlyList<GameModeSlotDto>)[.. (reply.GameModeSlots ?? []).OfType<GameModeSlotDto>()], reply.ClickReward),
        isBlocking: false);

    public IObservable<StatusCode> SelectGameMode(GameModeCode gameMode) =>
        Ask(new PlayerMessage.ChangeGameModeC2S { GameMode = gameMode }, static reply => reply.Status);

    public IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards, DateTime UpdatedExpire)> ClaimSlotRewards(int slotIndex) => Ask(
        new PlayerMessage.ClaimGmSlotRewardC2S { SlotIndex = slotIndex },
        static reply => (
            reply.Status, (IReadOnlyList<StuffRewardDescription>)[.. (reply.Rewards ?? []).OfType<StuffRewardDescription>()], reply.UpdatedExpire));

    /// <summary>
    /// ToDictionary throws on a repeated key, so DistinctBy comes first: of two entries with the
    /// same mode, the first is kept and the second dropped. StartWith takes over the modes that the
    /// server state already holds.
    /// </summary>
    protected override void OnInitialize() =>
        serverState.When(state => state.ZoviGameModes).StartWith(serverState.ZoviGameModes)
            .Subscribe(modes => ZoviGameModes = modes.DistinctBy(static mode => mode.Mode).ToDictionary(static mode => mode.Mode))
            .AddTo(CompositeDisposable!);
}
