/*
 * Runs view binders against a real match and checks the views that appear in the client's Domain.
 * The constructor prepares the container, then each test creates a binder or figure manager and,
 * where needed, adds objects through the match's facade or spawns an enemy. Objects made on the
 * match's side need Run before their views can be checked. Some tests change shared definitions
 * for a moment and put them back before asserting, so a failed assertion doesn't affect later
 * tests.
 */
using System.Numerics;
using Client.App;
using Engine.Rendering;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.Fight.Room;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Entities.Profile;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.InteractiveObjects;
using KrobleView;
using KrobleView.MatchView;
using KrobleView.MatchView.Bullets;
using KrobleView.MatchView.Effects.EnemyAttackViews;
using KrobleView.MatchView.InteractiveObjects;
using Screens.Skeletons;

namespace Client.Tests.MatchView;

/// <summary>Tests which views show which entities, and which views are created before a match.</summary>
public sealed class RoomBinderTests : MatchViewTests
{
    private static readonly Game.Common.Base.Vector2 Here = new(5f, 5f);

    private readonly IInteractiveObjectFacade _objectFacade;

    public RoomBinderTests()
        : base(location: TestGame.Location)
    {
        // Comes from the match's own container, not from the client's Container that holds the
        // binders and views.
        _objectFacade = Match.Match.Core.Container.GetSingleton<IInteractiveObjectFacade>();
        Container.Create<AttackViewProviderEntity>();
        // The binder creates its own effect provider.
        Domain.All<ZaridoroEffectViewProvider>()[0].DestroySelf();
    }

    /// <summary>Each view that is created during a fight costs a frame.</summary>
    [Fact]
    public void ViewsOfFrequentEntitiesAreCreatedBeforeTheMatch()
    {
        var binder = Container.Create<BattleNormalRoomViewBinder>();
        Run(binder.WarmupCoroutine(Container.GetSingleton<IRoomIdentity>(), [.. Room.Room.Players], []));
        // Taken after the warmup, so any view created later raises a count. Of the pickup views
        // only those with definition Id 1 are counted.
        var before = Count();
        Assert.All(Domain.All<EnemyView>(), static view => Assert.False(view.SceneObject.IsActive));

        // Remembered to prove below that the spawned enemy reached the client. Without that, equal
        // view counts would also pass if nothing had appeared.
        var toys = Domain.All<Game.Client.Fight.Actors.Enemies.Enemy>().Count;
        Match.Spawn(EnemyBehaviorTypes.Fat, Here);
        // The server first reuses pickups that existed before the binder, and so have no view.
        for (var count = Domain.All<Pickup>().Count; Domain.All<Pickup>().Count == count; Run(1))
            _objectFacade.Create(new PickupDescriptor(Here, 1, true));
        _objectFacade.Create(new GraveDescriptor(Here, 5, 5001, Match.Players[0]));
        _objectFacade.Create(new CollectorDescriptor(Here, 1));
        Run(2);
        Assert.True(Domain.All<Game.Client.Fight.Actors.Enemies.Enemy>().Count > toys);
        // Equal counts mean that the new entities took over views from the warmup instead of
        // getting new ones.
        Assert.Equal(before, Count());
        // A reused view must also show the right figure, so the skeleton that was built is
        // compared with the resource the view asks for.
        Assert.All(Domain.All<EnemyView>().Where(static view => view.SceneObject.IsActive), static view =>
            Assert.Equal(view.SkeltaResourceId, ((StaticSkeltaSkeletonDescriptor)view.BuilderResult!.Descriptor).ResourceId, ignoreCase: true));
        // At least one view of each kind must be active, otherwise the warmed up views could have
        // stayed unused.
        foreach (var views in
            new IEnumerable<View>[] { Domain.All<EnemyView>(), Domain.All<PickupView>(), Domain.All<GraveView>(), Domain.All<CollectorView>() })
        {
            Assert.Contains(views, static view => view.SceneObject.IsActive);
        }

        (int Toys, int Pickups, int Graves, int Collectors) Count() =>
            (Domain.All<EnemyView>().Count, Domain.All<PickupView>().Count(static view => view.PickupDef.Id == 1),
                Domain.All<GraveView>().Count, Domain.All<CollectorView>().Count);
    }

    /// <summary>The steps after the error are needed as well.</summary>
    [Fact]
    public void WarmupContinuesAfterAnError()
    {
        var binder = Container.Create<PartlyFailingBinder>();
        Run(binder.WarmupCoroutine(Container.GetSingleton<IRoomIdentity>(), [.. Room.Room.Players], []));
        // Made is 2 only if the step behind the throwing one ran; a warmup that stopped at the
        // error would leave it at 1.
        Assert.Equal(2, binder.Made);
    }

