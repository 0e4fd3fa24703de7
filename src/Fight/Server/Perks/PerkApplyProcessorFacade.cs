using Game.Common.Fight.Actors;
using Game.Common.Fight.PerkSystem;

namespace Game.Server.Fight.PerkSystem;

/// <summary>The data for applying one component of a perk.</summary>
/// <param name="Target">The target point or direction.</param>
/// <param name="Targets">The actors that the component affects.</param>
public readonly record struct PerkApplication(
    IPerkOwner Owner, IPlayerPerkEntity Perk, Vector2 Target, IReadOnlyList<ITargetableEntity> Targets);

/// <summary>Applies one type of component.</summary>
public interface IPerkApplyProcessor
{
    PerkComponentTypes ComponentType { get; }

    /// <summary>Applies the component. The result is only used if this returns true.</summary>
    /// <param name="result">The result that has to be undone later, if any.</param>
    bool TryProcessPerk(in PerkApplication application, IPerkComponent component, out IPerkComponentResult? result);
}

/// <summary>The base class for components whose effects needn't be undone.</summary>
public abstract class PerkApplyProcessor<TComponent>(PerkComponentTypes componentType) : IPerkApplyProcessor
    where TComponent : IPerkComponent
{
    public PerkComponentTypes ComponentType { get; } = componentType;

    protected ILogger Log => field ??= LogManager.GetLogger(GetType());

    public bool TryProcessPerk(in PerkApplication application, IPerkComponent component, out IPerkComponentResult? result)
    {
        result = null;
        if (component is TComponent typedComponent)
            return TryProcess(application, typedComponent);
        Log.Error($"Wrong type of component was passed {component?.GetType()} cannot cast to {typeof(TComponent).Name}");
        return false;
    }

    protected abstract bool TryProcess(in PerkApplication application, TComponent component);

    protected List<T> FindTargets<T>(in PerkApplication application)
    {
        var targets = new List<T>(application.Targets.Count);
        foreach (var target in application.Targets)
        {
            if (target is T typedTarget)
                targets.Add(typedTarget);
            else
                Log.Error($"Suggested target has wrong type {target.GetType()} cannot cast to {typeof(T).Name}");
        }
        return targets;
    }
}

/// <summary>Applies components in the order in which their processors were registered.</summary>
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
        components.OrderBy(component => _processors.TryGetValue(component.ComponentType, out var registration) ? registration.Order : int.MaxValue);

    public bool TryProcessPerk(in PerkApplication application, IPerkComponent component, out IPerkComponentResult? result)
    {
        ArgumentNullException.ThrowIfNull(component);
        if (_processors.TryGetValue(component.ComponentType, out var registration))
            return registration.Processor.TryProcessPerk(application, component, out result);
        Log.Error($"There is no apply processor for perk component {component.ComponentType}");
        result = null;
        return false;
    }
}
