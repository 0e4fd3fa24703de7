using Autofac;
using Engine.Graphics;
using Engine.Rendering;

namespace Visual;

/// <summary>Opens a screen with example data. The class has the name of the view, followed by "Scene".</summary>
public abstract class VisualScene
{
    /// <summary>All scenes by the names of their classes, without "Scene".</summary>
    public static IReadOnlyDictionary<string, VisualScene> All { get; } = typeof(VisualScene).Assembly.GetTypes()
        .Where(static type => !type.IsAbstract && type.IsSubclassOf(typeof(VisualScene)))
        .OrderBy(static type => type.Name, StringComparer.Ordinal)
        .ToDictionary(static type => type.Name.Replace("Scene", ""), static type => (VisualScene)Activator.CreateInstance(type)!);

    /// <summary>Registers the dependencies of the screen.</summary>
    public virtual void Register(ContainerBuilder builder)
    {
    }

    /// <summary>An optional argument for opening the scene, such as the name of a figure.</summary>
    public string? Detail { get; set; }

    /// <summary>The camera for the world, if there is one. The interface is drawn on top of it.</summary>
    public virtual Camera? World => null;

    public virtual Color Background => new(0.16f, 0.36f, 0.5f);

    /// <summary>The size of picture files, in pixels.</summary>
    public virtual (int Width, int Height) PictureSize => (1280, 720);

    /// <summary>The time after which the picture is taken, in seconds.</summary>
    public virtual float PictureTime => 1f;

    public abstract void Open(VisualStage stage);
}
