/*
 * Creates arena objects on the server and checks what their client views show, play and cover.
 * Create builds an object from a descriptor and runs the match, after which its client counterpart
 * can be found in Domain and given to a view as its model. The tests then change objects or let
 * their time pass, and read the views again. Match.Players[0] is the player whom the client
 * controls, so its objects count as the viewer's own. Subscriptions to game events belong to a
 * composite disposable and end with their test.
 */
using System.Numerics;
using Client.Hud.World;
using Core.Rx;
using Engine;
using Engine.Effects;
using Engine.Rendering;
using Game.Client.Fight;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.InteractiveObjects;
using KrobleView;
using KrobleView.MatchView;
using KrobleView.MatchView.Effects;
using KrobleView.MatchView.InteractiveObjects;
using Screens.Events;
using Point = Game.Common.Base.Vector2;

namespace Client.Tests.MatchView;

/// <summary>Tests the views of pickups, traps and other things in the arena.</summary>
public sealed class ArenaObjectViewTests : MatchViewTests
{
    private const int Kroble = 1;
    private const int Flag = 4;

    private static readonly Point Place = new(5f, 5f);

    /// <summary>
    /// The tests that use it depend on no particular trap, so the first definition is taken, looked
    /// up anew at each use.
    /// </summary>
    private static int Puddle => BaseDataFacade.Instance.TrapDefs.Keys.First();

    [Fact]
    public void PickupsFallToTheGroundAndDisappearWhenTaken()
    {
        var taken = new List<GameViewEventPlayerPickup>();
        using var owner = RxExtensions.CreateCompositeDisposable();
        owner.Subscribe<GameViewEventPlayerPickup>(taken.Add, GameEventQueue.Immediately);
        Container.Create<PlayerView>(view => view.Model = Room.Room.Match!.ControlledPlayer);
        // The cast names the server's class in full because the test sets PickedBy and IsDead on
        // it; the short name Pickup means the client's class.
        var pickup = (Game.Server.Fight.Actors.InteractiveObjects.Pickup)Create(new PickupDescriptor(Place, Kroble, true));
        var view = Show(pickup);
        // Only the figure falls: it starts 1 unit above the view's root and reaches height 0,
        // while the root marks the place on the ground.
        Assert.Equal((true, 1f), (view.SceneObject.IsActive, view.Graphics().LocalPosition.Y));
        Run(2);
        Assert.Equal((Place.ToVellum(), 0f), (view.Transform.Position2d(), view.Graphics().LocalPosition.Y));

        // The effect starts at the pickup's position.
        Container.Create<ArenaView>(view => view.Model = Domain.All<Arena>()[0]);
        (pickup.PickedBy, pickup.IsDead) = (Match.Players[0], true);
        Room.Run(1);
        Assert.Equal(Place.ToVellum(), Domain.All<PickupEffectView>().Single().Transform.Position2d());
        Run(2);
        // The view came from a pool, so its end is read from the inactive scene object and not
        // from IsAlive.
        Assert.False(view.SceneObject.IsActive);
        Assert.Single(taken);
    }

    /// <summary>All players look for the flag.</summary>
    [Theory]
    [InlineData(Kroble, 0)]
    [InlineData(Flag, 1)]
    public void OnlyFlagsAreMarkedOnTheMinimap(int pickupDefId, int marks)
    {
        var pickup = Create(new PickupDescriptor(Place, pickupDefId, true));
        // Inactive widgets are counted too, so a mark that is merely hidden on a kroble would also
        // fail the test.
        Assert.Equal(marks, Show(pickup).SceneObject.GetComponentsInChildren<FlagInformerMinimapWidget>(includeInactive: true).Count());
    }

