using Autofac;
using Client.App;
using Client.LocalMatch;
using Client.Platform;
using Client.Profile;
using Core.Coroutines;
using Game.Client;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Events;

namespace Visual.Lobby;

/// <summary>A screen of the lobby, for a player who has got somewhere. No server answers.</summary>
public abstract class LobbyScene : VisualScene, IRoomController, IMatchLink
{
    BaseRoom? IRoomController.Room => null;

    protected virtual UserProfileEntry Profile { get; } = new()
    {
        Id = 1,
        Name = "Royal Noodle",
        Resources = new() { [ResourceType.Krobles] = 1250, [ResourceType.TotalReputation] = 84 },
    };

    public override void Register(ContainerBuilder builder)
    {
        GameEventSystemExtensions.Initialize(static () => new GameEventBus(new CoroutineManagerBase(1, 1, NullLogger.Instance)));
        var profile = new UserProfileController(new MatchServerApi(this), new AnalyticSystem(), NullLogger.Instance);
        profile.Initialize(Profile);
        builder.RegisterInstance<IUserProfileController>(profile);
        builder.RegisterInstance<IRoomController>(this).ExternallyOwned();
    }

    void IRoomController.RoomJoin(RoomTypeCode code)
    {
    }

    void IRoomController.RoomEnter()
    {
    }

    void IRoomController.RoomExit()
    {
    }

    IDisposable IMatchLink.Subscribe<TMessage>(Action<TMessage> handler) => new MemoryStream();

    void IMatchLink.Send(PlayerMessage message)
    {
    }
}
