/*
 * Builds a canvas, an event system and a view from a text, so that a test can look up objects by
 * path, read their components and run frames. The text has to define a view named "Test", since
 * the constructor instantiates this name. Disposing the stage disposes the host.
 */
using Engine;
using Engine.Hosting;
using Engine.Ui;
using Engine.Views;
using Screens.Widgets.Layout;

namespace Screens.Tests.Widgets;

/// <summary>Shows a view file from the test on a canvas that reacts to input.</summary>
internal sealed class WidgetStage : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly SceneObject _view;

    public WidgetStage(string view)
    {
        ViewTypes.Add(typeof(RadialLayout).Assembly);
        var library = new ViewLibrary();
        library.Add("Test.view", view);
        Canvas = Canvas.Create("Interface");
        new SceneObject("Events").AddComponent<EventSystem>();
        _view = library.Instantiate("Test", Canvas.Transform);
        // Comes last, so that components start with a complete tree and an event system.
        _view.SetActive(true);
    }

    public Canvas Canvas { get; }

    public SceneObject Find(string path) => _view.Transform.Find(path)!.SceneObject;

    public T Get<T>(string path)
        where T : Component => Find(path).GetComponent<T>()!;

    public void Step(float time = 0.02f) => _host.Step(time);

    public void Dispose() => _host.Dispose();
}
