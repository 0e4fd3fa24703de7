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
    bool TryProcessPerk(in PerkApplication application, IPerkComponent component);
}

public abstract class PerkApplyProcessor<TComponent>(PerkComponentTypes componentType) : IPerkApplyProcessor
    where TComponent : IPerkComponent
{
    public PerkComponentTypes ComponentType { get; } = componentType;

    public bool TryProcessPerk(in PerkApplication application, IPerkComponent component) =>
        TryProcess(application, (TComponent)component);

    protected abstract bool TryProcess(in PerkApplication application, TComponent component);
}

/// <summary>Components take effect in the order in which their processors were registered.</summary>
public sealed class PerkApplyProcessorFacade
{
    private readonly Dictionary<PerkComponentTypes, (IPerkApplyProcessor Processor, int Order)> _processors = [];

    private static ILogger Log => field ??= LogManager.GetLogger<PerkApplyProcessorFacade>();

    public PerkApplyProcessorFacade RegisterPerkProcessor(IPerkApplyProcessor processor)
    {
        ArgumentNullException.ThrowIfNull(processor);
        _processors[processor.ComponentType] = (processor, _processors.Count);
        return this;
    }

    public IEnumerable<IPerkComponent> GetComponentsInExecutionOrder(IPerkComponent[] components) =>
        components.OrderBy(component => _processors.TryGetValue(component.ComponentType, out var known) ? known.Order : int.MaxValue);

    public bool TryProcessPerk(
        IPerkOwner owner, IPlayerPerkEntity perk, IPerkComponent component, Vector2 target, IReadOnlyList<ITargetableEntity> targets)
    {
        if (_processors.TryGetValue(component.ComponentType, out var known))
            return known.Processor.TryProcessPerk(new PerkApplication(owner, perk, target, targets), component);
        Log.Error($"There is no apply processor for perk component {component.ComponentType}");
        return false;
    }
}
