/*
 * Gives the widgets A to D under one parent the sibling indexes of a wanted order, one after
 * another, and reads the order back from the names of the parent's children. Each test goes from
 * the creation order to the wanted one, back, and there again, so that indexes left over from an
 * earlier round can do harm if a widget relies on them.
 */
using Engine;
using Engine.Hosting;
using Game.Client.Widgets;

namespace Screens.Tests.Widgets;

public sealed class OrderedWidgetTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });

    public void Dispose() => _host.Dispose();

    /// <summary>Widgets ignore an index that they already have, although moving their siblings has shifted them.</summary>
    [Theory]
    [InlineData("CBDA")]
    [InlineData("DBCA")]
    [InlineData("BADC")]
    [InlineData("DCBA")]
    public void ChangedIndexesReorderAllSiblings(string wanted)
    {
        var list = new SceneObject("List");
        var widgets = "ABCD".Select(name => Add($"{name}")).ToArray();
        for (var i = 0; i < widgets.Length; i++)
            widgets[i].SiblingIndex = i;

        foreach (var order in new[] { wanted, "ABCD", wanted })
        {
            // Subtracting 'A' turns a letter into its place in the array: for "CBDA", widget 2
            // gets index 0 and widget 0 gets index 3.
            for (var i = 0; i < order.Length; i++)
                widgets[order[i] - 'A'].SiblingIndex = i;
            Assert.Equal(order, string.Concat(list.Transform.Children.Select(static child => child.SceneObject.Name)));
        }
        list.DestroyNow();

        OrderedWidget Add(string name)
        {
            var child = new SceneObject(name);
            child.Transform.SetParent(list.Transform);
            return child.AddComponent<OrderedWidget>();
        }
    }
}
