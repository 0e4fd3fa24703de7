using Autofac;
using Game.Common.Entities.Room;

namespace Client.App;

/// <summary>Makes the class that is marked with the type of the room.</summary>
public sealed class RoomFactory(ILifetimeScope container) : IRoomFactory
{
    public BaseRoom Create(RoomExtendDescriptor descriptor) =>
        container.ResolveKeyed<BaseRoom>(descriptor.Descriptor!.RoomType, new TypedParameter(typeof(RoomExtendDescriptor), descriptor));
}

/// <summary>Makes the view for the room's mode, or else the one for all rooms of its type.</summary>
public sealed class RoomViewFactory(ILifetimeScope container) : IRoomViewFactory
{
    public IRoomView Create(BaseRoom room)
    {
        var own = new TypedParameter(room.GetType(), room);
        object key = (room.Type, room.GameMode);
        return container.IsRegisteredWithKey<IRoomView>(key)
            ? container.ResolveKeyed<IRoomView>(key, own)
            : container.ResolveKeyed<IRoomView>(room.Type, own);
    }
}
