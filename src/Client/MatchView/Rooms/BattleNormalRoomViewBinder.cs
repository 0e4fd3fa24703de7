using Game.Client.Fight.Actors.Activatables;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Fight.Pipes;
using Game.Client.Vellum.Fight.Activatables;
using Game.Client.Vellum.Fight.MatchView.InteractiveObjects;
using Game.Common.Entities;
using KrobleView.MatchView.InteractiveObjects;

namespace Game.Client.Vellum.Fight.Room;

public sealed partial class BattleNormalRoomViewBinder : EntityViewBinderBase
{
    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        BindEntityView<Collector, CollectorView>(context);
        BindEntityView<HotSpotCollector, HotSpotCollectorView>(context);
        BindEntityView<Grave, GraveView>(context);
        BindEntityView<PulledCollector, PulledCollectorView>(context);
        BindEntityView<PulledCollectorGoalZone, PulledCollectorGoalZoneView>(context);
        BindEntityView<PushedCollector, PushedCollectorView>(context);
        BindEntityView<PushedCollectorCheckpoint, PushedCollectorCheckpointView>(context);
        BindEntityView<KrobleReceiverGravePipe, KrobleReceiverGravePipeView>(context);
        BindEntityView<SenderToReceiverKroblePipe, SenderToReceiverKroblePipeView>(context);
        BindEntityView<ActivatableObject, ActivatableObjectView>(context);
        BindEntityView<Magnet, MagnetView>(context);
        BindEntityView<Wall, WallView>(context);
        BindEntityView<EnemyTrap, EnemyTrapView>(context);
        BindEntityView<StealCloud, StealCloudView>(context);
        BindEntityView<StealZone, StealZoneActorView>(context);
        Bind<Trap>(context, trap =>
        {
            if (trap.TrapDef.IsSkeltaView)
                this.Create<SkeltaTrapView>(view => view.Model = trap);
            else
                this.Create<TrapView>(view => view.Model = trap);
        });
    }
}
