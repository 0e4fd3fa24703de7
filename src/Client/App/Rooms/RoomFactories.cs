using Autofac;
using Game.Common.Entities.Room;

namespace Client.App;

/// <summary>Creates the room class that is marked with the room type.</summary>
public sealed class RoomFactory(ILifetimeScope container) : IRoomFactory
{
    public BaseRoom Create(RoomExtendDescriptor descriptor) =>
        container.ResolveKeyed<BaseRoom>(descriptor.Descriptor!.RoomType, new TypedParameter(typeof(RoomExtendDescriptor), descriptor));
}

/// <summary>Creates the view for the room's game mode, or the one for its room type if the mode has none.</summary>
public sealed class RoomViewFactory(ILifetimeScope container) : IRoomViewFactory
{
    public IRoomView Create(BaseRoom room)
    {
        var roomParameter = new TypedParameter(room.GetType(), room);
        object key = (room.Type, room.GameMode);
        return container.IsRegisteredWithKey<IRoomView>(key)
            ? container.ResolveKeyed<IRoomView>(key, roomParameter)
            : container.ResolveKeyed<IRoomView>(room.Type, roomParameter);
    }
}
