using System.Numerics;
using Client.App;
using Engine.Rendering;
using Fight.Tests.Matches;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.Fight.Room;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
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

/// <summary>Which view shows what, and what is made for it before a match begins.</summary>
public sealed class RoomBinderTests : MatchViewTests
{
    private static readonly Game.Common.Base.Vector2 Here = new(5f, 5f);

    private readonly IInteractiveObjectFacade _things;

    public RoomBinderTests()
        : base(location: TestGame.Location)
    {
        _things = Match.Match.Core.Container.GetSingleton<IInteractiveObjectFacade>();
        Container.Create<AttackViewProviderEntity>();
        // The binder brings its own.
        Domain.All<ZaridoroEffectViewProvider>()[0].DestroySelf();
    }

    /// <summary>Each view that is made while somebody fights costs him a frame.</summary>
    [Fact]
    public void WhatComesAllTheTimeHasItsViewsBeforeTheMatchBegins()
    {
        var binder = Container.Create<BattleNormalRoomViewBinder>();
        Run(binder.WarmupCoroutine(Container.GetSingleton<IRoomIdentity>(), [.. Room.Room.Players], []));
        var before = Count();
        Assert.All(Domain.All<EnemyView>(), static view => Assert.False(view.SceneObject.IsActive));

        var toys = Domain.All<Game.Client.Fight.Actors.Enemies.Enemy>().Count;
        Match.Spawn(EnemyBehaviorTypes.Fat, Here);
        // Those that the match had before there was anybody to show them come first.
        for (var known = Domain.All<Pickup>().Count; Domain.All<Pickup>().Count == known; Run(1))
            _things.Create(new PickupDescriptor(Here, 1, true));
        _things.Create(new GraveDescriptor(Here, 5, 5001, Match.Players[0]));
        _things.Create(new CollectorDescriptor(Here, 1));
        Run(2);
        Assert.True(Domain.All<Game.Client.Fight.Actors.Enemies.Enemy>().Count > toys);
        Assert.Equal(before, Count());
        Assert.All(Domain.All<EnemyView>().Where(static view => view.SceneObject.IsActive), static view =>
            Assert.Equal(view.SkeltaResourceId, ((StaticSkeltaSkeletonDescriptor)view.BuilderResult!.Descriptor).ResourceId, ignoreCase: true));
        foreach (var views in new IEnumerable<View>[] { Domain.All<EnemyView>(), Domain.All<PickupView>(), Domain.All<GraveView>(), Domain.All<CollectorView>() })
            Assert.Contains(views, static view => view.SceneObject.IsActive);

        (int Toys, int Pickups, int Graves, int Collectors) Count() =>
            (Domain.All<EnemyView>().Count, Domain.All<PickupView>().Count(static view => view.PickupDef.Id == 1), Domain.All<GraveView>().Count, Domain.All<CollectorView>().Count);
    }

    /// <summary>What comes after it is needed as well.</summary>
    [Fact]
    public void APictureThatIsMissingKeepsNothingElseFromBeingReady()
    {
        var binder = Container.Create<HalfBlindBinder>();
        Run(binder.WarmupCoroutine(Container.GetSingleton<IRoomIdentity>(), [.. Room.Room.Players], []));
        Assert.Equal(2, binder.Made);
    }

    /// <summary>The edge of an arena stops players, but isn't there to be seen.</summary>
    [Theory]
    [InlineData("box", 1)]
    [InlineData("border_gb", 0)]
    public void InvisibleObstaclesAreNotDrawn(string name, int views)
    {
        Container.Create<FlagCaptureRoomViewBinder>();
        var def = BaseDataFacade.Instance.ObstacleDefs[1];
        var before = def.Name;
        def.Name = name;
        Container.Create<Obstacle>(static obstacle => (obstacle.ObstacleDefId, obstacle.Rotation, obstacle.Scale) = (1, 90f, new(2f, 3f)));
        def.Name = before;
        Assert.Equal(views, Domain.All<ObstacleView>().Count);
        // People walk around it, before and behind.
        Assert.All(Domain.All<ObstacleView>(), static view => Assert.Equal(
            ("Main", 90f, new Vector3(2f, 3f, 1f)),
            (view.SceneObject.GetComponent<SortingGroup>()!.SortingLayerName, MathF.Round(view.Transform.LocalAngle), view.Transform.LocalScale)));
        // Whoever stands beside it isn't covered: it reaches 2 units up from its place, as it lies on its side.
        Assert.All(Domain.All<ObstacleView>(), static view => Assert.Equal(2f, view.SceneObject.GetComponent<SortingGroup>()!.SortingRise, 0.01f));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TrapsAreFiguresOrEffects(bool isFigure)
    {
        Container.Create<FlagCaptureRoomViewBinder>();
        var def = BaseDataFacade.Instance.TrapDefs.Values.First();
        var before = def.IsSkeltaView;
        def.IsSkeltaView = isFigure;
        _things.Create(new TrapDescriptor(Here, def.Id, 1, 50));
        Run(2);
        def.IsSkeltaView = before;
        Assert.Equal((isFigure, !isFigure), (Domain.All<SkeltaTrapView>().Count == 1, Domain.All<TrapView>().Count == 1));
    }

    [Fact]
    public void WhatPerksAndWeaponsLeaveIsSeen()
    {
        Container.Create<FlagCaptureRoomViewBinder>();
        var perk = BaseDataFacade.Instance.PerkDefs.Values.First(static perk => perk.AbilityLogic == AbilityLogic.StealCloudAll).Id;
        _things.Create(new MagnetDescriptor(Here, Match.Players[0], 2f, 100));
        _things.Create(new StealCloudDescriptor(Here, Match.Players[0], perk, 100));
        _things.Create(new StealZoneDescriptor(Match.Players[0], perk, 100));
        _things.Create(new WallDescriptor(Here, 1.5f, 1, 100));
        _things.Create(new EnemyTrapDescriptor(Here, 2f, 1, 100, 50, 1, default, BaseDataFacade.Instance.TrapDefs.Keys.First()));
        Run(2);
        foreach (var views in new IEnumerable<View>[]
        {
            Domain.All<MagnetView>(), Domain.All<StealCloudView>(), Domain.All<StealZoneActorView>(), Domain.All<WallView>(), Domain.All<EnemyTrapView>(),
        })
        {
            Assert.Single(views);
        }
    }

    /// <summary>Some stand there all the time, others wait for their part in a lesson.</summary>
    [Fact]
    public void FiguresOfALocationWaitUntilTheyPlay()
    {
        var figures = Container.Create<SkeltaAnimationObjectManager>();
        Run(figures.WarmupCoroutine());
        var always = Assert.Single(figures.EnvironmentAnimations);
        Assert.Equal((true, "idle"), (always.SceneObject.IsActive, ((Figure)always.SkeletonAnimation!).Playing[0]));
        var later = Assert.Single(figures.InteractiveAnimations).Value;
        Assert.Equal((false, new Vector3(3f, 2f, 0f)), (later.SceneObject.IsActive, later.Transform.Position));
    }

    private sealed class HalfBlindBinder : EntityViewBinderBase
    {
        public int Made { get; private set; }

        protected override IEnumerable<Action> GetSpares(IRoomIdentity roomIdentity, IReadOnlyCollection<UserProfileProtectedEntry> users) =>
            [() => Made++, static () => throw new InvalidOperationException("There is no bench"), () => Made++];
    }
}