    /// <summary>Players have to leave the areas of opponents, but not their own.</summary>
    [Fact]
    public void AreasOfOpponentsHaveTheirOwnColour()
    {
        var greedy = BaseDataFacade.Instance.PerkDefs.Values.First(static perk => perk.AbilityLogic == AbilityLogic.StealCloudAll).Id;
        // Each kind is created for the own player first and for the opponent second, which gives
        // the repeated order false, true in the expected values below.
        for (var i = 0; i < 2; i++)
        {
            var player = Match.Players[i];
            Create(new MagnetDescriptor(Place, player, 2f, 100));
            Create(new StealCloudDescriptor(Place, player, greedy, 100));
            Create(new StealZoneDescriptor(player, greedy, 100));
            Create(new TrapDescriptor(Place, Puddle, player.PlayerNetId, 100));
        }
        foreach (var player in Domain.All<Game.Client.Fight.Actors.Player>())
            Container.Create<PlayerView>(view => view.Model = player);
        View[] views =
        [
            .. Domain.All<Magnet>().Select(magnet => Container.Create<MagnetView>(view => view.Model = magnet)),
            .. Domain.All<StealCloud>().Select(cloud => Container.Create<StealCloudView>(view => view.Model = cloud)),
            .. Domain.All<StealZone>().Select(zone => Container.Create<StealZoneActorView>(view => view.Model = zone)),
            .. Domain.All<Trap>().Select(trap => Container.Create<TrapView>(view => view.Model = trap)),
        ];
        Assert.Equal(
            [false, true, false, true, false, true, false, true],
            views.Select(static view => view.SceneObject.GetComponentInChildren<Effect>(includeInactive: true)!.IsOthers));
    }

    /// <summary>One kind takes krobles only from players, the other also those on the ground.</summary>
    [Fact]
    public void DifferentKindsOfStealCloudsLookDifferent()
    {
        foreach (var ability in new[] { AbilityLogic.StealCloudPlayers, AbilityLogic.StealCloudAll })
        {
            Create(new StealCloudDescriptor(
                Place, Match.Players[0], BaseDataFacade.Instance.PerkDefs.Values.First(perk => perk.AbilityLogic == ability).Id, 100));
        }
        // The query is lazy: the views are created while Distinct().Count() runs through it, so
        // going through it a second time would create them again. A cloud's look is reduced to the
        // names of its child objects.
        var pictures = Domain.All<StealCloud>().Select(cloud => Container.Create<StealCloudView>(view => view.Model = cloud))
            .Select(static view => string.Join(' ', view.Transform.Children.Select(static picture => picture.SceneObject.Name)));
        Assert.Equal(2, pictures.Distinct().Count());
    }

    [Fact]
    public void StealZonesFollowTheirOwner()
    {
        var perk = BaseDataFacade.Instance.PerkDefs.Values.First(static perk => perk.AbilityLogic == AbilityLogic.StealCloudAll).Id;
        // The zone lasts 30. Create has used 2 of them and the next run 5 when the positions are
        // compared; the last run of 30 then passes its end.
        Create(new StealZoneDescriptor(Match.Players[0], perk, 30));
        var player = Container.Create<PlayerView>(view => view.Model = Room.Room.Match!.ControlledPlayer);
        var view = Container.Create<StealZoneActorView>(view => view.Model = Domain.All<StealZone>()[0]);
        // Only the player is moved. The zone was created without a place of its own, so its view
        // can only be right by following the owner.
        Match.Players[0].Position = Place;
        Run(5);
        Assert.Equal(player.Transform.Position, view.Transform.Position);
        Run(30);
        Assert.False(view.IsAlive());
    }

    [Fact]
    public void TrapViewsFadeInAndEndWithTheirTrap()
    {
        // The trap lasts 10: it is still there after the 2 of Create and 2 more, and past its end
        // after another 12, at 16.
        Create(new TrapDescriptor(Place, Puddle, 1, 10));
        var view = Container.Create<SkeltaTrapView>(view => view.Model = Domain.All<Trap>()[0]);
        Assert.Equal(Place.ToVellum(), view.Transform.Position2d());
        Run(2);
        Assert.Equal((true, 1f), (view.IsAlive(), ((Figure)view.SkeletonAnimation!).Alpha));
        Run(12);
        Assert.False(view.IsAlive());
    }

