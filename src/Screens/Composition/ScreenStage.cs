using Autofac;
using Core.Client.UI;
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
/// using var stage = new ScreenStage("Shop", resources,
///     [(typeof(ShopViewModel), "Shop", "Main"), (typeof(MessageBoxViewModel), "MessageBox", "Stack")]);
/// stage.Manager.ShowView&lt;ShopViewModel&gt;();
/// </code></example>
public sealed class ScreenStage : IDisposable
{
    private readonly SceneObject _events = new("Events");
    private readonly IContainer _container;

    /// <param name="name">What its canvas is called.</param>
    /// <param name="resources">What the screens are made from.</param>
    /// <param name="screens">Each with its view and its layer. Layers lie over those that are named before them.</param>
    /// <param name="register">Adds what the screens depend on.</param>
    public ScreenStage(
        string name,
        ScreenResources resources,
        IReadOnlyList<(Type ViewModel, string Template, string Layer)> screens,
        Action<ContainerBuilder>? register = null)
    {
        Canvas = Canvas.Create(name);
        _events.AddComponent<EventSystem>();
        var builder = new ContainerBuilder();
        builder.RegisterModule(new ScreensModule(
            resources.Views, [.. screens.Select(screen => new ViewSettings(screen.ViewModel, screen.Template, GetLayer(screen.Layer)))], resources.RxFacade));
        builder.RegisterInstance(resources.Localizer).ExternallyOwned();
        register?.Invoke(builder);
        _container = builder.Build();
    }

    public Canvas Canvas { get; }

    public IUIManager Manager => _container.Resolve<IUIManager>();

    public void Dispose()
    {
        Manager.ResetLayers();
        _container.Dispose();
        _events.DestroyNow();
        Canvas.SceneObject.DestroyNow();
    }

    private Transform GetLayer(string name)
    {
        if (Canvas.Transform.Find(name) is { } known)
            return known;
        var layer = Canvas.SceneObject.AddChild(name).Transform;
        layer.Rect!.Stretch();
        return layer;
    }
}
