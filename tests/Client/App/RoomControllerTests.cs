/*
 * Drives a real RoomController with pushed server messages and checks which rooms it opens and
 * disposes, and in which order. The test class is itself the room factory and the error handler,
 * so state changes, room events and errors all end up in the one list _calls. There, "+" marks an
 * initialized room, "-" a disposed one, and plain names are game states or error codes. Join plays
 * the server's part by pushing a descriptor, which makes the controller create a room through the
 * factory.
 */
using System.Reflection;
using Client.App;
using Client.Platform;
using Client.Server;
using Core.Client.UI;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;

namespace Client.Tests.App;

public sealed class RoomControllerTests : IRoomFactory, IErrorHandler
{
    private readonly FakeServer _server = new();
    private readonly GameStateMachine _machine = new(new ConnectionAdapter(new VellumUIDispatcherAdapter()));
    private readonly RoomIdentity _identity = new();
    private readonly RoomController _rooms;
    private readonly List<string> _calls = [];

    public RoomControllerTests()
    {
        _machine.OnStateChanged += state => _calls.Add($"{state}");
        _rooms = new RoomController(_server, _machine, _identity, this, new Lazy<IErrorHandler>(this), NullLogger.Instance);
    }

    [Fact]
    public void ANewRoomReplacesThePreviousOneEvenBeforeItWasEntered()
    {
        Join(RoomTypeCode.MatchMaking, 1203);
        // The expected pair fits a split by 100: 1203 / 100 = 12 and 1203 % 100 = 3.
        Assert.Equal((12, 3), (_identity.LocationId, _identity.SubLocationId));
        // The first room wasn't entered yet, but its view must be disposed as well.
        Join(RoomTypeCode.Battle, 0);
        _server.Push(new PlayerMessage.EnterRoomS2C());
        // A second confirmation is ignored.
        _server.Push(new PlayerMessage.EnterRoomS2C());
        Join(RoomTypeCode.Meta, 0);
        // RoomExited appears only for the room that was never entered. Going from the entered
        // Battle to Meta logs no state between the disposal and the next room.
        Assert.Equal(
            ["+MatchMaking", "RoomJoined", "RoomExited", "-MatchMaking", "+Battle", "RoomJoined", "RoomEntered", "-Battle", "+Meta", "RoomJoined"], _calls);
    }

    [Fact]
    public void ThereIsNoRoomBetweenLeavingOneAndTheServersReply()
    {
        Join(RoomTypeCode.Meta, 0);
        _rooms.RoomJoin(RoomTypeCode.MatchMaking);
        // RoomJoin disposes the old room at once and only sends a request. No reply is pushed
        // here, so no new room follows.
        Assert.Equal(["+Meta", "RoomJoined", "RoomExited", "-Meta"], _calls);
        Assert.Equal((null, RoomTypeCode.Null), (_rooms.Room, _identity.RoomType));
        Assert.Equal(RoomTypeCode.MatchMaking, Assert.IsType<PlayerMessage.JoinRoomC2S>(Assert.Single(_server.Sent)).RequestedRoomType);
        // Without a room there is nothing to exit, so the four calls above must remain the only
        // ones.
        _rooms.RoomExit();
        Assert.Equal(4, _calls.Count);
    }

    [Fact]
    public void ARoomThatCannotBeCreatedIsReportedAsAnError()
    {
        Join(RoomTypeCode.BattleReplay, 0);
        // The factory throws for this type, so neither a "+" entry nor RoomJoined comes before the
        // error code.
        Assert.Equal([$"{AppExceptionCode.ForceToDefaultRoom_RoomInitializationFailed}"], _calls);
    }

    /// <summary>Opening a room closes all messages. Closing an error message leaves the room and requests the lobby.</summary>
    [Fact]
    public void LeavingARoomWhileItOpensIsNotAnError()
    {
        // The proxy is an instance of a class derived from Screens, so the cast gives access to
        // Closing. The first call on the screens while Battle opens then runs RoomJoin from within
        // the opening.
        var screens = DispatchProxy.Create<IUIManager, Screens>();
        ((Screens)(object)screens).Closing = () => _rooms.RoomJoin(RoomTypeCode.Meta);
        using var views = new GameViewController(
            _rooms, screens, _machine, DispatchProxy.Create<IRoomViewFactory, Screens>(), DispatchProxy.Create<IGamePreloader, Screens>());
        Join(RoomTypeCode.Battle, 0);
        // The list ends with the disposal: no error code is reported, and +Meta is missing because
        // the request gets no reply.
        Assert.Equal(["+Battle", "RoomJoined", "RoomExited", "-Battle"], _calls);
    }

    BaseRoom IRoomFactory.Create(RoomExtendDescriptor descriptor) => descriptor.Descriptor!.RoomType == RoomTypeCode.BattleReplay
        ? throw new NotSupportedException()
        : new Room(descriptor, _server, _calls);

    void IErrorHandler.Handle(AppException exception) => _calls.Add($"{exception.Code}");

    private void Join(RoomTypeCode type, int location) => _server.Push(new PlayerMessage.JoinRoomS2C
    {
        Descriptor = new RoomExtendDescriptor.Meta { Descriptor = new RoomDescriptor(Guid.NewGuid(), type, default, location) },
    });

    /// <summary>
    /// DispatchProxy derives a class from this one at run time, so it can't be sealed and needs a
    /// parameterless constructor.
    /// </summary>
    public class Screens : DispatchProxy
    {
        public Action? Closing { get; set; }

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
        {
            // Closes the message only once.
            var closing = Closing;
            // Cleared before the call, because the action may lead to further calls on the
            // screens, which would otherwise run it again.
            Closing = null;
            closing?.Invoke();
            return null;
        }
    }

    private sealed class Room(RoomExtendDescriptor descriptor, IGameServerApi server, List<string> story)
        : BaseRoom(descriptor, server, new ContextsManager(static _ => throw new NotSupportedException()), NullLogger.Instance)
    {
        public override IReadOnlySet<Type> SupportedContexts { get; } = new HashSet<Type>();

        protected override void OnInitialize() => story.Add($"+{Type}");

        protected override void OnDispose() => story.Add($"-{Type}");
    }
}
