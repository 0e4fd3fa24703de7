/*
 * Collects callbacks for one load and runs them when progress, success or failure is reported. A
 * result first reports full progress, then runs its callbacks, and finally disposes the notifier,
 * which runs the disposal callbacks. Disposing it earlier drops the result callbacks, so a
 * cancelled load reports neither success nor failure. Reset makes the object ready for another
 * load and advances a use counter; running loops compare this counter, so that an old load can't
 * reach the callbacks of a new one. Notifiers can also be chained, with one passing its reports on
 * to others.
 */
using Core.Logging;
using Core.Reflection;
using Core.Utils;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

/// <summary>
/// Reports the progress and result of a load to its callbacks, and can be reused afterwards. Those for the result run in reverse order of
/// registration: a service that adds its own to a caller's notifier has stored the result before the caller receives it.
/// </summary>
public abstract class BaseNotifier<TSelf, TResult> : IBaseNotifier<TSelf, TResult>
    where TSelf : class, IBaseNotifier<TSelf, TResult>
{
    /// <summary>
    /// Lies below any real progress, so a first report of 0 still counts as a change.
    /// </summary>
    private const float NoProgress = -1f;

    private readonly TSelf _instance;
    private readonly List<Action<TSelf>> _onDisposed = [];
    private readonly List<Action> _onEmptySuccess = [];
    private readonly List<ISuccessActionWrapper> _onSuccess = [];
    private readonly List<Action<float>> _onProgressChanged = [];
    private readonly List<Action> _onFail = [];
    private float _lastReportedProgress = NoProgress;
    /// <summary>
    /// Changes with each reset. Methods that run callbacks remember the value and stop when it
    /// differs.
    /// </summary>
    private uint _use;

    /// <summary>
    /// The cast fails at construction if a derived class doesn't implement the interface that it
    /// names as TSelf.
    /// </summary>
    protected BaseNotifier(ILogger log) => (Log, _instance) = (log, (TSelf)(object)this);

    /// <summary>
    /// Lets one list hold callbacks that expect different asset types.
    /// </summary>
    private interface ISuccessActionWrapper
    {
        void Invoke(TResult? value);

        bool IsTheSameAction<T>(Action<T> action);
    }

    public abstract ulong Id { get; }

    public bool IsDisposed { get; private set; }

    protected ILogger Log { get; }

    public virtual void ProgressChanged(float newProgress)
    {
        if (newProgress == _lastReportedProgress)
            return;
        // Stored before the callbacks run, so one that reports the same value again returns at
        // once instead of recursing.
        _lastReportedProgress = newProgress;
        // A callback may dispose the notifier, which may even be reused before the callback returns.
        var use = _use;
        for (var i = 0; i < _onProgressChanged.Count && use == _use; i++)
            _onProgressChanged[i].SafeInvoke(newProgress, Log);
    }

    public virtual void Fail()
    {
        // Taken before the progress report, as even a progress callback may dispose and reuse the
        // notifier.
        var use = _use;
        ProgressChanged(1f);
        InvokeAll(_onFail, use, static action => action());
        End(use);
    }

    public virtual void Success<T>(T asset)
        where T : TResult
    {
        var use = _use;
        ProgressChanged(1f);
        // Callbacks that take the asset run before those without a parameter, whatever the order
        // of registration between the two groups.
        InvokeAll(_onSuccess, use, action => action.Invoke(asset));
        InvokeAll(_onEmptySuccess, use, static action => action());
        End(use);
    }

    /// <summary>
    /// Callbacks that take an asset run too, and receive the default of their type: null for a
    /// class, 0 for an int.
    /// </summary>
    public virtual void EmptySuccess() => Success<TResult>(default!);

    public virtual TSelf OnProgressChange(Action<float> action) => AddOnce(_onProgressChanged, action);

    public virtual TSelf OnFail(Action action) => AddOnce(_onFail, action);

    public virtual TSelf OnSuccess(Action action) => AddOnce(_onEmptySuccess, action);

    /// <summary>
    /// Unlike the other registrations, this one doesn't filter duplicates: an action added twice
    /// runs twice.
    /// </summary>
    public virtual TSelf OnSuccess<T>(Action<T> action)
        where T : TResult
    {
        if (action is not null)
            _onSuccess.Add(new SuccessActionWrapper<T>(action));
        return _instance;
    }

    public virtual TSelf OnDisposed(Action<TSelf> action) => AddOnce(_onDisposed, action);

    /// <summary>
    /// The other notifier's Fail in the failure list marks an existing subscription, so a second
    /// one is refused even with a different T. A refused call is only logged and changes nothing.
    /// </summary>
    public virtual void Subscribe<T>(TSelf otherNotifier)
        where T : TResult
    {
        if (otherNotifier is null or { IsDisposed: true })
        {
            Log.Error("Trying to subscribe to disposed notifier!");
        }
        else if (otherNotifier == _instance)
        {
            Log.Error("It's not allowed to subscribe to itself!");
        }
        else if (_onFail.Contains(otherNotifier.Fail))
        {
            Log.Error("Trying to subscribe the same notifier more than one time");
        }
        else if (otherNotifier is not BaseNotifier<TSelf, TResult> other)
        {
            Log.Error($"Expected notifier type is {this.GetTypeName()}");
        }
        else
        {
            Log.Trace($"+++_Subscribe: original: {Id} other: {other.Id}");
            _onSuccess.Add(new SuccessActionWrapper<T>(other.Success));
            _onFail.Add(otherNotifier.Fail);
            _onProgressChanged.Add(otherNotifier.ProgressChanged);
            // Removes the forwarding when the other notifier ends first; otherwise this one would
            // keep reporting to an object that may already serve another load.
            other._onDisposed.Add(Unsubscribe<T>);
            // Brings a late subscriber up to date. If neither has reported progress yet, both
            // values are -1 and no callback runs.
            other.ProgressChanged(_lastReportedProgress);
            OnSubscribe(otherNotifier);
        }
    }

    /// <summary>
    /// Drops the disposal callbacks without running them, so a notifier still in use should be
    /// disposed first. The Id stays the same across uses.
    /// </summary>
    public virtual void Reset()
    {
        OnReset();
        ClearOutcomes();
        _onDisposed.Clear();
        _lastReportedProgress = NoProgress;
        IsDisposed = false;
        _use++;
    }

    public virtual void Dispose()
    {
        if (IsDisposed)
            return;
        // Set before the callbacks run, so that a nested call to Dispose returns at once.
        IsDisposed = true;
        Log.Trace($"Disposing notifier: {Id}");
        ClearOutcomes();
        // The upper bound matters when a callback resets the notifier, which empties the list
        // during the loop.
        for (var i = _onDisposed.Count - 1; i >= 0 && i < _onDisposed.Count; i--)
            _onDisposed[i].SafeInvoke(_instance, Log);
        // If one of the callbacks has caused the notifier to be reused, its new callbacks must stay.
        if (IsDisposed)
            _onDisposed.Clear();
        GC.SuppressFinalize(this);
    }

    protected virtual void OnReset()
    {
    }

    protected virtual void OnSubscribe(TSelf otherNotifier)
    {
    }

    protected virtual void OnUnsubscribe(TSelf disposedNotifier)
    {
    }

    private TSelf AddOnce<TAction>(List<TAction> actions, TAction action)
    {
        // Null is ignored. Delegates are equal if they have the same target and method, so
        // registering a method of the same object again has no effect.
        if (action is not null && !actions.Contains(action))
            actions.Add(action);
        return _instance;
    }

    /// <summary>
    /// Runs the callbacks in reverse order. A callback may remove others, which are skipped then, or dispose this notifier, which may serve another
    /// caller before the callback returns.
    /// </summary>
    private void InvokeAll<TAction>(List<TAction> actions, uint use, Action<TAction> invoke)
    {
        // The copy lets callbacks change the list during the loop. Those added meanwhile don't
        // run. With A, B and C registered, C runs first; if it disposes the notifier, the list is
        // empty and B and A are skipped.
        var snapshot = actions.ToArray();
        for (var i = snapshot.Length - 1; i >= 0 && use == _use; i--)
        {
            if (actions.Contains(snapshot[i]))
                invoke.SafeInvoke(snapshot[i], Log);
        }
    }

    private void End(uint use)
    {
        // Without this check, the end of the old load would dispose the notifier under its new
        // user.
        if (use == _use)
            Dispose();
    }

    private void ClearOutcomes()
    {
        _onSuccess.Clear();
        _onFail.Clear();
        _onProgressChanged.Clear();
        _onEmptySuccess.Clear();
    }

    /// <summary>
    /// T must be the type used to subscribe, because delegates of different types are never equal
    /// and the success callback would not be found.
    /// </summary>
    private void Unsubscribe<T>(TSelf other)
        where T : TResult
    {
        Log.Trace($"---_Unsubscribe: original: {Id} other: {other.Id}");
        // Disposal has already emptied the lists, so only the hook is left to run.
        if (!IsDisposed)
        {
            _onSuccess.RemoveAll(wrapper => wrapper.IsTheSameAction<T>(other.Success));
            _onFail.Remove(other.Fail);
            _onProgressChanged.Remove(other.ProgressChanged);
        }
        OnUnsubscribe(other);
    }

    private sealed class SuccessActionWrapper<T>(Action<T> targetAction) : ISuccessActionWrapper
    {
        public void Invoke(TResult? value)
        {
            // Null matches no type pattern, so it needs its own branch; otherwise an empty success
            // would throw.
            if (value is null)
                targetAction(default!);
            else if (value is T expected)
                targetAction(expected);
            else
                throw new InvalidOperationException(
                    $"Object has not expected type: Type: {value.GetTypeName()} Expected: {typeof(T).TypeName()}");
        }

        public bool IsTheSameAction<TOther>(Action<TOther> action) => targetAction.Equals(action);
    }
}

/// <inheritdoc cref="IResourceNotifier"/>
public sealed class ResourceNotifier(ILogger log) : BaseNotifier<IResourceNotifier, object>(log), IResourceNotifier
{
    /// <summary>
    /// Counts per class, starting at 1, so a resource notifier and a binary notifier can have the
    /// same Id.
    /// </summary>
    private static ulong _commonLastId;

    public override ulong Id { get; } = ++_commonLastId;
}

/// <inheritdoc cref="IBinaryNotifier"/>
public sealed class BinaryNotifier(ILogger log) : BaseNotifier<IBinaryNotifier, byte[]>(log), IBinaryNotifier
{
    private static ulong _commonLastId;

    public override ulong Id { get; } = ++_commonLastId;
}
