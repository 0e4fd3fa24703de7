namespace Engine.Properties;

/// <summary>
/// A tree that is being copied. Both trees have the same shape, so whatever is inside one is found in the other by its place.
/// </summary>
internal readonly struct TemplateCopy(Transform template, Transform copy)
{
    /// <summary>The value that the copy gets: its own part of the tree, its own data, or the shared object.</summary>
    public T Of<T>(T value)
    {
        if (value is null || Sharing<T>.IsShared)
            return value;
        object own = value switch
        {
            Transform transform => Find(transform) ?? transform,
            SceneObject sceneObject => Find(sceneObject.Transform)?.SceneObject ?? sceneObject,
            Component component => Find(component) ?? component,
            _ => Copier.Of(value.GetType())?.Copy(value, this) ?? value,
        };
        return (T)own;
    }

    public Component? Find(Component component) => Find(component.Transform)?.SceneObject.Components[component.IndexInObject];

    private Transform? Find(Transform inTemplate)
    {
        if (inTemplate == template)
            return copy;
        return inTemplate.Parent is { } parent && Find(parent) is { } found ? found.Children[inTemplate.SiblingIndex] : null;
    }

    private static class Sharing<T>
    {
        public static readonly bool IsShared = Copier.IsShared(typeof(T));
    }
}
