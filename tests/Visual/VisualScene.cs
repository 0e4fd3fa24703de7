using Autofac;
using Engine.Graphics;
using Engine.Rendering;

namespace Visual;

/// <summary>Opens one screen with made-up data. The class is called like the view, with "Scene" behind it.</summary>
public abstract class VisualScene
{
    /// <summary>All there are, by the names of their classes.</summary>
    public static IReadOnlyDictionary<string, VisualScene> All { get; } = typeof(VisualScene).Assembly.GetTypes()
        .Where(static type => !type.IsAbstract && type.IsSubclassOf(typeof(VisualScene)))
        .OrderBy(static type => type.Name, StringComparer.Ordinal)
        .ToDictionary(static type => type.Name.Replace("Scene", ""), static type => (VisualScene)Activator.CreateInstance(type)!);

    /// <summary>Adds what the screen depends on.</summary>
    public virtual void Register(ContainerBuilder builder)
    {
    }

    /// <summary>What else was given when it was opened, such as the name of a figure.</summary>
    public string? Detail { get; set; }

    /// <summary>What looks at the world, if there is one. The interface lies on top.</summary>
    public virtual Camera? World => null;

    public virtual Color Background => new(0.16f, 0.36f, 0.5f);

    /// <summary>Of a picture file.</summary>
    public virtual (int Width, int Height) PictureSize => (1280, 720);

    /// <summary>In seconds, after which the picture is taken.</summary>
    public virtual float PictureTime => 1f;

    public abstract void Open(VisualStage stage);
}
