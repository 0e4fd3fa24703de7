/*
 * Checks the views of graves and of the arcs that connect them with the players who receive
 * krobles. The constructor takes the object facade from the server and installs a binder on the
 * client. Bury then creates a grave on the server and runs ticks until the client shows it. The
 * arc tests add a pipe between grave and player on the client and step single frames, after which
 * they read the points of the line.
 */
using Client.Hud.World;
using Engine.Rendering;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Fight.Pipes;
using Game.Client.Vellum.Fight.Room;
using Game.Common.Base;
using Game.Common.Entities;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.InteractiveObjects;
using KrobleView;
using KrobleView.MatchView;
using KrobleView.MatchView.Bullets;
using KrobleView.MatchView.InteractiveObjects;

namespace Client.Tests.MatchView;

/// <summary>Tests the views of objects that receive or contain krobles.</summary>
public sealed class StationViewTests : MatchViewTests
{
    /// <summary>
    /// The id given to buried graves. It is also the first id in the skin test below.
    /// </summary>
    private const int Grave = 5001;

    /// <summary>
    /// The two places differ in both coordinates, so a reused view that kept its old position would
    /// be noticed.
    /// </summary>
    private static readonly Vector2 Here = new(5f, 5f);
    private static readonly Vector2 There = new(-5f, 3f);

    private readonly IInteractiveObjectFacade _objectFacade;

    public StationViewTests()
    {
        // The facade comes from the container of the server match, so graves made with it reach
        // the client the usual way.
        _objectFacade = Match.Match.Core.Container.GetSingleton<IInteractiveObjectFacade>();
        // The binder creates its own effect provider.
        Domain.All<ZaridoroEffectViewProvider>()[0].DestroySelf();
        Container.Create<FlagCaptureRoomViewBinder>();
    }

    /// <summary>Creating a view in the middle of a fight would cost a frame.</summary>
    [Fact]
    public void GraveViewsAreReused()
    {
        var first = Bury(Here, 12);
        var view = Assert.Single(Domain.All<GraveView>());
        Assert.Equal((true, Here.ToVellum(), 12), (view.SceneObject.IsActive, view.Transform.Position2d(), Count(view)));

        // An empty grave ends. The client loses its entity, but the view stays in the domain and
        // is just hidden.
        first.ResourceAmount = 0;
        Run(2);
        Assert.Empty(Domain.All<Grave>());
        Assert.False(view.SceneObject.IsActive);

        Bury(There, 7);
        // Same proves that the hidden view was taken again, and Single that no second one was
        // created beside it.
        Assert.Same(view, Assert.Single(Domain.All<GraveView>()));
        Assert.Equal((true, There.ToVellum(), 7), (view.SceneObject.IsActive, view.Transform.Position2d(), Count(view)));
    }

    /// <summary>The entity is destroyed before the view has played its last animation.</summary>
    [Fact]
    public void GravesDisappearAtTheirPosition()
    {
        var grave = Bury(Here, 12);
        var view = Domain.All<GraveView>()[0];
        grave.ResourceAmount = 0;
        // Stops at the very tick in which the entity disappears. Running longer would let the last
        // animation end and hide the view.
        while (Domain.All<Grave>().Count > 0)
            Room.Run(1);
        Assert.Equal((true, Here.ToVellum()), (view.SceneObject.IsActive, view.Transform.Position2d()));
    }

    [Fact]
    public void ArcsToDeadPlayersAreHidden()
    {
        Bury(Here, 12);
        var player = Domain.All<Player>()[0];
        Container.Create<KrobleReceiverGravePipe>(pipe => (pipe.Grave, pipe.Receiver) = (Domain.All<Grave>()[0], player));
        var line = Domain.All<KrobleReceiverGravePipeView>().Single().SceneObject.GetComponentInChildren<LineRenderer>()!;
        Host.Step(0.02f);
        // The arc has to be visible first, otherwise the check after the death would pass for an
        // arc that never appeared.
        Assert.True(line.Enabled);
        // The flag is set on the client entity itself, so one frame is enough and no tick is
        // needed.
        player.IsDead = true;
        Host.Step(0.02f);
        Assert.False(line.Enabled);
    }

    /// <summary>The view of a player moves between two ticks, and the arc must not lag behind.</summary>
    [Fact]
    public void ArcsFollowTheViewOfThePlayer()
    {
        Bury(Here, 12);
        var player = Domain.All<Player>()[0];
        var view = Container.Create<PlayerView>(view => view.Model = player);
        Container.Create<KrobleReceiverGravePipe>(pipe => (pipe.Grave, pipe.Receiver) = (Domain.All<Grave>()[0], player));
        var line = Domain.All<KrobleReceiverGravePipeView>().Single().SceneObject.GetComponentInChildren<LineRenderer>()!;
        // A disabled view no longer moves itself to its model, so the shift on the next line
        // remains.
        view.Enabled = false;
        view.Transform.Position += new System.Numerics.Vector3(0.2f, 0f, 0f);
        Host.Step(0.02f);
        // The arc starts 1.3 above the view. With the player at x = 1 the view is at 1.2, and an
        // arc that used the model would start at 1 and fail.
        Assert.Equal(view.Transform.Position2d() + new System.Numerics.Vector2(0f, 1.3f), line.Positions[0]);
        Assert.Equal(Here.ToVellum(), line.Positions[^1]);
    }

    /// <summary>Players choose their own grave.</summary>
    [Theory]
    [InlineData(5001, "grave_1")]
    [InlineData(5003, "grave_3")]
    public void GraveIdSelectsTheSkin(int id, string skin)
    {
        var view = Container.Create<GraveView>(view => view.Id = id);
        Assert.Equal(skin, ((Figure)view.SkeletonAnimation!).Skin);
    }

    /// <summary>
    /// The widget is a sibling of the view, so it is found through the parent, even while it is
    /// inactive.
    /// </summary>
    private static int Count(GraveView view) =>
        view.Transform.Parent!.SceneObject.GetComponentInChildren<GraveInformerWidget>(includeInactive: true)!.CurrentKrobleCount;

    /// <summary>
    /// Creates the grave on the server in the name of the first player. The two ticks let the
    /// client create its entity and view before the caller looks for them.
    /// </summary>
    private Game.Server.Fight.Actors.InteractiveObjects.Grave Bury(Vector2 position, int krobles)
    {
        var grave = (Game.Server.Fight.Actors.InteractiveObjects.Grave)_objectFacade.Create(new GraveDescriptor(position, krobles, Grave, Match.Players[0]))!;
        Run(2);
        return grave;
    }
}
