using Core.Client.Vellum.GameEventSystem;
using Screens.Events;

namespace Core.Client.Vellum.UI.Components;

/// <summary>The base of components that publish a game event. <see cref="EventType"/> selects the event.</summary>
public abstract class GameEventComponentBase : TankoBase
{
    private IGameEvent? _gameEvent;

    /// <summary>The class name of the event, see <see cref="GameEventType"/>. Throws if it is unknown, while the view file is loaded.</summary>
    public string EventType
    {
        get;
        set
        {
            if (value.Length > 0)
                _ = new GameEventType(value).Type;
            field = value;
        }
    } = "";

    protected Type? EventClass { get; private set; }

    protected sealed override void Awake()
    {
        EventClass = new GameEventType(EventType).Type;
        _gameEvent = GetGameEvent();
        OnAwake();
    }

    protected virtual void OnAwake()
    {
    }

    protected virtual IGameEvent? GetGameEvent() => EventClass is null ? null : (IGameEvent?)Activator.CreateInstance(EventClass);

    protected virtual bool ShouldRecacheGameEvent() => false;

    protected void FireEvent()
    {
        if (ShouldRecacheGameEvent())
            _gameEvent = GetGameEvent();
        if (_gameEvent is null)
            throw new InvalidOperationException("Unable to fire event!");
        _gameEvent.Publish();
    }
}

/// <summary>The base of components that publish an event with one constructor argument.</summary>
public abstract class GameEventComponentWithParamBase<T> : GameEventComponentBase
{
    private T? _cachedParameter;

    public T? EventParameter { get; set; }

    protected override IGameEvent? GetGameEvent()
    {
        _cachedParameter = EventParameter;
        return EventClass is null || EventParameter is null ? null : (IGameEvent?)Activator.CreateInstance(EventClass, EventParameter);
    }

    protected override bool ShouldRecacheGameEvent() => !EqualityComparer<T?>.Default.Equals(_cachedParameter, EventParameter);
}
