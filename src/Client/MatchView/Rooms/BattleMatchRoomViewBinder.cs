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

/// <summary>How many views wait for what comes and goes all the time.</summary>
/// <param name="Krobles">Those that toys leave one by one.</param>
/// <param name="Drops">Of each other thing that drops often.</param>
/// <param name="Graves">Of each kind.</param>
public sealed record SpareViews(int Krobles, int Drops, int Graves, int GravePipes, int PlayerPipes);

/// <summary>What all matches on a server have in common: waves of toys, krobles that go from one player to another, and what perks leave.</summary>
public abstract partial class BattleMatchRoomViewBinder : EntityViewBinderBase
{
    [Tracked] public partial ModelPool<SenderToReceiverKroblePipeView>? PlayerPlayerPipeViewPool { get; private set; }

    /// <summary>What perks leave in the arena to take krobles.</summary>
    protected virtual bool ShowsKrobleTakers => true;

    protected virtual SpareViews Spares { get; } = new(Krobles: 50, Drops: 10, Graves: 8, GravePipes: 16, PlayerPipes: 8);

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

    protected override IEnumerable<Action> GetSpares(IRoomIdentity roomIdentity, IReadOnlyCollection<UserProfileProtectedEntry> users) =>
    [
        .. base.GetSpares(roomIdentity, users),
        .. SpareDrops(new Dictionary<string, int>
        {
            ["Krobles1"] = Spares.Krobles,
            ["25hp"] = Spares.Drops,
            ["50hp"] = Spares.Drops,
            ["RageEnergy2"] = Spares.Drops,
            ["RageEnergy4"] = Spares.Drops,
        }),
        .. SpareEnemies(BaseDataFacade.Instance.Location.GetEnemySettings(roomIdentity.Id).Raw),
        .. SpareCollectors(BaseDataFacade.Instance.Location.GetInteractiveObjectSettings(roomIdentity.Id)),
        .. GetGraves(users).SelectMany(id => Spare(GraveViewPool, Spares.Graves, view => view.Id = id)),
        .. Spare(GravePipeViewPool, Spares.GravePipes),
        .. Spare(PlayerPlayerPipeViewPool, Spares.PlayerPipes),
    ];

    protected virtual IEnumerable<Action> SpareCollectors(InteractiveObjectSettings settings) => [];

    /// <summary>The kinds that this match can see.</summary>
    protected virtual IEnumerable<int> GetGraves(IReadOnlyCollection<UserProfileProtectedEntry> users) =>
        users.Select(static user => user.Character!.Grave).Distinct().Where(BaseDataFacade.Instance.InventoryModel.GraveDefs.ContainsKey);

    /// <summary>As many of each kind as a full wave has of it.</summary>
    private IEnumerable<Action> SpareEnemies(EnemySettings settings)
    {
        var typeWeights = (float)settings.EnemyTypes.Sum(static type => type.Weight);
        foreach (var type in settings.EnemyTypes)
        {
            var weights = (float)type.SubTypes.Sum(static subType => subType.Weight);
            foreach (var subType in type.SubTypes)
            {
                var descriptor = new EnemySettingsInfo(EnemySettingsSources.Wave, 0, type.Id, subType.Id);
                // Without weights it is no number, and there are none.
                var count = (int)MathF.Ceiling(type.Weight / typeWeights * subType.Weight / weights * settings.MaxEnemies);
                foreach (var make in Spare(EnemyViewPool, count, view => view.Setup(null, subType.ViewSkinNames, descriptor, subType.EnemyViewDef)))
                    yield return make;
            }
        }
    }
}
