using Core.Client.Vellum;
using Engine;
using Engine.Ui;
using Screens.Widgets.MaterialEffects;

namespace Client.Rewards;

/// <summary>The look of one kind of items in one place.</summary>
public sealed class StuffTemplate : TankoBase
{
    public ClientStuffType StuffType { get; set; }

    public StuffContextType ContextType { get; set; }

    /// <summary>The common frame for this place, and the picture to insert. They are only instantiated when an item is displayed.</summary>
    public SceneObject? Frame { get; set; }

    public SceneObject? Picture { get; set; }

    /// <summary>The components that display values, in the frame and in the picture. Empty before <see cref="Initialize"/>.</summary>
    [Authored(false)]
    public IReadOnlyCollection<StuffPropertyBase> Properties { get; private set; } = [];

    public StuffTemplate Initialize()
    {
        if (Frame?.Instantiate(Transform) is { } frame)
        {
            frame.SetActive(true);
            if (Picture is not null && StuffFrame.FindPictureParent(frame) is { } pictureParent)
            {
                var picture = Picture.Instantiate(pictureParent);
                picture.SetActive(true);
                // Effects for the item apply to its picture, not to the frame.
                SceneObject.AddComponent<EffectReceiversList>().ReceiversGraphics = picture.GetComponentsInChildren<Image>(includeInactive: true);
            }
        }
        Properties = SceneObject.GetComponentsInChildren<StuffPropertyBase>(includeInactive: true);
        return this;
    }
}

/// <summary>Marks a view as the common frame for items in some places.</summary>
public sealed class StuffFrame : Component
{
    private const string PictureParentName = "Picture";

    /// <summary>The places, separated by commas.</summary>
    public string Context { get; set; } = "";

    /// <summary>The kinds of items, separated by commas. If empty, the frame is for all kinds that don't have their own.</summary>
    public string Kinds { get; set; } = "";

    internal IEnumerable<StuffContextType> Contexts => Context.Split(',').Select(Enum.Parse<StuffContextType>);

    internal static Transform? FindPictureParent(SceneObject frame) => Find(frame.Transform);

    private static Transform? Find(Transform from)
    {
        foreach (var child in from.Children)
        {
            if ((child.SceneObject.Name == PictureParentName ? child : Find(child)) is { } parent)
                return parent;
        }
        return null;
    }
}

/// <summary>Marks a view as the picture for some kinds of items.</summary>
public sealed class StuffPicture : Component
{
    /// <summary>The kinds of items, separated by commas.</summary>
    public string Kinds { get; set; } = "";

    /// <summary>The only place where the picture is used, or <c>None</c> for all places that don't have their own.</summary>
    public StuffContextType Context { get; set; }
}
