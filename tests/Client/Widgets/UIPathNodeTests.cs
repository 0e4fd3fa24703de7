/*
 * Tests that a path system finds the place of a widget in the scene by its id, and by an index as
 * well for widgets in lists. Add builds an item with a button below the canvas and hands the
 * widget the shared _paths, which the tests then ask for the result. Paths begin below the canvas,
 * as in Old/Button. xUnit makes a new instance for each test, so no test sees the widgets of
 * another.
 */
using Client.Features;
using Client.Widgets.Paths;
using Core.Logging;
using Engine;
using Engine.Hosting;

namespace Client.Tests.Widgets;

public sealed class UIPathNodeTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly UIPathNodeSystem _paths = new(LogManager.GetLogger<UIPathNodeSystem>());
    private readonly MetaTutorialStateModel _lessons = new(new MetaTutorialManagerConfig());
    private readonly SceneObject _root = new("Canvas");

    public void Dispose() => _host.Dispose();

    [Fact]
    public void PathIsKnownUntilTheLastWidgetOfItsKindIsDestroyed()
    {
        var first = Add<UIPathNodeWidget>("Old");
        var second = Add<UIPathNodeWidget>("New");
        Assert.True(_paths.GetPath(UIPathNodeId.BackButton, out var path));
        Assert.Equal("Old/Button", path);
        // The id must stay known after this, because the second widget still has it.
        first.SceneObject.DestroyNow();
        Assert.True(_paths.GetPath(UIPathNodeId.BackButton, out _));
        second.SceneObject.DestroyNow();
        Assert.False(_paths.GetPath(UIPathNodeId.BackButton, out _));
    }

    [Fact]
    public void IndexesStartAgainForEachList()
    {
        foreach (var list in new[] { "Cards", "Tiles" })
        {
            // ToArray creates the three widgets now and in order, so that the one added first has
            // index 0.
            var items = Enumerable.Range(0, 3).Select(_ => Add<UIPathNodeIndexedWidget>(list)).ToArray();
            for (var i = 0; i < 3; i++)
            {
                Assert.True(_paths.GetPath(UIPathNodeId.BackButton, i, out var path));
                Assert.Equal($"{list}[{i}]/Button", path);
            }
            foreach (var item in items)
                item.SceneObject.DestroyNow();
            Assert.False(_paths.GetPath(UIPathNodeId.BackButton, 2, out _));
        }
    }

    private T Add<T>(string parent)
        where T : UIPathNodeWidgetBase
    {
        var item = new SceneObject(parent);
        item.Transform.SetParent(_root.Transform);
        // The item stays inactive until the widget has its dependencies, id and root, so that it
        // isn't activated half filled.
        item.SetActive(false);
        var button = new SceneObject("Button");
        button.Transform.SetParent(item.Transform);
        var widget = button.AddComponent<T>();
        widget.Constructor(_paths, _lessons);
        widget.UIPathNodeId = UIPathNodeId.BackButton;
        if (widget is UIPathNodeIndexedWidget indexed)
            indexed.WidgetRoot = item.Transform;
        item.SetActive(true);
        return widget;
    }
}
