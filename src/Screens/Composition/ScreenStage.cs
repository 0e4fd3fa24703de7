using Autofac;
using Core.Client.UI;
using Core.Client.Vellum.UI.Layers;
using Core.Rx;
using Core.Rx.IoC;
using Engine;
using Engine.Ui;
using Engine.Views;

namespace Core.Client.Vellum.UI;

/// <summary>The shared resources of all screens: view files, translated texts and the reactive facade.</summary>
public sealed record ScreenResources(ViewLibrary Views, ILocalizer Localizer, IRxFacade RxFacade);

/// <summary>A canvas with the screens of one part of the program, and the container that creates them.</summary>
/// <example><code>
/// // All views whose files say layer=Main or layer=Stack; the layer Stack is on top.
/// using var stage = new ScreenStage("Lobby", resources, ["Main", "Stack"]);
/// stage.Manager.ShowView&lt;ShopViewModel&gt;();
/// </code></example>
public sealed class ScreenStage : IDisposable
{
    private readonly SceneObject? _events;
    private readonly IContainer _container;

    /// <param name="name">The name of the canvas.</param>
    /// <param name="layers">The layers from bottom to top. Those whose name ends with '!' take no part in focus and back navigation.</param>
    /// <param name="register">Registers further dependencies of the screens.</param>
    public ScreenStage(string name, ScreenResources resources, IReadOnlyList<string> layers, Action<ContainerBuilder>? register = null)
    {
        Label.Translate = resources.Localizer.Localize;
        Canvas = Canvas.Create(name);
        // One event system serves all canvases; a second one would trigger every button twice.
        if (EventSystem.Current is null)
        {
            _events = new SceneObject("Events");
            _events.AddComponent<EventSystem>();
        }
        var places = layers.ToDictionary(static layer => layer.TrimEnd('!'), AddLayer);
        var builder = new ContainerBuilder();
        builder.RegisterModule(new ScreensModule(
            resources.Views,
            [
                .. from screen in resources.Views.GetScreens(places.Keys)
                   select new ViewSettings(screen.ViewModel, screen.View, places[screen.Layer], screen.IsKept),
            ],
            resources.RxFacade));
        builder.RegisterInstance(Canvas).ExternallyOwned();
        builder.RegisterInstance(resources.Localizer).ExternallyOwned();
        register?.Invoke(builder);
        _container = builder.Build();
    }

    public Canvas Canvas { get; }

    public IUIManager Manager => _container.Resolve<IUIManager>();

    public void Dispose()
    {
        try
        {
            Manager.ResetLayers();
        }
        finally
        {
            // Has to run even if a screen fails to close: the injector of this stage would go on injecting new components otherwise.
            _container.Dispose();
            _events?.DestroyNow();
            Canvas.SceneObject.DestroyNow();
        }
    }

    private Transform AddLayer(string name)
    {
        var layer = Canvas.SceneObject.AddChild(name.TrimEnd('!'));
        layer.Transform.Rect!.Cover();
        if (name.EndsWith('!'))
            layer.AddComponent<LayerSettings>().IgnoreLayersLogic = true;
        return layer.Transform;
    }
}
