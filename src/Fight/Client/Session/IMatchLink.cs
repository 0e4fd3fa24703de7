namespace Game.Client;

/// <summary>The connection of a match to the game server.</summary>
public interface IMatchLink
{
    /// <summary>Subscribes until the result is disposed. Handlers may be called on any thread, so they have to post into the match.</summary>
    IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage;

    /// <summary>Sends a message. The caller reuses it after the call.</summary>
    void Send(PlayerMessage message);
}
