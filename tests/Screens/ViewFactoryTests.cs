/*
 * Tests how screens are created from ViewSettings and how views behave on a stage without a
 * window. The factory tests build layers under _canvas and get their factory from Create, which
 * makes a separate Autofac container per call; the others work through _stage. Fields are
 * initialized in the order of their declaration, so the host exists before the stage and the
 * canvas, and Dispose goes the other way: containers, stage, host.
 */
using Autofac;
using Core.Client.UI;
using Core.Client.UI.Layers;
using Core.Client.Vellum.UI;
using Core.Client.Vellum.UI.Extensions;
using Core.Client.Vellum.UI.Layers;
using Core.Rx;
using Engine.Hosting;
using Engine.Ui;
using Visual;
using Visual.Examples;

namespace Screens.Tests;

public sealed class ViewFactoryTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly VisualStage _stage = new();
    private readonly Canvas _canvas = Canvas.Create("Layers");
    private readonly List<IContainer> _containers = [];

    /// <summary>
    /// The expected numbers follow the places among the children: Group is child 1 of the canvas
    /// and " Stack " is child 1 of Group, after First, which fits 1 * 100 + 1 = 101; Main is child
    /// 2 of the canvas. The name is trimmed and put in lower case, and the flag set on Group counts
    /// for the layer inside it.
    /// </summary>
    [Fact]
    public void LayersAreNamedAndOrderedByTheirPlaceInTheTree()
    {
        // The first child of the canvas is its camera.
        var group = _canvas.SceneObject.AddChild("Group");
        group.AddComponent<LayerSettings>().IgnoreLayersLogic = true;
        group.AddChild("First");
        var factory = Create(
            new ViewSettings(typeof(FormViewModel), "Form", group.AddChild(" Stack ").Transform),
            new ViewSettings(typeof(CardsViewModel), "Cards", _canvas.SceneObject.AddChild("Main").Transform));
        Assert.Equal(new LayerInfo("stack_101", 101, IgnoreLayersLogic: true), factory.CreateView<FormViewModel>()!.Layer);
        Assert.Equal(new LayerInfo("main_2", 2, IgnoreLayersLogic: false), factory.CreateView<CardsViewModel>()!.Layer);
    }

    [Fact]
    public void OnlySingletonScreensAreReused()
    {
        var layer = _canvas.SceneObject.AddChild("Main").Transform;
        var factory = Create(
            new ViewSettings(typeof(FormViewModel), "Form", layer, IsSingleton: true), new ViewSettings(typeof(CardsViewModel), "Cards", layer));
        var form = factory.CreateView<FormViewModel>();
        Assert.Same(form, factory.CreateView<FormViewModel>());
        Assert.NotSame(factory.CreateView<CardsViewModel>(), factory.CreateView<CardsViewModel>());
        // The first child belongs to form, which was created first. Once its object is destroyed,
        // the factory must build a new view instead of returning the dead one.
        layer.Children[0].SceneObject.DestroyNow();
        var next = factory.CreateView<FormViewModel>();
        Assert.NotSame(form, next);
        ((IViewCache)factory).Clear();
        Assert.NotSame(next, factory.CreateView<FormViewModel>());

        // The shared log may hold lines from earlier tests, so it is emptied first.
        TestLog.Shared.Take();
        Assert.Null(Create().CreateView<FormViewModel>());
        Assert.Equal(["Unable to resolve View!"], TestLog.Shared.Take());
    }

    [Fact]
    public void ClosedWindowLeavesAnAfterimageThatBlocksNoPresses()
    {
        _stage.Manager.SystemMessage("Sure?", "").WithButton("Yes", null, isHighlighted: true);
        _host.Step(0.5f);
        Assert.Empty(Images());
        _stage.Manager.CloseLastView();
        Assert.False(Assert.Single(Images()).IsRaycastTarget);
        // Five steps of 0.04 make 0.2 seconds, after which the afterimage must be gone.
        for (var i = 0; i < 5; i++)
            _host.Step(0.04f);
        Assert.Empty(Images());

        List<Afterimage> Images() => _stage.Canvas.SceneObject.GetComponentsInChildren<Afterimage>();
    }

    [Fact]
    public void ViewFilesCanUseBindingAdaptersAndGameEvents()
    {
        _stage.Views.Add("test.view", """
            view Level for=CardViewModel
              text Level Text <- Progress|FromFloatToStringWithFormat|0.0
              + GameEventOnEnableNoParams EventType=Opened
            """);
        Assert.Empty(_stage.Views.Check());
        // The wrong event type stands on the second line of the text, hence bad.view:2 in the
        // message. Single also requires that test.view still adds no error.
        _stage.Views.Add("bad.view", "view Bad\n  + GameEventOnEnableNoParams EventType=Nothing");
        Assert.Contains("bad.view:2: EventType: Game Event Type is not valid: Nothing", Assert.Single(_stage.Views.Check()).Message);
    }

    public void Dispose()
    {
        // The injectors of containers that aren't disposed would also inject the components of other tests.
        foreach (var container in _containers)
            container.Dispose();
        _stage.Dispose();
        _host.Dispose();
    }

    private IViewFactory Create(params ViewSettings[] settings)
    {
        var builder = new ContainerBuilder();
        builder.RegisterModule(new ScreensModule(_stage.Views, settings, new RxFacade()));
        _containers.Add(builder.Build());
        return _containers[^1].Resolve<IViewFactory>();
    }
}