    /// <summary>The fence is a part of the ground's picture.</summary>
    [Fact]
    public void FenceCoversPuddles()
    {
        // The ground reaches 4 units farther than the arena on each side.
        BaseDataFacade.Instance.Location.GetLevelDef(Match.Location).HugeBackgroundOriginalSize = new Point(32f, 24f) * 280f;
        // The background size has to be set before this view is created. Ground of 32 by 24 units
        // less 4 on each side leaves an arena from -12 to 12 and from -8 to 8, so the point
        // (-11.9, 7.9) is free, while those at 12.1 and 8.1 lie under the fence.
        Container.Create<ArenaView>(view => view.Model = Domain.All<Arena>()[0]);
        var fence = SceneManager.FindComponents<MeshRenderer>().Single(static renderer => renderer.SceneObject.Name == "surroundings");
        Assert.Equal(
            [false, false, true, true, true, true],
            new Vector2[] { new(0f, 0f), new(-11.9f, 7.9f), new(-12.1f, 0f), new(12.1f, 0f), new(1f, 8.1f), new(15f, -11f) }.Select(IsCovered));

        foreach (var trap in BaseDataFacade.Instance.TrapDefs.Keys)
            Create(new TrapDescriptor(Place, trap, Match.Players[0].PlayerNetId, 100));
        foreach (var trap in Domain.All<Trap>())
        {
            // Both kinds of view are tried with each trap, because either one has to sort itself
            // below the fence.
            foreach (var puddle in
                new View[] { Container.Create<TrapView>(view => view.Model = trap), Container.Create<SkeltaTrapView>(view => view.Model = trap) })
            {
                // Sorting orders can only be compared within one sorting layer, so the layers must
                // be equal before the lower order proves that the fence covers the puddle.
                var sortingGroup = puddle.SceneObject.GetComponent<SortingGroup>()!;
                Assert.Equal((fence.SortingLayerName, true), (sortingGroup.SortingLayerName, sortingGroup.SortingOrder < fence.SortingOrder));
            }
        }

        // Tells whether a triangle of the fence contains the point. The vertices are used as the
        // mesh stores them, without the fence's transform, so the point is in the mesh's own
        // coordinates.
        bool IsCovered(Vector2 point)
        {
            var mesh = fence.Mesh!;
            // Three successive indices make up one triangle.
            for (var i = 0; i < mesh.Indices.Length; i += 3)
            {
                var (a, b, c) = (Corner(i), Corner(i + 1), Corner(i + 2));
                // Side is negative when the point lies to the right of an edge, so inside a
                // clockwise triangle all three values are negative; 0 means that the point is on
                // the edge's line, and edges count as covered. With the corners (0, 0), (0, 1) and
                // (1, 0), the point (0.2, 0.2) gives -0.2, -0.6 and -0.2.
                if (Side(a, b) <= 0f && Side(b, c) <= 0f && Side(c, a) <= 0f)
                    return true;
            }
            return false;

            Vector2 Corner(int index) => mesh.Vertices[mesh.Indices[index]].Position;
            float Side(Vector2 from, Vector2 to) => Vector2.Cross(to - from, point - from);
        }
    }

