using System.Diagnostics.CodeAnalysis;
using Core.Rx;
using Core.Rx.IoC;

namespace Client.App;

/// <summary>Places a start-up step: the groups run one after another, and within a group each step runs after its dependencies.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class InitStepOrder(int groupId, params Type[] dependencies) : Attribute
{
    public InitStepOrder(params Type[] dependencies)
        : this(0, dependencies)
    {
    }

    public int GroupId { get; } = groupId;

    public IReadOnlyCollection<Type> Dependencies { get; } = dependencies;
}

/// <summary>Provides the results of earlier start-up steps.</summary>
public interface IInitStepResultProvider
{
    TResult GetResult<TStep, TResult>()
        where TStep : InitStepBase;
}

/// <summary>A start-up step. It works in <see cref="OnStart"/> and calls <c>Done</c> or <c>Fail</c>, at once or later.</summary>
/// <example><code>
/// [InitStepOrder(1, typeof(InitStepLocalizerStatic))]
/// public sealed class InitStepClientAnalyticSystem(IAnalyticSystem analyticSystem) : InitStepBase
/// {
///     protected override void OnStart() { analyticSystem.Initialize(); Done(); }
/// }
/// </code></example>
public abstract class InitStepBase
{
    private IInitStepResultProvider? _resultProvider;
    private object? _result;
    private bool _isResultTaken;
    private bool _wasDone;

    public enum StateCode
    {
        None = 0,
        InProgress = 1,
        Error = 2,
        Done = 3,
    }

    public StateCode State { get; private set; }

    public AppException? Error { get; private set; }

    /// <summary>Whether the step runs only once, even if the game starts again. Its result is kept.</summary>
    public virtual bool Once => false;

    /// <summary>Disposed when the step ends.</summary>
    protected ICompositeDisposable CompositeDisposable { get; private set; } = null!;

    public void Start(IInitStepResultProvider resultProvider)
    {
        if (State == StateCode.InProgress)
            throw new InvalidOperationException("Unable to start Init Step which is already started");
        (_isResultTaken, _result) = (false, null);
        if (Once && _wasDone)
        {
            State = StateCode.Done;
            return;
        }
        _resultProvider = resultProvider;
        if (!Prerequisites())
        {
            _resultProvider = null;
            return;
        }
        CompositeDisposable = RxExtensions.CreateCompositeDisposable();
        State = StateCode.InProgress;
        OnStart();
    }

    public object? GetResult()
    {
        if (State != StateCode.Done)
            throw new InvalidOperationException("GetResult is called before task completion!");
        if (_isResultTaken)
            throw new InvalidOperationException("GetResult is already called!");
        _isResultTaken = true;
        var result = _result;
        _result = null;
        return result;
    }

    public void Reset()
    {
        // Cancels work that is still pending.
        CompositeDisposable?.Dispose();
        _result = null;
        Error = null;
        _isResultTaken = false;
        State = StateCode.None;
    }

    /// <summary>Fetches the results of earlier steps. Returns false if <see cref="ProvideStepResult"/> has failed.</summary>
    protected virtual bool Prerequisites() => true;

    protected abstract void OnStart();

    /// <summary>Called before <see cref="State"/> changes.</summary>
    protected virtual void OnDone(bool isSuccess)
    {
    }

    protected void Done(object? result = null)
    {
        OnDone(true);
        _wasDone = true;
        _result = result;
        End(StateCode.Done);
    }

    protected void Fail(AppExceptionCode code) => Fail(new AppException(code));

    protected void Fail(AppExceptionCode code, Exception inner) => Fail(new AppException(code, inner));

    protected void Fail(AppExceptionCode code, string? message, Exception? inner = null) => Fail(new AppException(code, message, inner));

    protected void Fail(AppException exception)
    {
        OnDone(false);
        Error = exception;
        End(StateCode.Error);
    }

    /// <summary>Gets the result of an earlier step. If there is none, this step fails and the method returns false.</summary>
    protected bool ProvideStepResult<TStep, TResult>([NotNullWhen(true)] out TResult? result)
        where TStep : InitStepBase
    {
        var provider = _resultProvider ?? throw new InvalidOperationException("Fatal error! Current result provider is not provided!");
        try
        {
            result = provider.GetResult<TStep, TResult>()!;
            return true;
        }
        catch (AppException exception)
        {
            Fail(exception);
            result = default;
            return false;
        }
    }

    /// <summary>Deletes files. If that is impossible, the step fails and the method returns false.</summary>
    protected bool DeleteFiles(params string[] paths)
    {
        foreach (var path in paths)
        {
            try
            {
                File.Delete(path);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Fail(AppExceptionCode.Resources_DeleteLocalDataFailed, $"Unable to delete: {path}", exception);
                return false;
            }
        }
        return true;
    }

    private void End(StateCode state)
    {
        _resultProvider = null;
        CompositeDisposable?.Dispose();
        State = state;
    }
}
