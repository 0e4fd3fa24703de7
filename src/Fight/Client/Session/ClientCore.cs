using Core.Coroutines;
using Game.Client.Fight.Actors;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.Input;

namespace Game.Client.Fight;

/// <summary>What a client knows about a match before the server has sent anything.</summary>
public sealed class ClientMatchSetup
{
    public required long UserId { get; init; }

    public required byte NetPlayerId { get; init; }

    /// <summary>The full location id: the id of the arena times 100, plus the number of the sublocation.</summary>
    public required int LocationId { get; init; }

    public GameModeConfigBase? Config { get; init; }

    /// <summary>Whether the match is only watched, so that no player is controlled.</summary>
    public bool IsReplay { get; init; }

    /// <summary>Whether this is a tutorial match, whose script enables and disables the sticks.</summary>
    public bool IsScripted { get; init; }

    public byte ControlledNetId => IsReplay ? ClientStaticState.ObserverNetId : NetPlayerId;
}

/// <summary>A match core with all services of the client's side.</summary>
public sealed class ClientCore : IDisposable
{
    private readonly ClientZaridoroInstaller _installer = new();
    private readonly ClientMatchSetup _setup;

    public ClientCore(ClientMatchSetup setup, ICoroutineManager coroutineManager)
    {
        ArgumentNullException.ThrowIfNull(setup);
        _setup = setup;
        var netPlayers = new NetPlayerManager();
        netPlayers.CreateNetPlayer(setup.NetPlayerId, setup.UserId, true);
        netPlayers.CreateNetPlayer(NetPlayerManager.ServerNetPlayerId, 0, false);
        // The core has to know the replicated types, so that a full snapshot can remove entities that no longer exist on the server.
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

    /// <summary>The sticks of the controlled player. Null until that player has joined the match.</summary>
    public InputManagerEntity? Input { get; private set; }

    public Player? ControlledPlayer => Core.Domain.All<Player>().Find(player => player.PlayerNetId == _setup.ControlledNetId);

    /// <summary>Gives new players their weapon adapters, and the controlled player its sticks. Call after each step.</summary>
    public void ConnectPlayers()
    {
        foreach (var player in Core.Domain.Living<Player>())
        {
            if (player.ClientWeaponsAdapter is not null || player.GetRageModel() is not { MainWeapon: not null, RageWeapon: not null })
                continue;
            player.ConnectClientsWeapons();
            if (player.PlayerNetId == _setup.ControlledNetId)
                (Input ??= CreateInput()).Player = player;
        }
    }

    public void Dispose()
    {
        Core.GameNodeMemoryAllocationPool.Shrink();
        _installer.Dispose();
    }

    private InputManagerEntity CreateInput() =>
        _setup.IsScripted ? Core.Container.Create<InputManagerTutorialEntity>() : Core.Container.Create<InputManagerEntity>();
}
