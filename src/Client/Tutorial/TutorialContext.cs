/*
 * Gives the tutorial room its way out of the scripted match: a blocking server request that
 * records the tutorial as played, and a request to join the matchmaking room.
 */
using Client.App;
using Client.Server;
using Core.Rx;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Tutorial;

public interface ITutorialContext : IReactiveObject<ITutorialContext>
{
    /// <summary>Tells the server that the tutorial was played, so that it isn't repeated. Sends true when the server has confirmed.</summary>
    IObservable<bool> SetTutorialShown();

    void MoveToMatchMaking();
}

public sealed class TutorialContext(IGameServerApi gameServerApi, IRoomController roomController, IErrorHandler errorHandler, ILogger log)
    : ContextBase<ITutorialContext>(gameServerApi, roomController, log), ITutorialContext
{
    public IObservable<bool> SetTutorialShown()
    {
        var shown = RxExtensions.CreateSubject<bool>();
        GameServerApi.Request(new PlayerMessage.SetTutorialShownC2S()).SetBlocking(true).Send(
            _ =>
            {
                // Subscribers get one true and no completion, since the subject is disposed
                // straight after.
                shown.OnNext(true);
                shown.Dispose();
            },
            error =>
            {
                // Whatever went wrong, the error handler gets the same restart code, while the
                // subscriber gets the error itself.
                errorHandler.Handle(new AppException(AppExceptionCode.RestartOnDisconnect));
                shown.OnError(error);
            })?.AddTo(CompositeDisposable!);
        return shown;
    }

    public void MoveToMatchMaking() => RoomController.RoomJoin(RoomTypeCode.MatchMaking);
}
