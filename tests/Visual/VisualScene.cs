namespace Visual;

/// <summary>Opens one screen with made-up data.</summary>
public abstract class VisualScene
{
    /// <summary>All there are, by the names of their classes.</summary>
    public static IReadOnlyDictionary<string, VisualScene> All { get; } = typeof(VisualScene).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(VisualScene)))
        .OrderBy(static type => type.Name, StringComparer.Ordinal)
        .ToDictionary(static type => type.Name.Replace("Scene", ""), static type => (VisualScene)Activator.CreateInstance(type)!);

    /// <summary>The view-models that it shows, with the names of their views.</summary>
    public abstract (Type ViewModel, string View)[] Screens { get; }

    public abstract void Open(VisualStage stage);
}
