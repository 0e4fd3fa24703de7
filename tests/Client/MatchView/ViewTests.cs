/*
 * Checks the lifetime of views: one made through the container of a match room gets an object in
 * the scene and dies with its model or with that scene object. The constructor starts a windowless
 * host, a match and a room, then makes the view manager the container's way to construct views.
 * Thing and ThingView are a minimal model and view, and Story records in order what the view was
 * told.
 */
using Client.Tests.Battle;
using Engine;
using Engine.Hosting;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using KrobleView;

namespace Client.Tests.MatchView;

public sealed class ViewTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly TestMatch _match = new(GameModeCode.BattleForKrobles, players: 1);
    private readonly TestRoom _room;
    private readonly ViewManager _views;

    public ViewTests()
    {
        _room = new TestRoom(_match);
        _room.Room.Initialize();
        _views = new ViewManager(_room.Room.Core!);
        // Core is filled by the time Initialize has run, so the registration has to stay after it
        // and before a test creates a view.
        Container.AddCtor<View>(_views.CreateView);
    }

    private Container Container => _room.Room.Core!.Container;

    [Fact]
    public void ViewsBelongToTheSceneAndToTheMatch()
    {
        var model = Container.Create<Thing>();
        var view = Container.Create<ThingView>(view => view.Model = model);
        Assert.Equal("GameRoot>/Client.Tests.MatchView.ThingView", view.SceneObject.ToString());
        Assert.Equal("started with a thing, 0", view.Story);
        model.Size = 3;
        // The story is compared only after an update of the loop, so a change needn't reach the
        // view at once.
        Container.GetSingleton<Game.Common.Entities.LoopProvider>().Update();
        Assert.Equal("started with a thing, 0, 3", view.Story);

        Container.Destroy(model);
        // For the container the view is dead as soon as its model is, but IsAlive is checked only
        // after the next step of the host.
        Assert.True(Container.IsDead(view));
        _host.Step(0.02f);
        Assert.False(view.IsAlive());
    }

    [Fact]
    public void ViewsEndWithTheirSceneObject()
    {
        var view = _views.CreateSingleton<ThingView>();
        Assert.Same(view, Container.GetSingleton<ThingView>());
        view.SceneObject.DestroyNow();
        Assert.True(Container.IsDead(view));
    }

    public void Dispose()
    {
        // The reverse of the order of creation, so the host outlives the room and the match.
        _room.Dispose();
        _match.Dispose();
        _host.Dispose();
    }
}

public sealed partial class Thing : Entity
{
    [Tracked] public partial int Size { get; set; }
}

public sealed partial class ThingView : View<Thing>
{
    public string Story { get; private set; } = "";

    public override void OnStart() => Story = Model is null ? "started" : "started with a thing";

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        // The binding reports the current value first: a new Thing yields ", 0", and setting Size
        // to 3 then appends ", 3".
        context.For(this).On(view => view.Model!.Size).BindToValue(size => Story += $", {size}");
    }
}
