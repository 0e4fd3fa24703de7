using Game.Common.Fight.Actors;
using Game.Common.Fight.PerkSystem;

namespace Game.Server.Fight.PerkSystem;

/// <summary>One application of one component.</summary>
/// <param name="Owner">Whose perk it is.</param>
/// <param name="Perk">The perk.</param>
/// <param name="Target">Where it was aimed.</param>
/// <param name="Targets">Whom it concerns.</param>
public readonly record struct PerkApplication(
    IPerkOwner Owner, IPlayerPerkEntity Perk, Vector2 Target, IReadOnlyList<ITargetableEntity> Targets);

/// <summary>Carries one kind of component out.</summary>
public interface IPerkApplyProcessor
{
    PerkComponentTypes ComponentType { get; }

    /// <summary>True when the component did something.</summary>
    /// <param name="application">What it is applied to.</param>
    /// <param name="component">What to carry out.</param>
    /// <param name="result">What must be undone later, if anything.</param>
    bool TryProcessPerk(in PerkApplication application, IPerkComponent component, out IPerkComponentResult? result);
}

/// <summary>For components that leave nothing to undo.</summary>
public abstract class PerkApplyProcessor<TComponent>(PerkComponentTypes componentType) : IPerkApplyProcessor
    where TComponent : IPerkComponent
{
    public PerkComponentTypes ComponentType { get; } = componentType;

    protected ILogger Log => field ??= LogManager.GetLogger(GetType());

    public bool TryProcessPerk(in PerkApplication application, IPerkComponent component, out IPerkComponentResult? result)
    {
        result = null;
        if (component is TComponent known)
            return TryProcess(application, known);
        Log.Error($"Wrong type of component was passed {component?.GetType()} cannot cast to {typeof(TComponent).Name}");
        return false;
    }

    protected abstract bool TryProcess(in PerkApplication application, TComponent component);

    protected List<T> FindTargets<T>(in PerkApplication application)
    {
        var found = new List<T>(application.Targets.Count);
        foreach (var target in application.Targets)
        {
            if (target is T known)
                found.Add(known);
            else
                Log.Error($"Suggested target has wrong type {target.GetType()} cannot cast to {typeof(T).Name}");
        }
        return found;
    }
}

/// <summary>Components take effect in the order in which their processors were registered.</summary>
public sealed class PerkApplyProcessorFacade
{
    private readonly Dictionary<PerkComponentTypes, (IPerkApplyProcessor Processor, int Order)> _processors = [];
    private int _nextOrder;

    private static ILogger Log => field ??= LogManager.GetLogger<PerkApplyProcessorFacade>();

    public PerkApplyProcessorFacade RegisterPerkProcessor(IPerkApplyProcessor processor)
    {
        ArgumentNullException.ThrowIfNull(processor);
        _processors[processor.ComponentType] = (processor, _nextOrder++);
        return this;
    }

    public IEnumerable<IPerkComponent> GetComponentsInExecutionOrder(IPerkComponent[] components) =>
        components.OrderBy(component => _processors.TryGetValue(component.ComponentType, out var known) ? known.Order : int.MaxValue);

    public bool TryProcessPerk(in PerkApplication application, IPerkComponent component, out IPerkComponentResult? result)
    {
        ArgumentNullException.ThrowIfNull(component);
        if (_processors.TryGetValue(component.ComponentType, out var known))
            return known.Processor.TryProcessPerk(application, component, out result);
        Log.Error($"There is no apply processor for perk component {component.ComponentType}");
        result = null;
        return false;
    }
}
