using Core.Rx;
using Game.Common.Protocol;

namespace Client.Server;

public static class Extensions
{
    /// <summary>Sends the request. The reply arrives in a later frame, so subscribe at once.</summary>
    public static IObservable<TResult> Observe<TResponse, TResult>(this IOperation<TResponse> operation, Func<TResponse, TResult> cast)
        where TResponse : RpcPlayerMessage
    {
        var subject = RxExtensions.CreateSubject<TResult>();
        operation.Send(
            response =>
            {
                subject.OnNext(cast(response));
                subject.OnCompleted();
            },
            subject.OnError);
        return subject;
    }
}
