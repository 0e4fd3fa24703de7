using Core.Client.Utilities;

namespace Screens.Events;

/// <summary>Delivers events to the subscribers of their exact class.</summary>
public interface IGameEventBus : IService, IDisposable
{
    /// <summary>Starts the delivery of next-frame events.</summary>
    void Initialize();

    /// <returns>The subscription, which ends when it is disposed.</returns>
    IDisposable Subscribe<T>(Action<T> handler, GameEventQueue queue)
        where T : IGameEvent;

    /// <summary>Subscribes a handler without data, which also receives events that are published without data.</summary>
    IDisposable Subscribe<T>(Action handler, GameEventQueue queue)
        where T : IGameEvent;

    /// <inheritdoc cref="Subscribe{T}(Action, GameEventQueue)"/>
    IDisposable Subscribe(Type eventType, Action handler, GameEventQueue queue);

    IDisposable Subscribe(Type eventType, Action<IGameEvent> handler, GameEventQueue queue);

    /// <summary>Publishes an event without data. Only handlers without data receive it.</summary>
    void Publish<T>()
        where T : IGameEvent;

    void Publish<T>(T gameEvent)
        where T : IGameEvent;
}
