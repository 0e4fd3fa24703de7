/*
 * Closes the connection first and then leaves the room, once, however often Dispose is called.
 */
using Client.Server;
using Core.Logging;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging;

namespace Client.App;

/// <summary>Groups the connection and the room controller, so that they can be closed together.</summary>
public sealed class GameController(ConnectionAdapter connectionAdapter, IRoomController roomController, ILogger log) : IDisposable
{
    public ConnectionAdapter ConnectionAdapter { get; } = connectionAdapter;

    public IRoomController RoomController { get; } = roomController;

    public bool Disposed { get; private set; }

    public void Dispose()
    {
        if (Disposed)
            return;
        Disposed = true;
        log.Trace("Dispose");
        ConnectionAdapter.Dispose();
        // RoomJoin exits the current room, which disposes its contexts, before it sends a join
        // message with the Null type.
        RoomController.RoomJoin(RoomTypeCode.Null);
    }
}
