/*
 * Mirrors the llama that teams pull and the goal zones it can be led to. Both classes bind their
 * entity's values in Rules and share PulledCollector.NoTeam as the id for no team. The zone mirror
 * reads its data from the zone's Info, which may be missing, while the collector mirror reads the
 * entity directly.
 */
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Base;
using Game.Common.Entities;
using KrobleView._Zaridoro.Facade.DI;

namespace Game.Client.Vellum.Fight._Zaridoro.Facade.DI;

public interface IRxPulledCollector : IRxEntity<PulledCollector, IRxPulledCollector>
{
    bool IsDead { get; }

    bool IsCollecting { get; }

    /// <summary>The id of the team that leads the llama, or -1 for none.</summary>
    int OwnerTeamId { get; }

    int MovementSpeed { get; }

    Vector2 Position { get; }
}

public sealed partial class RxPulledCollector(PulledCollector? collector)
    : RxEntity<PulledCollector, IRxPulledCollector>(collector), IRxPulledCollector
{
    [Observable] public partial bool IsDead { get; private set; }

    [Observable] public partial bool IsCollecting { get; private set; }

    /// <summary>
    /// Holds 0 until Rules has run, which doesn't mean "no team"; that is -1.
    /// </summary>
    [Observable] public partial int OwnerTeamId { get; private set; }

    [Observable] public partial int MovementSpeed { get; private set; }

    [Observable] public partial Vector2 Position { get; private set; }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(Entity).On(collector => collector.IsDead).BindToValue(value => IsDead = value);
        context.For(Entity).On(collector => collector.IsCollecting).BindToValue(value => IsCollecting = value);
        // Without a collector the selector itself returns NoTeam. The default of int, 0, would
        // look like the id of a team.
        context.For(Entity).On(collector => collector == null ? PulledCollector.NoTeam : collector.OwnerTeamId)
            .BindToValue(value => OwnerTeamId = value);
        context.For(Entity).On(collector => collector.MovementSpeed).BindToValue(value => MovementSpeed = value);
        // Follows the position that the entity reports, with no fallback of its own.
        context.For(Entity).On(collector => collector.Position).BindToValue(value => Position = value);
    }
}

public interface IRxPulledCollectorGoalZone : IRxEntity<PulledCollectorGoalZone, IRxPulledCollectorGoalZone>
{
    /// <summary>The id of the team, or -1 for none.</summary>
    int TeamId { get; }

    Vector2 Position { get; }

    float Radius { get; }
}

public sealed partial class RxPulledCollectorGoalZone(PulledCollectorGoalZone? zone)
    : RxEntity<PulledCollectorGoalZone, IRxPulledCollectorGoalZone>(zone), IRxPulledCollectorGoalZone
{
    [Observable] public partial int TeamId { get; private set; }

    [Observable] public partial Vector2 Position { get; private set; }

    [Observable] public partial float Radius { get; private set; }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // Two cases lead to NoTeam: no zone at all, and a zone whose Info is missing. Both have to
        // be tested before TeamId is read.
        context.For(Entity).On(zone => zone == null || zone.Info == null ? PulledCollector.NoTeam : zone.Info.TeamId)
            .BindToValue(value => TeamId = value);
        // Position and Radius come from Info without a fallback, so they mean something only once
        // Info is there. Before that, a radius of 0 is the initial value and not the size of a
        // zone.
        context.For(Entity).On(zone => zone.Info!.Position).BindToValue(value => Position = value);
        context.For(Entity).On(zone => zone.Info!.Radius).BindToValue(value => Radius = value);
    }
}
