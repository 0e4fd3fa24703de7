/*
 * Sorts the start-up steps and runs them in one coroutine. CheckSteps builds the order once, and
 * RunSteps starts each step, waits until it leaves InProgress and stores its result for later
 * steps. Every regular end goes through Done, which resets the state and then logs success or
 * reports the error. Results of steps marked Once outlive a reset, while the others are dropped,
 * so a new Run has to produce them again.
 */
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using Core.Collections;
using Core.Coroutines;
using Core.Logging;
using Core.Reflection;
using Microsoft.Extensions.Logging;

namespace Client.App;

/// <summary>Provides the start-up steps. Their order decides where their dependencies don't.</summary>
public interface IInitStepsProvider
{
    IReadOnlyDictionary<Type, InitStepBase> GetSteps();
}

/// <summary>Runs the start-up steps one after another. If a step fails, the start-up ends and the player sees the error.</summary>
public sealed class AppInit(ICoroutineManager coroutineManager, IInitStepsProvider stepsProvider, IErrorHandler errorHandler, ILogger log) : IDisposable
{
    /// <summary>
    /// Steps without the attribute belong to group 0 and have no dependencies.
    /// </summary>
    private static readonly InitStepOrder DefaultOrder = new();

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private readonly InitStepResultProvider _resultProvider = new();
    /// <summary>
    /// Null until CheckSteps has run. Reset keeps the list, so a later Run uses the same order.
    /// </summary>
    private List<InitStepBase>? _steps;
    private bool _isStarted;

    public void Run()
    {
        log.Trace("AppInit->Run");
        // Stays set until Reset, which Done also calls, so Run works again once a start-up has
        // ended.
        if (_isStarted)
        {
            log.Fatal("AppInit is called more than one time!");
            return;
        }
        _isStarted = true;
        // Runs outside the coroutine, so a wrong dependency throws to the caller of Run and no
        // step starts.
        CheckSteps(force: false);
        coroutineManager.RunCoroutine(RunSteps(), _coroutineTag);
    }

    public void Reset()
    {
        foreach (var step in _steps ?? [])
            step.Reset();
        _resultProvider.Clear();
        coroutineManager.KillCoroutines(_coroutineTag);
        _isStarted = false;
    }

    public void Dispose()
    {
        // Also drops the results that Reset would keep for steps marked Once.
        _resultProvider.Dispose();
        Reset();
    }

    /// <summary>Determines the order of the steps.</summary>
    [MemberNotNull(nameof(_steps))]
    public void CheckSteps(bool force)
    {
        if (_steps is not null && !force)
            return;
        var all = stepsProvider.GetSteps();
        _steps = new(all.Count);
        // Lower group ids run first: a step of group 2 starts after all steps of groups 0 and 1.
        foreach (var group in all.Keys.GroupBy(static type => OrderOf(type).GroupId).OrderBy(static group => group.Key))
        {
            var types = group.ToArray();
            // The result of the sort also depends on the order of the edges.
            var edges = new HashSet<(Type, Type)>();
            foreach (var type in types)
            {
                foreach (var dependency in OrderOf(type).Dependencies)
                {
                    // A dependency must be in the same group. Even one from an earlier group is
                    // refused, since the group ids already order those steps.
                    if (!types.Contains(dependency))
                    {
                        throw new InvalidOperationException(
                            $"Init Step \"{type.TypeName()}\" has dependency which marked as Last! \"{dependency.TypeName()}\"");
                    }
                    // The pair reads as earlier step, later step.
                    edges.Add((dependency, type));
                }
            }
            _steps.AddRange(types.TopologicalSort(edges).Select(type => all[type]));
        }
        log.Trace($"Init steps order:\n {string.Join("\n ", _steps.Select(static step => step.GetTypeName()))}");
    }

    private static InitStepOrder OrderOf(Type type) => type.GetCustomAttribute<InitStepOrder>(inherit: false) ?? DefaultOrder;

    private IEnumerator<YieldData> RunSteps()
    {
        yield return 0f;
        foreach (var step in _steps!)
        {
            var name = step.GetTypeName();
            log.Info($"Start init step: {name}");
            // False only if Start threw. A step that called Fail inside Start returns true here
            // and is caught by the Error check below.
            if (!TryStart(step, out var error))
            {
                Done(error);
                yield break;
            }
            // A step that finished inside Start skips this loop and costs no extra wait.
            while (step.State == InitStepBase.StateCode.InProgress)
                yield return 0f;
            if (step.State == InitStepBase.StateCode.Error)
            {
                log.Error($"Init step failed: {name}", step.Error);
                Done(step.Error);
                yield break;
            }
            // A null result isn't stored, so asking for it later throws. When a step marked Once
            // is skipped in a second run, its result is null as well, which leaves the kept one in
            // place and avoids the duplicate check in SetResult.
            if (step.GetResult() is { } result)
                _resultProvider.SetResult(step.GetType(), result, step.Once);
            log.Info($"End init step: {name}");
        }
        Done(null);
    }

    /// <summary>Starts a step and catches its exceptions, which would otherwise leave the player at the loading screen forever.</summary>
    private bool TryStart(InitStepBase step, [NotNullWhen(false)] out AppException? error)
    {
        error = null;
        try
        {
            step.Start(_resultProvider);
        }
        catch (Exception exception)
        {
            log.Error($"Init step failed: {step.GetTypeName()}", exception);
            // An AppException keeps its own code, and anything else is wrapped as InitErrors.
            error = exception as AppException ?? new AppException(AppExceptionCode.InitErrors, exception);
        }
        return error is null;
    }

    private void Done(AppException? error)
    {
        // Clears the Error of the steps, but the parameter still holds the exception. As the reset
        // comes first, Run can already be called again when the handler gets the error.
        Reset();
        if (error is null)
        {
            log.Info("Initialization is completed!");
            return;
        }
        log.Error("Initialization is failed! See above...");
        errorHandler.Handle(error);
    }

    private sealed class InitStepResultProvider : IInitStepResultProvider, IDisposable
    {
        private readonly Dictionary<Type, object> _results = new(20);
        private readonly HashSet<Type> _keepOnClear = [];

        public TResult GetResult<TStep, TResult>()
            where TStep : InitStepBase
        {
            // Looks up the exact class of the step, so a base class as TStep finds nothing. Both
            // failures are AppExceptions because ProvideStepResult catches only those and turns
            // them into a failed step.
            if (!_results.TryGetValue(typeof(TStep), out var result))
            {
                throw new AppException(
                    AppExceptionCode.Init_ResultProviderNoResult, $"No result were found for step: {typeof(TStep).TypeName()}", null);
            }
            return result is TResult typedResult
                ? typedResult
                : throw new AppException(
                    AppExceptionCode.Init_ResultProviderTypeMismatch,
                    $"Type mismatch for step \"{typeof(TStep).TypeName()}\". Expected type: {typeof(TResult).TypeName()}. "
                    + $"Actual type: {result.GetTypeName()}",
                    null);
        }

        public void SetResult(Type stepType, object result, bool keepOnClear)
        {
            if (!_results.TryAdd(stepType, result))
                throw new InvalidOperationException("SetResult is called several times for one step!");
            if (keepOnClear)
                _keepOnClear.Add(stepType);
        }

        public void Clear()
        {
            // Copies the keys first, because the query reads the dictionary that the loop changes.
            foreach (var type in _results.Keys.Except(_keepOnClear).ToArray())
                _results.Remove(type);
        }

        public void Dispose()
        {
            _results.Clear();
            _keepOnClear.Clear();
        }
    }
}
