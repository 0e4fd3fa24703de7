using Autofac;
using Core.Coroutines;
using Core.Reflection;
using Core.Rx.IoC;

namespace Lobby.Lessons;

/// <summary>Of a condition; its class says by its attribute which one it is for.</summary>
public interface IMetaTutorialStepConditionConfig;

/// <summary>What a condition has found.</summary>
public interface IMetaTutorialStepConditionResult
{
    /// <summary>Where the control is that it is about.</summary>
    string? UIPath { get; set; }
}

public class MetaTutorialStepConditionResult : IMetaTutorialStepConditionResult
{
    public string? UIPath { get; set; }
}

/// <summary>Something that a lesson waits for. It stays reached until it is reset.</summary>
public interface IMetaTutorialStepCondition : IDisposable
{
    bool IsReached { get; }

    bool IsInProgress { get; }

    IMetaTutorialStepConditionResult? Result { get; }

    IMetaTutorialStepConditionResult? PreviousResult { get; }

    /// <param name="onReached">Called once, within the call if it is so already.</param>
    /// <param name="previousResult">Of the condition before.</param>
    void WaitingForReaching(Action<IMetaTutorialStepConditionResult?>? onReached, IMetaTutorialStepConditionResult? previousResult);

    void Reset();
}

[AttributeUsage(AttributeTargets.Class)]
public sealed class MetaTutorialStepConditionAttribute(Type code) : Attribute, IFactoryAttribute<Type>
{
    public Type Code { get; } = code;
}

public interface IMetaTutorialStepConditionFactory
{
    IMetaTutorialStepCondition Create(IMetaTutorialStepConditionConfig config);
}

public sealed class MetaTutorialStepConditionFactory(ILifetimeScope container) : IMetaTutorialStepConditionFactory
{
    private static readonly BaseElementFactory<Type, MetaTutorialStepConditionAttribute, IMetaTutorialStepCondition> Classes =
        new(typeof(IMetaTutorialStepCondition).Assembly);

    public IMetaTutorialStepCondition Create(IMetaTutorialStepConditionConfig config)
    {
        ArgumentNullException.ThrowIfNull(config);
        var type = Classes.GetFactoryElementType(config.GetType()) ?? throw new InvalidOperationException($"There is no condition for {config.GetType()}");
        return (IMetaTutorialStepCondition)container.Resolve(type, new TypedParameter(config.GetType(), config));
    }
}

public abstract class MetaTutorialStepConditionBase : IMetaTutorialStepCondition
{
    private readonly List<Action<IMetaTutorialStepConditionResult?>?> _waiting = [];

    public bool IsReached { get; private set; }

    public abstract bool IsInProgress { get; }

    public IMetaTutorialStepConditionResult? Result { get; private set; }

    public IMetaTutorialStepConditionResult? PreviousResult { get; private set; }

    public void WaitingForReaching(Action<IMetaTutorialStepConditionResult?>? onReached, IMetaTutorialStepConditionResult? previousResult)
    {
        PreviousResult = previousResult;
        if (IsReached && Result is not null)
        {
            onReached?.Invoke(Result);
            return;
        }
        _waiting.Add(onReached);
        if (!IsInProgress)
            OnWaitForReaching(previousResult);
    }

    public void Reset()
    {
        (Result, IsReached) = (null, false);
        _waiting.Clear();
        OnReset();
    }

    public void Dispose()
    {
        Reset();
        OnDispose();
        GC.SuppressFinalize(this);
    }

    protected abstract void OnWaitForReaching(IMetaTutorialStepConditionResult? previousResult);

    protected virtual void OnReset()
    {
    }

    protected virtual void OnDispose()
    {
    }

    protected void InvokeOnReached(IMetaTutorialStepConditionResult? result)
    {
        (IsReached, Result) = (true, result);
        var waiting = _waiting.ToArray();
        foreach (var onReached in waiting)
            onReached?.Invoke(result);
        _waiting.Clear();
    }

    /// <summary>Hands on what the condition before has found.</summary>
    protected void HandOn() => InvokeOnReached(PreviousResult ?? new MetaTutorialStepConditionResult());

    /// <summary>The same, but it is about this control from now on.</summary>
    protected void HandOn(string uiPath)
    {
        var result = PreviousResult ?? new MetaTutorialStepConditionResult();
        result.UIPath = uiPath;
        InvokeOnReached(result);
    }

    /// <summary>Something else was found, but it is about the same control.</summary>
    protected void HandOn(MetaTutorialStepConditionResult found)
    {
        found.UIPath = PreviousResult?.UIPath;
        InvokeOnReached(found);
    }
}

/// <summary>Looks again and again.</summary>
public abstract class MetaTutorialCoroutineStepConditionBase(ICoroutineManager coroutineManager) : MetaTutorialStepConditionBase
{
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private bool _isInProgress;

    public override bool IsInProgress => _isInProgress;

    protected override void OnWaitForReaching(IMetaTutorialStepConditionResult? previousResult)
    {
        _isInProgress = true;
        coroutineManager.RunCoroutine(CoroutineFunc(), _coroutineTag);
    }

    protected override void OnReset()
    {
        _isInProgress = false;
        coroutineManager.KillCoroutines(_coroutineTag);
    }

    protected abstract IEnumerator<YieldData> CoroutineFunc();
}

/// <summary>Is told by what it watches.</summary>
public abstract class MetaTutorialReactiveStepConditionBase : MetaTutorialStepConditionBase
{
    private ICompositeDisposable? _compositeDisposable;

    public override bool IsInProgress => _compositeDisposable is not null;

    protected override void OnWaitForReaching(IMetaTutorialStepConditionResult? previousResult) =>
        Subscribe(_compositeDisposable = RxExtensions.CreateCompositeDisposable());

    protected override void OnReset()
    {
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
    }

    /// <summary>Looks anew.</summary>
    public bool HoldsStill()
    {
        Reset();
        WaitingForReaching(null, PreviousResult);
        return IsReached;
    }

    /// <param name="owner">Of the subscriptions. What is seen at once may end it before they are there.</param>
    protected abstract void Subscribe(ICompositeDisposable owner);
}
