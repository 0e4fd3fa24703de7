/*
 * Defines what a step can do and creates each action from its settings. The factory finds the
 * class whose attribute names the type of the settings, and the container constructs it with those
 * settings. MetaTutorialStepActionBase passes the public calls to overridable methods and resets
 * an action before disposing it. A sequence creates its children through the same factory and
 * forwards each call to them, so sequences can be nested.
 */
using Autofac;
using Core.Reflection;

namespace Lobby.Lessons;

/// <summary>The settings of an action. The action's class names the type of its settings in an attribute.</summary>
public abstract class IMetaTutorialStepActionConfig;

/// <summary>What a step does while it waits for the player.</summary>
public interface IMetaTutorialStepAction : IDisposable
{
    /// <param name="result">The result of the condition that has started the step.</param>
    void Execute(IMetaTutorialStepConditionResult? result);

    void Reset();
}

[AttributeUsage(AttributeTargets.Class)]
public sealed class MetaTutorialStepActionAttribute(Type code) : Attribute, IFactoryAttribute<Type>
{
    public Type Code { get; } = code;
}

public interface IMetaTutorialStepActionFactory
{
    IMetaTutorialStepAction Create(IMetaTutorialStepActionConfig config);
}

public sealed class MetaTutorialStepActionFactory(ILifetimeScope container) : IMetaTutorialStepActionFactory
{
    private static readonly BaseElementFactory<Type, MetaTutorialStepActionAttribute, IMetaTutorialStepAction> Classes =
        new(typeof(IMetaTutorialStepAction).Assembly);

    public IMetaTutorialStepAction Create(IMetaTutorialStepActionConfig config)
    {
        ArgumentNullException.ThrowIfNull(config);
        // The lookup uses the runtime type of the settings, not the declared one. Settings without
        // a matching action fail here, with their type in the message.
        var type = Classes.GetFactoryElementType(config.GetType()) ?? throw new InvalidOperationException($"There is no action for {config.GetType()}");
        // The parameter matches by exact type, so an action's constructor must take its concrete
        // settings class, not the abstract base. Its other arguments come from the container.
        return (IMetaTutorialStepAction)container.Resolve(type, new TypedParameter(config.GetType(), config));
    }
}

public abstract class MetaTutorialStepActionBase : IMetaTutorialStepAction
{
    public void Execute(IMetaTutorialStepConditionResult? result) => OnExecute(result);

    public void Reset() => OnReset();

    public void Dispose()
    {
        // Undoes the action while its resources still exist, since OnDispose may release them.
        // OnReset must therefore cope with an action that was never executed or is already reset.
        Reset();
        OnDispose();
        GC.SuppressFinalize(this);
    }

    protected virtual void OnExecute(IMetaTutorialStepConditionResult? result)
    {
    }

    protected virtual void OnReset()
    {
    }

    protected virtual void OnDispose()
    {
    }
}

public sealed class MetaTutorialLogStepActionConfig(string logMessage) : IMetaTutorialStepActionConfig
{
    public string LogMessage { get; } = logMessage;
}

[MetaTutorialStepAction(typeof(MetaTutorialLogStepActionConfig))]
public sealed class MetaTutorialLogStepAction(ILogger log, MetaTutorialLogStepActionConfig config) : MetaTutorialStepActionBase
{
    /// <summary>
    /// Without a result, the path is logged as empty.
    /// </summary>
    protected override void OnExecute(IMetaTutorialStepConditionResult? result) => log.Error($"message: {config.LogMessage} uipath: {result?.UIPath}");
}

public sealed class MetaTutorialSequenceStepActionConfig(params IReadOnlyList<IMetaTutorialStepActionConfig> stepActionConfigs) : IMetaTutorialStepActionConfig
{
    public IReadOnlyList<IMetaTutorialStepActionConfig> StepActionConfigs { get; } = stepActionConfigs;
}

/// <summary>Runs several actions at once.</summary>
[MetaTutorialStepAction(typeof(MetaTutorialSequenceStepActionConfig))]
public sealed class MetaTutorialSequenceStepAction(IMetaTutorialStepActionFactory actions, MetaTutorialSequenceStepActionConfig config)
    : MetaTutorialStepActionBase
{
    /// <summary>
    /// Created once, with the sequence, and reused by each Execute. A child whose settings have no
    /// action makes the construction of the whole sequence fail.
    /// </summary>
    private readonly List<IMetaTutorialStepAction> _actions = [.. config.StepActionConfigs.Select(actions.Create)];

    protected override void OnExecute(IMetaTutorialStepConditionResult? result)
    {
        // Starts the children in list order without waiting for any of them. They share one result
        // object, so a UIPath changed by one is seen by those after it. An exception keeps the
        // later ones from starting.
        foreach (var action in _actions)
            action.Execute(result);
    }

    protected override void OnReset()
    {
        foreach (var action in _actions)
            action.Reset();
    }

    protected override void OnDispose()
    {
        // Dispose has already reset the children through OnReset, and a child based on
        // MetaTutorialStepActionBase resets itself once more here.
        foreach (var action in _actions)
            action.Dispose();
        // With the list empty, a later Reset or Dispose no longer reaches the disposed children,
        // and Execute does nothing.
        _actions.Clear();
    }
}
