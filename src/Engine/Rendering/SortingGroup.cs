namespace Engine.Rendering;

/// <summary>Makes all that is drawn below its object one item among the others. Groups may hold groups.</summary>
public sealed class SortingGroup : Component
{
    private static readonly Dictionary<Transform, SortingGroup> Active = [];
    private int _layer;

    /// <summary>Changes when a group comes or goes, so that renderers look for theirs again.</summary>
    internal static int Version { get; private set; }

    public string SortingLayerName
    {
        get => SortingLayers.NameOf(_layer);
        set => _layer = SortingLayers.IndexOf(value);
    }

    public int SortingOrder { get; set; }

    /// <summary>Units that it seems to stand higher up than it does, and so further behind.</summary>
    public float SortingRise { get; set; }

    internal int Layer => _layer;

    /// <summary>What is drawn in it, filled anew in each arrangement.</summary>
    internal SortQueue Content { get; } = new();

    internal int Arrangement { get; set; }

    /// <summary>Whether anything may be in another group than when this was asked last.</summary>
    internal static bool HaveChanged(ref (int, int) version)
    {
        var before = version;
        version = (Version, Active.Count == 0 ? 0 : Transform.HierarchyVersion);
        return before != version;
    }

    internal static SortingGroup? FindAround(Transform? transform)
    {
        if (Active.Count == 0)
            return null;
        for (; transform is not null; transform = transform.Parent)
        {
            if (Active.TryGetValue(transform, out var group))
                return group;
        }
        return null;
    }

    protected internal override void OnEnable()
    {
        Active[Transform] = this;
        Version++;
    }

    protected internal override void OnDisable()
    {
        Active.Remove(Transform);
        Version++;
    }
}
