using Core.Client.Utilities;

namespace Screens.Events;

/// <summary>Carries events from anybody to those who subscribed to their exact class.</summary>
public interface IGameEventBus : IService, IDisposable
{
    /// <summary>Starts to deliver events in the frames that follow.</summary>
    void Initialize();

    /// <returns>Ends the subscription.</returns>
    IDisposable Subscribe<T>(Action<T> handler, GameEventQueue queue)
        where T : IGameEvent;

    /// <summary>Also hears of events that were published without data.</summary>
    IDisposable Subscribe<T>(Action handler, GameEventQueue queue)
        where T : IGameEvent;

    /// <inheritdoc cref="Subscribe{T}(Action, GameEventQueue)"/>
    IDisposable Subscribe(Type eventType, Action handler, GameEventQueue queue);

    IDisposable Subscribe(Type eventType, Action<IGameEvent> handler, GameEventQueue queue);

    /// <summary>Without data: for those who only want to know that it happened.</summary>
    void Publish<T>()
        where T : IGameEvent;

    void Publish<T>(T gameEvent)
        where T : IGameEvent;
}
