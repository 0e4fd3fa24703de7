using Core.Rx;
using Game.Common.Protocol;

namespace Client.Server;

public static class Extensions
{
    /// <summary>Sends the request. Its reply comes in a later frame: subscribe at once.</summary>
    public static IObservable<TResponse> Send<TResponse>(this IOperation<TResponse> operation)
        where TResponse : RpcPlayerMessage => operation.Send(static response => response);

    /// <inheritdoc cref="Send{TResponse}"/>
    public static IObservable<TResult> Send<TResponse, TResult>(this IOperation<TResponse> operation, Func<TResponse, TResult> cast)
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
