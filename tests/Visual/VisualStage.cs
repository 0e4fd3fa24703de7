using Autofac;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Rx;
using Core.Rx.IoC;
using Engine;
using Engine.Ui;
using Engine.Views;

namespace Visual;

/// <summary>An interface with nothing on it yet, and everything that screens need.</summary>
public sealed class VisualStage : IDisposable
{
    private readonly IContainer _container;
    private readonly SceneObject _events = new("Events");

    /// <param name="screens">Each with the name of its view file's template.</param>
    public VisualStage(params (Type ViewModel, string Template)[] screens)
    {
        var rxFacade = new RxFacade();
        RxExtensions.Initialize(rxFacade);
        ViewTypes.Add(typeof(ScreensModule).Assembly);
        ViewTypes.Add(typeof(VisualStage).Assembly);
        Views = ViewLibrary.Load(Path.Combine(AppContext.BaseDirectory, "views"));
        Canvas = Canvas.Create("Interface");
        _events.AddComponent<EventSystem>();
        var layer = Canvas.SceneObject.AddChild("Stack");
        layer.Transform.Rect!.Stretch();

        var builder = new ContainerBuilder();
        builder.RegisterModule(new ScreensModule(Views, [.. screens.Select(screen => new ViewSettings(screen.ViewModel, screen.Template, layer.Transform))], rxFacade));
        builder.RegisterType<SameText>().As<ILocalizer>();
        _container = builder.Build();
    }

    public ViewLibrary Views { get; }

    public Canvas Canvas { get; }

    public IUIManager Manager => _container.Resolve<IUIManager>();

    public void Dispose()
    {
        Manager.ResetLayers();
        _container.Dispose();
        _events.DestroyNow();
        Canvas.SceneObject.DestroyNow();
    }

    /// <summary>Texts of scenes are written as they are to be seen.</summary>
    private sealed class SameText : ILocalizer
    {
        public string Localize(string? key) => key ?? "";
    }
}
