namespace Engine.Properties;

/// <summary>
/// A template and its copy. Both trees have the same shape, so the counterpart of an object is found by its position.
/// </summary>
internal readonly struct TemplateCopy(Transform template, Transform copy)
{
    /// <summary>Returns the value for the copy: the counterpart in its own tree, a copy of the data, or the shared object.</summary>
    public T Of<T>(T value)
    {
        if (value is null || Sharing<T>.IsShared)
            return value;
        object counterpart = value switch
        {
            Transform transform => Find(transform) ?? transform,
            SceneObject sceneObject => Find(sceneObject.Transform)?.SceneObject ?? sceneObject,
            Component component => Find(component) ?? component,
            _ => Copier.Of(value.GetType())?.Copy(value, this) ?? value,
        };
        return (T)counterpart;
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
