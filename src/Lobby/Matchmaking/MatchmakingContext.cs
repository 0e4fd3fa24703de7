using Client.App;
using Client.Server;
using Core.Coroutines;
using Core.Reactive;
using Core.Rx;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Lobby.Matchmaking;

/// <summary>Who waits for the match.</summary>
public interface IMatchmakingContext : IReactiveObject<IMatchmakingContext>
{
    IReadOnlyList<UserProfileBattleEntry> Players { get; }

    /// <summary>The match is full: it can't be left any more.</summary>
    bool IsStarting { get; }

    /// <summary>Back to the lobby.</summary>
    void Cancel();
}

public sealed partial class MatchmakingContext(
    IGameServerApi gameServerApi, IRoomController roomController, ICoroutineManager coroutineManager, ILogger log)
    : ContextBase<IMatchmakingContext>(gameServerApi, roomController, log), IMatchmakingContext
{
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();

    [Observable] public partial IReadOnlyList<UserProfileBattleEntry> Players { get; private set; } = [];

    [Observable] public partial bool IsStarting { get; private set; }

    public void Cancel()
    {
        if (!IsStarting)
            RoomController.RoomJoin(RoomTypeCode.Meta);
    }

    protected override void OnInitialize()
    {
        GameServerApi.Subscribe<PlayerMessage.MatchMakingQueueChangedS2C>(
            message => Players = [.. (message.Players ?? []).OfType<UserProfileBattleEntry>()]).AddTo(CompositeDisposable!);
        GameServerApi.Subscribe<PlayerMessage.StartMatchS2C>(_ => Start()).AddTo(CompositeDisposable!);
    }

    protected override void OnDispose() => coroutineManager.KillCoroutines(_coroutineTag);

    private void Start()
    {
        IsStarting = true;
        var delay = (Room?.BaseDescriptor as RoomExtendDescriptor.MatchMaking)?.MatchmakingDelay ?? 0;
        coroutineManager.ExecuteWithDelay(() => RoomController.RoomJoin(RoomTypeCode.Battle), Math.Max(0, delay), _coroutineTag);
    }
}
