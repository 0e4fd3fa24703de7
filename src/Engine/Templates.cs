using System.Numerics;
using Engine.Properties;

namespace Engine;

/// <summary>
/// Copies trees of objects with all their authored values. References between parts of the tree refer to the copied parts, all others stay the
/// same. The copy becomes active when it is in its place, unless it is switched off.
/// </summary>
/// <example><code>
/// var template = new SceneObject("Bullet", SceneManager.Templates);     // is never active itself
/// template.AddComponent&lt;SpriteRenderer&gt;().Sprite = bullet;
///
/// var shot = template.Instantiate(position);
/// </code></example>
public static class Templates
{
    // Copies are assembled in this scene, where they aren't active.
    private static readonly Scene StagingScene = new("StagingScene", isRunning: false);

    /// <summary>
    /// Creates a copy below a parent or in the active scene. Its local position is that of the template; with <paramref name="keepWorld"/>, this
    /// becomes its position in the world.
    /// </summary>
    public static SceneObject Instantiate(this SceneObject template, Transform? parent = null, bool keepWorld = false) =>
        Wake(Copy(template, parent, keepWorld));

    /// <summary>Creates a copy at a position in the world. Without a rotation, the copy isn't rotated, even if the template is.</summary>
    public static SceneObject Instantiate(
        this SceneObject template, Vector3 position, Quaternion? rotation = null, Transform? parent = null) =>
        Wake(Copy(template, position, rotation, parent));

    /// <inheritdoc cref="Instantiate(SceneObject, Transform, bool)"/>
    /// <returns>The corresponding component of the copy.</returns>
    public static T Instantiate<T>(this T template, Transform? parent = null, bool keepWorld = false)
        where T : Component => Wake(template, Copy(template.SceneObject, parent, keepWorld));

    private static SceneObject Wake(SceneObject copy)
    {
        copy.UpdateActivity();
        return copy;
    }

    private static T Wake<T>(T template, SceneObject copy)
        where T : Component
    {
        // Look up the component first, because the hooks may add and remove others.
        var component = (T)copy.Components[template.IndexInObject];
        copy.UpdateActivity();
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
        // All parts have to exist before references between them can be set.
        var copy = CopyParts(template, null);
        CopyValues(template, copy, new TemplateCopy(template.Transform, copy.Transform));
        copy.Transform.Move(parent, SceneManager.SceneForNewObjects, keepWorld);
        return copy;
    }

    private static SceneObject CopyParts(SceneObject template, Transform? parent)
    {
        var copy = new SceneObject(template.Name, StagingScene) { Tag = template.Tag, Layer = template.Layer };
        copy.SetActive(template.IsActiveSelf);
        copy.Transform.Move(parent, StagingScene, keepWorld: false);
        copy.Transform.CopyLocalTransform(template.Transform);
        foreach (var component in template.Components)
            copy.AddInactive(component.Kind);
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
