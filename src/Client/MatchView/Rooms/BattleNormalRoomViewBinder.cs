using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Fight.Pipes;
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
        BindEntityView<PulledCollector, PulledCollectorView>(context);
        BindEntityView<PulledCollectorGoalZone, PulledCollectorGoalZoneView>(context);
        BindEntityView<PushedCollector, PushedCollectorView>(context);
        BindEntityView<PushedCollectorCheckpoint, PushedCollectorCheckpointView>(context);
        BindEntityView<SenderToReceiverKroblePipe, SenderToReceiverKroblePipeView>(context);
        BindEntityView<Magnet, MagnetView>(context);
        BindEntityView<Wall, WallView>(context);
        BindEntityView<EnemyTrap, EnemyTrapView>(context);
        BindEntityView<StealCloud, StealCloudView>(context);
        BindEntityView<StealZone, StealZoneActorView>(context);
    }
}
