using Client.Server;
using Core.Logging;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging;

namespace Client.App;

/// <summary>The connection and the rooms behind it, for those who end both.</summary>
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
        RoomController.RoomJoin(RoomTypeCode.Null);
    }
}