    /// <summary>Players who step out of an area must be out of its reach.</summary>
    [Fact]
    public void AreasAreDrawnAsLargeAsTheirReach()
    {
        // The model is 2 units wide at scale 1, so the scale of a picture equals its radius and
        // twice the scale is its diameter. It has to be set before the views are created.
        EffectModel = Square(2f);
        var (own, greedy) = (Match.Players[0], BaseDataFacade.Instance.PerkDefs.Values.First(static perk => perk.AbilityLogic == AbilityLogic.StealCloudAll));
        Container.Create<PlayerView>(view => view.Model = Room.Room.Match!.ControlledPlayer);
        Create(new MagnetDescriptor(Place, own, 1.5f, 100));
        Create(new StealCloudDescriptor(Place, own, greedy.Id, 100));
        Create(new TrapDescriptor(Place, Puddle, own.PlayerNetId, 100));
        // The client knows no owner with the id 77. This trap is created last, so its view is
        // views[^1], which the comparison of sizes leaves out.
        Create(new TrapDescriptor(Place, Puddle, 77, 100));
        View[] views =
        [
            Container.Create<MagnetView>(view => view.Model = Domain.All<Magnet>()[0]),
            Container.Create<StealCloudView>(view => view.Model = Domain.All<StealCloud>()[0]),
            .. Domain.All<Trap>().Select(trap => Container.Create<TrapView>(view => view.Model = trap)),
        ];
        // The magnet's radius of 1.5 gives 3, the cloud's radius comes from its perk, and the trap
        // is as large as own[0]. Single also makes sure that all pictures of one view have the
        // same scale.
        Assert.Equal(
            [3f, 2f * greedy.AttributeBaseValues[AttributeType.PerkRadius], 2f * own[0]!.Radius],
            views[..^1].Select(static view => 2f * view.Transform.Children.Select(static picture => picture.LocalScale.X).Distinct().Single()));
        // The size is unknown if the trap's owner is unknown.
        Run(1);
        Assert.False(views[^1].IsAlive());
    }

    /// <summary>Loops that nobody ends would play until the match is over.</summary>
    [Fact]
    public void SoundLoopsEndWithTheirObjects()
    {
        // Holds the source ids of loops that have started and not yet ended; a repeated start with
        // the same id adds nothing.
        HashSet<object> loops = [];
        using var owner = RxExtensions.CreateCompositeDisposable();
        Follow<GameViewEventInteractiveObjectLoop>();
        Follow<GameViewEventDynamicInteractiveObjectLoop>();
        Follow<GameViewEventStealCloudActive>();
        Follow<GameViewEventStealZoneActive>();
        var perk = BaseDataFacade.Instance.PerkDefs.Values.First(static perk => perk.AbilityLogic == AbilityLogic.StealCloudAll).Id;
        Create(new MagnetDescriptor(Place, Match.Players[0], 2f, 20));
        Create(new StealCloudDescriptor(Place, Match.Players[0], perk, 20));
        Create(new StealZoneDescriptor(Match.Players[0], perk, 20));
        Container.Create<PlayerView>(view => view.Model = Room.Room.Match!.ControlledPlayer);
        Container.Create<MagnetView>(view => view.Model = Domain.All<Magnet>()[0]);
        Container.Create<StealCloudView>(view => view.Model = Domain.All<StealCloud>()[0]).Model!.IsStealing = true;
        Container.Create<StealZoneActorView>(view => view.Model = Domain.All<StealZone>()[0]).Model!.IsStealing = true;
        // The three objects have five loops between them once the cloud and the zone are stealing.
        // Loops that shared a source id would be counted as one.
        Assert.Equal(5, loops.Count);
        Run(30);
        Assert.Empty(loops);

        // Subscribes to one type of loop event; the constraint gives access to IsStart and
        // SourceId. It has to be called before the views are created, as a start that was missed
        // would not be counted.
        void Follow<T>()
            where T : IGameEventSoundLoop => owner.Subscribe<T>(
                loop => _ = loop.IsStart ? loops.Add(loop.SourceId!) : loops.Remove(loop.SourceId!), GameEventQueue.Immediately);
    }

    /// <summary>The entity is pooled, and reappears where the next trap is left.</summary>
    [Fact]
    public void EnemyTrapsAreShownWhereAndWhileTheyDealDamage()
    {
        // The 5 among the arguments lets this trap end within the Run(10) below, whereas the next
        // trap gets 50 in the same position.
        Create(new EnemyTrapDescriptor(Place, 2f, 1, 100, 5, 1, default, Puddle));
        var view = Container.Create<EnemyTrapView>(view => view.Model = Domain.All<EnemyTrap>()[0]);
        Assert.Equal((true, Place.ToVellum()), (view.SceneObject.IsActive, view.Transform.Position2d()));
        Run(10);
        Assert.False(view.SceneObject.IsActive);

        var next = new Point(-3f, 2f);
        // No second view is created here: the existing one has to notice that its model is in use
        // again, and return at the new place.
        Create(new EnemyTrapDescriptor(next, 2f, 1, 100, 50, 1, default, Puddle));
        Assert.Equal((true, next.ToVellum()), (view.SceneObject.IsActive, view.Transform.Position2d()));
    }

