/*
 * Adds collector views to those of the base binder. OnStart creates the pool that the warm-up
 * fills and Rules binds, so it must run before Rules.
 */
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Entities;
using Game.Common.Fight.Helpers;
using KrobleView.MatchView.InteractiveObjects;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>Creates the views for matches in which players bring krobles to collectors.</summary>
public partial class BattleNormalRoomViewBinder : BattleMatchRoomViewBinder
{
    [Tracked] public partial ModelPool<CollectorView>? CollectorViewPool { get; private set; }

    public override void OnStart()
    {
        base.OnStart();
        CollectorViewPool = this.Create<ModelPool<CollectorView>>();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        // The first lambda compares graphics names; the second assigns the name before the model,
        // since tuple assignments run left to right.
        BindPoolableView<Collector, CollectorView>(
            context,
            CollectorViewPool!,
            static (collector, view) => view.GraphicsName == collector.CollectorInfo.GraphicsName,
            static (collector, view) => (view.GraphicsName, view.Model) = (collector.CollectorInfo.GraphicsName, collector));
    }

    protected override IEnumerable<Action> WarmUpCollectors(InteractiveObjectSettings settings)
    {
        ArgumentNullException.ThrowIfNull(settings);
        // Makes one view per entry, so two collectors with equal names get two views. The name set
        // here is what the predicate in Rules compares.
        return (settings.Collectors ?? []).SelectMany(info => WarmUp(CollectorViewPool, 1, view => view.GraphicsName = info.GraphicsName));
    }
}
