using Client.Server;
using Game.Client;
using Game.Common.Protocol;

namespace Visual.Matches;

/// <summary>A match without a server around it: nobody answers requests.</summary>
public sealed class MatchServerApi(IMatchLink link) : IGameServerApi
{
    public bool RequestBlocked => false;

    public void Init()
    {
    }

    public IOperation<TResponse> Request<TResponse>(RpcRequestPlayerMessage<TResponse> request)
        where TResponse : RpcPlayerMessage => throw new NotSupportedException($"There is no server to answer {request.ClassType}");

    public void Message(PlayerMessage message, Action<Exception>? errorHandler = null) => link.Send(message);

    public void Send(PlayerMessage message) => link.Send(message);

    public IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage => link.Subscribe(handler);

    public IDisposable SubscribeUnsafe<TMessage>(Action<TMessage> onMessage)
        where TMessage : PlayerMessage => link.Subscribe(onMessage);

    public void Reset()
    {
    }

    public void Dispose()
    {
    }
}
