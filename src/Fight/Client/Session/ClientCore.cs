using Core.Coroutines;
using Game.Client.Fight.Actors;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Fight.Actors;

namespace Game.Client.Fight;

/// <summary>What a client knows of a match before the server tells it anything.</summary>
public sealed class ClientMatchSetup
{
    /// <summary>The signed-in user.</summary>
    public required long UserId { get; init; }

    public required byte NetPlayerId { get; init; }

    /// <summary>The full id.</summary>
    public required int LocationId { get; init; }

    public GameModeConfigBase? Config { get; init; }

    /// <summary>Watched only: nobody is controlled.</summary>
    public bool IsReplay { get; init; }

    public byte ControlledNetId => IsReplay ? ClientStaticState.ObserverNetId : NetPlayerId;
}

/// <summary>A match core with everything that a client's side needs.</summary>
public sealed class ClientCore : IDisposable
{
    private readonly ClientZaridoroInstaller _installer = new();

    public ClientCore(ClientMatchSetup setup, ICoroutineManager coroutineManager)
    {
        ArgumentNullException.ThrowIfNull(setup);
        var netPlayers = new NetPlayerManager();
        netPlayers.CreateNetPlayer(setup.NetPlayerId, setup.UserId, true);
        netPlayers.CreateNetPlayer(NetPlayerManager.ServerNetPlayerId, 0, false);
        // Known to the core so that a full state can take away what has gone in the meantime.
        Core = new ZariDoro(netPlayers, EntityDtoConverter.ClientEntityTypesByCode.Values);
        var container = Core.Container;
        container.AddResolver(_ => coroutineManager);
        var state = new ClientStaticState(setup.ControlledNetId);
        container.AddResolver<IClientStaticState>(_ => state);
        container.Create<MatchStaticParameters>(parameters =>
        {
            parameters.LocationId = setup.LocationId;
            parameters.Config = setup.Config;
        });
        _installer.InjectIntoZariDoro(container, LogManager.GetLogger<ClientCore>());
        Core.LoopProvider.Init(TimeSpan.FromMilliseconds(GlobalConfiguration.Shared.TickDurationMs));
        EntityDtoConverter.RegisterEntityFactories(container);
    }

    public ZariDoro Core { get; }

    public void Dispose()
    {
        Core.GameNodeMemoryAllocationPool.Shrink();
        _installer.Dispose();
    }
}
