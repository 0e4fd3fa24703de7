namespace Engine.Views;

/// <summary>Connects an object and everything below it with a view-model, including inactive parts.</summary>
public static class Binder
{
    /// <summary>Connects a view-model. Does nothing if it is already connected.</summary>
    public static void Connect(SceneObject root, object source)
    {
        for (var i = 0; i < root.Components.Count; i++)
            (root.Components[i] as ViewBindings)?.Connect(source);
        // Contexts connect their children when they get a value, and lists connect their items.
        if (root.GetComponent<ViewContext>() is null)
            ConnectChildren(root, source, root.GetComponent<ItemsView>()?.Count ?? 0);
    }

    public static void Disconnect(SceneObject root)
    {
        for (var i = 0; i < root.Components.Count; i++)
        {
            switch (root.Components[i])
            {
                case ViewBindings bindings:
                    bindings.Disconnect();
                    break;
                // Reset, because the same value from the next view-model would be ignored as unchanged.
                case ViewContext context:
                    context.Value = null;
                    break;
                case ItemsView list:
                    list.Items = null;
                    break;
            }
        }
        foreach (var child in root.Transform.Children)
            Disconnect(child.SceneObject);
    }

    internal static void ConnectChildren(SceneObject root, object source, int first = 0)
    {
        for (var i = first; i < root.Transform.Children.Count; i++)
            Connect(root.Transform.Children[i].SceneObject, source);
    }
}
