using Autofac;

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

    public abstract void Open(VisualStage stage);
}
