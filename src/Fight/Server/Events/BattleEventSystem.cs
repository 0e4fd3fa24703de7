using Game.Common.Definitions.Models.BattleEvent;

namespace Game.Server.Fight.MatchLogic.BattleEvents;

/// <summary>Calls actions when events from the definitions occur in the match.</summary>
public interface IBattleEventSystem : ITickable, IDisposable
{
    /// <summary>Creates a handler. While the condition is true, its action is called in every tick, or only once for a one-shot event.</summary>
    BattleEventHandler CreateHandler(BattleEventConfigBase config, object owner, Action action);
}

public sealed class BattleEventHandler(BattleEventConfigBase config, object owner, Action action) : IDisposable
{
    private Action? _action = action;

    public BattleEventType EventType => config.ClassType;

    public object? Owner { get; private set; } = owner;

    public bool IsDisposed => _action is null;

    internal BattleEventConfigBase Config => config;

    private static ILogger Log => field ??= LogManager.GetLogger<BattleEventHandler>();

    public void Next()
    {
        try
        {
            _action?.Invoke();
        }
        catch (Exception exception)
        {
            Log.Error($"{Owner} failed to handle {EventType}", exception);
        }
    }

    public void Dispose()
    {
        _action = null;
        Owner = null;
    }
}

/// <summary>Checks each condition once per tick, however many handlers it has.</summary>
public sealed class BattleEventSystem(Domain domain) : IBattleEventSystem
{
    private readonly Dictionary<BattleEventConfigBase, BattleEventObserver> _observers = new(ConditionComparer.Instance);
    private readonly List<BattleEventObserver> _pass = [];
    private List<BattleEventHandler> _added = [];

    private static ILogger Log => field ??= LogManager.GetLogger<BattleEventSystem>();

    public BattleEventHandler CreateHandler(BattleEventConfigBase config, object owner, Action action)
    {
        var handler = new BattleEventHandler(config, owner, action);
        _added.Add(handler);
        return handler;
    }

    public void Tick()
    {
        if (_added.Count > 0)
        {
            var added = _added;
            _added = [];
            foreach (var handler in added)
                Attach(handler);
        }
        _pass.Clear();
        _pass.AddRange(_observers.Values);
        foreach (var observer in _pass)
        {
            observer.Tick();
            if (observer.IsDisposed)
                _observers.Remove(observer.Config);
        }
    }

    public void Dispose()
    {
        _added.Clear();
        foreach (var observer in _observers.Values)
            observer.Dispose();
        _observers.Clear();
    }

    private void Attach(BattleEventHandler handler)
    {
        if (handler.IsDisposed)
        {
            Log.Error($"Queue contains disposed battle event: {handler.EventType}. Owner: {handler.Owner}");
            return;
        }
        if (!_observers.TryGetValue(handler.Config, out var observer))
        {
            observer = new BattleEventObserver(handler.Config, BattleEventConditions.Create(handler.Config, domain));
            _observers.Add(handler.Config, observer);
        }
        observer.AddHandler(handler);
    }

    private sealed class ConditionComparer : IEqualityComparer<BattleEventConfigBase>
    {
        public static readonly ConditionComparer Instance = new();

        public bool Equals(BattleEventConfigBase? x, BattleEventConfigBase? y) =>
            ReferenceEquals(x, y) || (x is not null && x.Equals(y) && x.IsOneShot == y!.IsOneShot);

        public int GetHashCode(BattleEventConfigBase obj) => obj.GetHashCode();
    }
}

/// <summary>A condition with all its handlers.</summary>
internal sealed class BattleEventObserver(BattleEventConfigBase config, Func<bool> isSucceeded) : IDisposable
{
    private const int CleanupTicks = 101;

    private readonly List<BattleEventHandler> _handlers = [];
    private int _failures;

    public BattleEventConfigBase Config => config;

    public bool IsDisposed { get; private set; }

    public void AddHandler(BattleEventHandler handler) => _handlers.Add(handler);

    public void Tick()
    {
        if (!isSucceeded())
        {
            if (++_failures < CleanupTicks)
                return;
            _failures = 0;
            _handlers.RemoveAll(static handler => handler.IsDisposed);
            return;
        }

        _failures = 0;
        for (var i = _handlers.Count - 1; i >= 0; i--)
        {
            if (_handlers[i].IsDisposed)
                _handlers.RemoveAt(i);
            else
                _handlers[i].Next();
        }
        if (config.IsOneShot)
            Dispose();
    }

    public void Dispose()
    {
        IsDisposed = true;
        foreach (var handler in _handlers)
            handler.Dispose();
        _handlers.Clear();
    }
}
