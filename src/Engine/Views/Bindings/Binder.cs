namespace Engine.Views;

/// <summary>Connects everything below an object with a view-model, inactive parts included.</summary>
public static class Binder
{
    /// <summary>Doing it again with the same one changes nothing.</summary>
    public static void Connect(SceneObject root, object source)
    {
        for (var i = 0; i < root.Components.Count; i++)
            (root.Components[i] as ViewBindings)?.Connect(source);
        // Parts with a context connect what is in them themselves when they get their value, and lists connect their items.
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
                // They must not take the next view-model's value for one that they show already.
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
