/*
 * Turns two server messages into effects for the whole program: being made to quit a room becomes
 * an AppException for the error handler, while a server error is only logged.
 */
using Client.App;
using Core.Logging;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Server;

/// <summary>Handles the messages that concern the whole program.</summary>
public interface IGlobalMessagesListener : IDisposable
{
    void Initialize();
}

public sealed class GlobalMessagesListener(IGameServerApi gameServerApi, IErrorHandler errorHandler, ILogger log) : IGlobalMessagesListener
{
    private IDisposable[] _subscriptions = [];

    /// <summary>
    /// The reason is added to the base code as an offset, so reason 2 is reported as
    /// ForceToDefaultRoom + 2.
    /// </summary>
    public void Initialize() => _subscriptions =
    [
        gameServerApi.Subscribe<PlayerMessage.QuitRoomS2C>(message =>
            errorHandler.Handle(new AppException(AppExceptionCode.ForceToDefaultRoom + (int)message.Reason))),
        gameServerApi.Subscribe<PlayerMessage.ServerErrorF2C>(message => log.Error($"ErrorServer disconnect: {message.Code}")),
    ];

    public void Dispose()
    {
        foreach (var subscription in _subscriptions)
            subscription.Dispose();
        _subscriptions = [];
    }
}
