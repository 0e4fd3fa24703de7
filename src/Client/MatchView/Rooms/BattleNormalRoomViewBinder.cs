using Client.App;
using Core.Coroutines;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Fight.Pipes;
using Game.Client.Vellum.Fight.MatchView.InteractiveObjects;
using Game.Common.Definitions;
using Game.Common.Entities;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using KrobleView;
using KrobleView.MatchView.InteractiveObjects;

namespace Game.Client.Vellum.Fight.Room;

public sealed partial class BattleNormalRoomViewBinder : EntityViewBinderBase
{
    // What drops all the time, and how much of it lies about at once.
    private static readonly Dictionary<string, int> Drops = new()
    {
        ["Krobles1"] = 50,
        ["25hp"] = 10,
        ["50hp"] = 10,
        ["RageEnergy2"] = 10,
        ["RageEnergy4"] = 10,
    };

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

    public override IEnumerator<YieldData> WarmupCoroutine(IRoomIdentity roomIdentity, HashSet<string> resources)
    {
        yield return YieldData.Join(base.WarmupCoroutine(roomIdentity, resources));
        yield return YieldData.Join(WarmupDrops(Drops));
        var settings = BaseDataFacade.Instance.Location.GetEnemySettings(roomIdentity.Id).Raw;
        var typeWeights = (float)settings.EnemyTypes.Sum(static type => type.Weight);
        foreach (var type in settings.EnemyTypes)
        {
            var weights = (float)type.SubTypes.Sum(static subType => subType.Weight);
            foreach (var subType in type.SubTypes)
            {
                var descriptor = new EnemySettingsInfo(EnemySettingsSources.Wave, 0, type.Id, subType.Id);
                for (var count = MathF.Ceiling(type.Weight / typeWeights * subType.Weight / weights * settings.MaxEnemies); count > 0f; count--)
                {
                    Park(EnemyViewPool!, view => view.Setup(null, subType.ViewSkinNames, descriptor, subType.EnemyViewDef));
                    if (FrameHelper.IsFrameTooHeavy())
                        yield return 0f;
                }
            }
        }
    }
}
