using System.Numerics;
using Engine.Properties;

namespace Engine;

/// <summary>
/// Copies trees of objects with all their authored values. References from one part to another point into the copy, all others stay
/// as they are. The copy wakes when it is in its place, unless it is inactive.
/// </summary>
/// <example><code>
/// var template = new SceneObject("Bullet", SceneManager.Templates);     // never wakes itself
/// template.AddComponent&lt;SpriteRenderer&gt;().Sprite = bullet;
///
/// var shot = template.Instantiate(position);
/// </code></example>
public static class Templates
{
    // Copies grow up here, where nothing wakes.
    private static readonly Scene Nursery = new("Nursery", isRunning: false);

    /// <summary>A copy that stands inside its parent, or in the active scene, as the template stands in its own.</summary>
    public static SceneObject Instantiate(this SceneObject template, Transform? parent = null, bool keepWorld = false) =>
        Wake(Copy(template, parent, keepWorld));

    /// <summary>A copy at a place in the world.</summary>
    public static SceneObject Instantiate(
        this SceneObject template, Vector3 position, Quaternion? rotation = null, Transform? parent = null) =>
        Wake(Copy(template, position, rotation, parent));

    /// <inheritdoc cref="Instantiate(SceneObject, Transform, bool)"/>
    /// <returns>The same component of the copy.</returns>
    public static T Instantiate<T>(this T template, Transform? parent = null, bool keepWorld = false)
        where T : Component => Wake(template, Copy(template.SceneObject, parent, keepWorld));

    /// <inheritdoc cref="Instantiate(SceneObject, Vector3, Quaternion?, Transform)"/>
    /// <returns>The same component of the copy.</returns>
    public static T Instantiate<T>(this T template, Vector3 position, Quaternion? rotation = null, Transform? parent = null)
        where T : Component => Wake(template, Copy(template.SceneObject, position, rotation, parent));

    private static SceneObject Wake(SceneObject copy)
    {
        copy.SettleActivity();
        return copy;
    }

    private static T Wake<T>(T template, SceneObject copy)
        where T : Component
    {
        // Looked up first: the hooks may add and remove others.
        var component = (T)copy.Components[template.IndexInObject];
        copy.SettleActivity();
        return component;
    }

    private static SceneObject Copy(SceneObject template, Vector3 position, Quaternion? rotation, Transform? parent)
    {
        var copy = Copy(template, parent, keepWorld: false);
        copy.Transform.Position = position;
        copy.Transform.Rotation = rotation ?? Quaternion.Identity;
        return copy;
    }

    private static SceneObject Copy(SceneObject template, Transform? parent, bool keepWorld)
    {
        ObjectDisposedException.ThrowIf(template.IsDestroyed, template);
        // All parts have to be there before references between them can be set.
        var copy = CopyParts(template, null);
        CopyValues(template, copy, new TemplateCopy(template.Transform, copy.Transform));
        copy.Transform.Move(parent, SceneManager.BirthScene, keepWorld);
        return copy;
    }

    private static SceneObject CopyParts(SceneObject template, Transform? parent)
    {
        var copy = new SceneObject(template.Name, Nursery) { Tag = template.Tag, Layer = template.Layer };
        copy.SetActive(template.IsActiveSelf);
        copy.Transform.Move(parent, Nursery, keepWorld: false);
        copy.Transform.CopyPlace(template.Transform);
        foreach (var component in template.Components)
            copy.AddSleeping(component.Kind);
        foreach (var child in template.Transform.Children)
            CopyParts(child.SceneObject, copy.Transform);
        return copy;
    }

    private static void CopyValues(SceneObject template, SceneObject copy, in TemplateCopy references)
    {
        for (var i = 0; i < template.Components.Count; i++)
            template.Components[i].Kind.Properties.Copy(template.Components[i], copy.Components[i], references);
        for (var i = 0; i < template.Transform.Children.Count; i++)
            CopyValues(template.Transform.Children[i].SceneObject, copy.Transform.Children[i].SceneObject, references);
    }
}
