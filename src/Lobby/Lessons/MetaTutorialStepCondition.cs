using Autofac;
using Core.Coroutines;
using Core.Reflection;
using Core.Rx.IoC;

namespace Lobby.Lessons;

/// <summary>The settings of a condition. The condition's class names the type of its settings in an attribute.</summary>
public interface IMetaTutorialStepConditionConfig;

/// <summary>The result of a condition, for those that follow.</summary>
public interface IMetaTutorialStepConditionResult
{
    /// <summary>The path of the control that the condition has found.</summary>
    string? UIPath { get; set; }
}

public class MetaTutorialStepConditionResult : IMetaTutorialStepConditionResult
{
    public string? UIPath { get; set; }
}

/// <summary>A condition that a lesson waits for. Once met, it stays so until it is reset.</summary>
public interface IMetaTutorialStepCondition : IDisposable
{
    bool IsReached { get; }

    bool IsInProgress { get; }

    IMetaTutorialStepConditionResult? Result { get; }

    IMetaTutorialStepConditionResult? PreviousResult { get; }

    /// <param name="onReached">Called once, and within this call if the condition is already met.</param>
    /// <param name="previousResult">The result of the previous condition.</param>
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

    /// <summary>Completes the condition with the previous result.</summary>
    protected void Complete() => InvokeOnReached(PreviousResult ?? new MetaTutorialStepConditionResult());

    /// <summary>Completes the condition with the previous result, but with another control.</summary>
    protected void Complete(string uiPath)
    {
        var result = PreviousResult ?? new MetaTutorialStepConditionResult();
        result.UIPath = uiPath;
        InvokeOnReached(result);
    }

    /// <summary>Completes the condition with a new result, but with the previous control.</summary>
    protected void Complete(MetaTutorialStepConditionResult result)
    {
        result.UIPath = PreviousResult?.UIPath;
        InvokeOnReached(result);
    }
}

/// <summary>A condition that waits in a coroutine.</summary>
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

/// <summary>A condition that subscribes to what it depends on.</summary>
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

    /// <summary>Checks the condition again.</summary>
    public bool StillHolds()
    {
        Reset();
        WaitingForReaching(null, PreviousResult);
        return IsReached;
    }

    /// <param name="owner">The owner of the subscriptions. If the condition is met at once, it may be disposed before they are added.</param>
    protected abstract void Subscribe(ICompositeDisposable owner);
}