    /// <summary>The border of an arena stops players, but is invisible.</summary>
    [Theory]
    [InlineData("box", 1)]
    [InlineData("border_gb", 0)]
    public void InvisibleObstaclesAreNotDrawn(string name, int views)
    {
        Container.Create<FlagCaptureRoomViewBinder>();
        var def = BaseDataFacade.Instance.ObstacleDefs[1];
        var before = def.Name;
        // The definition is shared through BaseDataFacade, so the name is changed only while the
        // obstacle is created.
        def.Name = name;
        // With a rotation of 90 degrees the x scale of 2 points along the vertical axis, which
        // matches the sorting rise of 2 expected below.
        Container.Create<Obstacle>(static obstacle =>
        {
            obstacle.ObstacleDefId = 1;
            obstacle.Rotation = 90f;
            obstacle.Scale = new(2f, 3f);
        });
        def.Name = before;
        // This count must be checked by itself, because Assert.All passes on an empty collection.
        // For "border_gb" the checks below therefore test nothing.
        Assert.Equal(views, Domain.All<ObstacleView>().Count);
        // Players can walk behind the obstacle and in front of it.
        Assert.All(Domain.All<ObstacleView>(), static view => Assert.Equal(
            ("Main", 90f, new Vector3(2f, 3f, 1f)),
            (view.SceneObject.GetComponent<SortingGroup>()!.SortingLayerName, MathF.Round(view.Transform.LocalAngle), view.Transform.LocalScale)));
        // Players beside the obstacle aren't covered: it is rotated, and its far edge is 2 units above its position.
        Assert.All(Domain.All<ObstacleView>(), static view => Assert.Equal(2f, view.SceneObject.GetComponent<SortingGroup>()!.SortingRise, 0.01f));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TrapsAreShownAsFiguresOrEffects(bool isFigure)
    {
        Container.Create<FlagCaptureRoomViewBinder>();
        var def = BaseDataFacade.Instance.TrapDefs.Values.First();
        var before = def.IsSkeltaView;
        def.IsSkeltaView = isFigure;
        _objectFacade.Create(new TrapDescriptor(Here, def.Id, 1, 50));
        Run(2);
        // Put back only after Run, since the trap's view appears while the frames run and depends
        // on this flag.
        def.IsSkeltaView = before;
        // Compares both kinds at once: a figure must give (true, false), so a trap shown both ways
        // fails too.
        Assert.Equal((isFigure, !isFigure), (Domain.All<SkeltaTrapView>().Count == 1, Domain.All<TrapView>().Count == 1));
    }

    [Fact]
    public void ObjectsLeftByPerksHaveViews()
    {
        Container.Create<FlagCaptureRoomViewBinder>();
        // The steal cloud and the steal zone both refer to a perk, so one whose logic is
        // StealCloudAll is looked up instead of relying on a fixed id.
        var perk = BaseDataFacade.Instance.PerkDefs.Values.First(static perk => perk.AbilityLogic == AbilityLogic.StealCloudAll).Id;
        _objectFacade.Create(new MagnetDescriptor(Here, Match.Players[0], 2f, 100));
        _objectFacade.Create(new StealCloudDescriptor(Here, Match.Players[0], perk, 100));
        _objectFacade.Create(new StealZoneDescriptor(Match.Players[0], perk, 100));
        _objectFacade.Create(new WallDescriptor(Here, 1.5f, 1, 100));
        _objectFacade.Create(new EnemyTrapDescriptor(Here, 2f, 1, 100, 50, 1, default, BaseDataFacade.Instance.TrapDefs.Keys.First()));
        Run(2);
        // Checks each type separately, so a missing view can't be hidden by a second view of
        // another object.
        foreach (var views in new IEnumerable<View>[]
        {
            Domain.All<MagnetView>(), Domain.All<StealCloudView>(), Domain.All<StealZoneActorView>(), Domain.All<WallView>(), Domain.All<EnemyTrapView>(),
        })
        {
            Assert.Single(views);
        }
    }

    /// <summary>Some figures are always visible, others wait for a script.</summary>
    [Fact]
    public void InteractiveFiguresAreHiddenAtFirst()
    {
        var figures = Container.Create<SkeltaAnimationObjectManager>();
        Run(figures.WarmupCoroutine());
        // Assert.Single also returns the element, so this both requires exactly one environment
        // figure and hands it to the next check.
        var always = Assert.Single(figures.EnvironmentAnimations);
        Assert.Equal((true, "idle"), (always.SceneObject.IsActive, ((Figure)always.SkeletonAnimation!).Playing[0]));
        var later = Assert.Single(figures.InteractiveAnimations).Value;
        // The figure is already placed at its position while inactive, so a script only has to
        // activate it where it stands.
        Assert.Equal((false, new Vector3(3f, 2f, 0f)), (later.SceneObject.IsActive, later.Transform.Position));
    }

    private sealed class PartlyFailingBinder : EntityViewBinderBase
    {
        public int Made { get; private set; }

        /// <summary>
        /// Puts the throwing step between two counting ones, so the count tells whether the warmup
        /// got past the error.
        /// </summary>
        protected override IEnumerable<Action> GetWarmupSteps(IRoomIdentity roomIdentity, IReadOnlyCollection<UserProfileProtectedEntry> users) =>
            [() => Made++, static () => throw new InvalidOperationException("There is no bench"), () => Made++];
    }
}
