using Client.App;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Fight.Pipes;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Entities;
using Game.Common.Entities.Profile;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using KrobleView.MatchView.InteractiveObjects;

namespace Game.Client.Vellum.Fight.Room;

/// <summary>The number of views to create in advance for frequent entities.</summary>
/// <param name="Krobles">Single krobles, which enemies drop.</param>
/// <param name="Drops">Each of the other frequent pickups.</param>
/// <param name="Graves">Graves of each kind.</param>
public sealed record WarmupCounts(int Krobles, int Drops, int Graves, int GravePipes, int PlayerPipes);

/// <summary>Creates the views that matches on a server need in addition to those of tutorial matches, such as the objects of perks.</summary>
public abstract partial class BattleMatchRoomViewBinder : EntityViewBinderBase
{
    [Tracked] public partial ModelPool<SenderToReceiverKroblePipeView>? PlayerPlayerPipeViewPool { get; private set; }

    /// <summary>Whether to show the objects of perks that take krobles, such as magnets.</summary>
    protected virtual bool ShowsKrobleTakers => true;

    protected virtual WarmupCounts WarmupCounts { get; } = new(Krobles: 50, Drops: 10, Graves: 8, GravePipes: 16, PlayerPipes: 8);

    public override void OnStart()
    {
        base.OnStart();
        PlayerPlayerPipeViewPool = this.Create<ModelPool<SenderToReceiverKroblePipeView>>();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        BindPoolableView<SenderToReceiverKroblePipe, SenderToReceiverKroblePipeView>(
            context, PlayerPlayerPipeViewPool!, static (_, _) => true, static (pipe, view) => view.Model = pipe);
        if (ShowsKrobleTakers)
        {
            BindEntityView<Magnet, MagnetView>(context);
            BindEntityView<StealZone, StealZoneActorView>(context);
            BindEntityView<StealCloud, StealCloudView>(context);
        }
        BindEntityView<Wall, WallView>(context);
        BindEntityView<EnemyTrap, EnemyTrapView>(context);
    }

    protected override IEnumerable<Action> GetWarmupSteps(IRoomIdentity roomIdentity, IReadOnlyCollection<UserProfileProtectedEntry> users) =>
    [
        .. base.GetWarmupSteps(roomIdentity, users),
        .. WarmUpDrops(new Dictionary<string, int>
        {
            ["Krobles1"] = WarmupCounts.Krobles,
            ["25hp"] = WarmupCounts.Drops,
            ["50hp"] = WarmupCounts.Drops,
            ["RageEnergy2"] = WarmupCounts.Drops,
            ["RageEnergy4"] = WarmupCounts.Drops,
        }),
        .. WarmUpEnemies(BaseDataFacade.Instance.Location.GetEnemySettings(roomIdentity.Id).Raw),
        .. WarmUpCollectors(BaseDataFacade.Instance.Location.GetInteractiveObjectSettings(roomIdentity.Id)),
        .. GetGraves(users).SelectMany(id => WarmUp(GraveViewPool, WarmupCounts.Graves, view => view.Id = id)),
        .. WarmUp(GravePipeViewPool, WarmupCounts.GravePipes),
        .. WarmUp(PlayerPlayerPipeViewPool, WarmupCounts.PlayerPipes),
    ];

    protected virtual IEnumerable<Action> WarmUpCollectors(InteractiveObjectSettings settings) => [];

    /// <summary>Returns the ids of the graves that can appear in this match.</summary>
    protected virtual IEnumerable<int> GetGraves(IReadOnlyCollection<UserProfileProtectedEntry> users) =>
        users.Select(static user => user.Character!.Grave).Distinct().Where(BaseDataFacade.Instance.InventoryModel.GraveDefs.ContainsKey);

    /// <summary>Creates as many views of each kind of enemy as an arena with the maximum number of enemies contains on average.</summary>
    private IEnumerable<Action> WarmUpEnemies(EnemySettings settings)
    {
        var typeWeights = (float)settings.EnemyTypes.Sum(static type => type.Weight);
        foreach (var type in settings.EnemyTypes)
        {
            var weights = (float)type.SubTypes.Sum(static subType => subType.Weight);
            foreach (var subType in type.SubTypes)
            {
                var descriptor = new EnemySettingsInfo(EnemySettingsSources.Wave, 0, type.Id, subType.Id);
                // NaN without weights, which is converted to 0.
                var count = (int)MathF.Ceiling(type.Weight / typeWeights * subType.Weight / weights * settings.MaxEnemies);
                foreach (var make in WarmUp(EnemyViewPool, count, view => view.Setup(null, subType.ViewSkinNames, descriptor, subType.EnemyViewDef)))
                    yield return make;
            }
        }
    }
}
