namespace Game.Client;

/// <summary>The way to the game server and back.</summary>
public interface IMatchLink
{
    /// <summary>Until the result is disposed. Handlers run on the thread of the match or post into it.</summary>
    IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage;

    /// <summary>The message is used again after the call.</summary>
    void Send(PlayerMessage message);
}
