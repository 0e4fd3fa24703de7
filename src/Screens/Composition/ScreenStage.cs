using Autofac;
using Core.Client.UI;
using Core.Client.Vellum.UI.Layers;
using Core.Rx;
using Core.Rx.IoC;
using Engine;
using Engine.Ui;
using Engine.Views;

namespace Core.Client.Vellum.UI;

/// <summary>What all screens are made from.</summary>
/// <param name="Views">All view files.</param>
/// <param name="Localizer">The texts of the game.</param>
/// <param name="RxFacade">What screens subscribe with.</param>
public sealed record ScreenResources(ViewLibrary Views, ILocalizer Localizer, IRxFacade RxFacade);

/// <summary>A canvas with the screens of one part of the program, and everything they are made with.</summary>
/// <example><code>
/// // All views whose files say layer=Main or layer=Stack; those on the stack lie above.
/// using var stage = new ScreenStage("Lobby", resources, ["Main", "Stack"]);
/// stage.Manager.ShowView&lt;ShopViewModel&gt;();
/// </code></example>
public sealed class ScreenStage : IDisposable
{
    private readonly SceneObject? _events;
    private readonly IContainer _container;

    /// <param name="name">What its canvas is called.</param>
    /// <param name="resources">What the screens are made from.</param>
    /// <param name="layers">From below. A sign of exclamation behind the name lets focus and going back pass the layer by.</param>
    /// <param name="register">Adds what the screens depend on.</param>
    public ScreenStage(string name, ScreenResources resources, IReadOnlyList<string> layers, Action<ContainerBuilder>? register = null)
    {
        Label.Translate = resources.Localizer.Localize;
        Canvas = Canvas.Create(name);
        // One serves all canvases; a second one would press every button twice.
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
            // A screen that fails to close must not leave those behind who still give things to others.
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
