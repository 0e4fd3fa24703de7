namespace Engine.Rendering;

/// <summary>Keeps everything below its object together in the drawing order, as if it were one item. Groups can be nested.</summary>
public sealed class SortingGroup : Component
{
    private static readonly Dictionary<Transform, SortingGroup> Active = [];
    private int _layer;

    /// <summary>Changes when a group is enabled or disabled, so that renderers look up their group again.</summary>
    internal static int Version { get; private set; }

    public string SortingLayerName
    {
        get => SortingLayers.NameOf(_layer);
        set => _layer = SortingLayers.IndexOf(value);
    }

    public int SortingOrder { get; set; }

    /// <summary>Added to the height of the object for sorting, in units. Positive values move the group behind others.</summary>
    public float SortingRise { get; set; }

    internal int Layer => _layer;

    /// <summary>The items of the group, which are collected again in each arrangement.</summary>
    internal SortQueue Content { get; } = new();

    internal int Arrangement { get; set; }

    /// <summary>Whether a renderer may be in another group than at the given version, which is updated.</summary>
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