    /// <summary>Players must see where the wall is, and that it is gone.</summary>
    [Fact]
    public void WallsAreDrawnInTheirSizeAndDisappearInTime()
    {
        HashSet<object> loops = [];
        using var owner = RxExtensions.CreateCompositeDisposable();
        owner.Subscribe<GameViewEventInteractiveObjectLoop>(
            loop => _ = loop.IsStart ? loops.Add(loop.SourceId!) : loops.Remove(loop.SourceId!), GameEventQueue.Immediately);
        EffectModel = Square(2f);
        Create(new WallDescriptor(Place, 1.5f, 1, 20));
        var wall = Domain.All<Wall>()[0];
        var view = Container.Create<WallView>(view => view.Model = wall);
        Run(1);
        // Single also checks that the wall has just one picture. With a model 2 units wide, the
        // radius of 1.5 becomes the scale 1.5, which is 3 units across.
        var ring = view.Transform.Children.Single();
        Assert.Equal((Place.ToVellum(), 3f, 1), (ring.Position2d(), 2f * ring.LocalScale.X, loops.Count));
        // The view ends slightly before its wall does. While it lives, at least 2 must remain on
        // the timer, which also ends the loop with a failure if the view outlives that limit;
        // afterwards 0 to 2 remain.
        while (view.IsAlive())
        {
            Assert.True(wall.TickTimer.Remained >= 2);
            Run(1);
        }
        Assert.InRange(wall.TickTimer.Remained, 0, 2);
        Assert.Empty(loops);
    }

    [Fact]
    public void PickupsTakenByAMagnetAreSilent()
    {
        var taken = new List<GameViewEventPlayerPickup>();
        using var owner = RxExtensions.CreateCompositeDisposable();
        owner.Subscribe<GameViewEventPlayerPickup>(taken.Add, GameEventQueue.Immediately);
        Container.Create<PlayerView>(view => view.Model = Room.Room.Match!.ControlledPlayer);
        var pickup = (Game.Server.Fight.Actors.InteractiveObjects.Pickup)Create(new PickupDescriptor(Place, Kroble, true));
        Show(pickup);
        // The mark is set before the pickup is taken, without a run in between, so the client
        // cannot see a taken pickup that is not marked. A pickup that no magnet pulls raises one
        // event, as the first test shows.
        pickup.IsPulledByMagnet = true;
        pickup.PickedBy = Match.Players[0];
        pickup.IsDead = true;
        Run(2);
        Assert.Empty(taken);
    }

    /// <summary>
    /// Creates an object on the server and runs the match so that it reaches the client. The result
    /// is the server's object; tests look up the client's counterpart in Domain. The 2 runs count
    /// towards the lifetime given in the descriptor.
    /// </summary>
    private IInteractiveObject Create(IInteractiveObjectDescriptor descriptor)
    {
        var created = Match.Players[0].GetSingleton<IInteractiveObjectFacade>().Create(descriptor)!;
        Run(2);
        return created;
    }

    private PickupView Show(IInteractiveObject created)
    {
        // Both sides use the same node id, which leads from the server's object to the client's
        // pickup.
        var pickup = Domain.All<Pickup>().Single(pickup => pickup.Node.Id == created.Node.Id);
        // Tuple assignments run from left to right, so the view has its definition before it gets
        // its model.
        return Container.Create<ModelPool<PickupView>>().GetOrCreate(view => (view.PickupDef, view.Model) = (pickup.PickupDef, pickup));
    }
}

/// <summary>
/// Graphics looks among the direct children by name and throws if there is no such child or more
/// than one, so it does not suit views whose figure lies deeper.
/// </summary>
internal static class ViewExtensions
{
    /// <summary>Returns the only figure of a view.</summary>
    public static Transform Graphics(this View view) => view.Transform.Children.Single(static child => child.SceneObject.Name == "Figure");
}
