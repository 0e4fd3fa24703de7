using Core.Client.Vellum;
using Engine;
using Engine.Ui;
using Screens.Widgets.MaterialEffects;

namespace Client.Rewards;

/// <summary>How one kind of thing looks in one place.</summary>
public sealed class StuffTemplate : TankoBase
{
    public ClientStuffType StuffType { get; set; }

    public StuffContextType ContextType { get; set; }

    /// <summary>The frame that all kinds have there, and what stands in it for this one. They are only made for a thing that is shown.</summary>
    public SceneObject? Frame { get; set; }

    public SceneObject? Picture { get; set; }

    /// <summary>In the order of the view file.</summary>
    [Authored(false)]
    public IReadOnlyCollection<StuffPropertyBase> Properties { get; private set; } = [];

    public StuffTemplate Initialize()
    {
        if (Frame?.Instantiate(Transform) is { } frame)
        {
            frame.SetActive(true);
            if (Picture is not null && StuffFrame.FindPicturePlace(frame) is { } place)
            {
                var picture = Picture.Instantiate(place);
                picture.SetActive(true);
                // Whoever wants the thing to shine doesn't mean its frame.
                SceneObject.AddComponent<EffectReceiversList>().ReceiversGraphics = picture.GetComponentsInChildren<Image>(includeInactive: true);
            }
        }
        Properties = SceneObject.GetComponentsInChildren<StuffPropertyBase>(includeInactive: true);
        return this;
    }
}

/// <summary>Marks what all kinds of things have in one place.</summary>
public sealed class StuffFrame : Component
{
    private const string PicturePlace = "Picture";

    /// <summary>The places it is for, separated by commas.</summary>
    public string Context { get; set; } = "";

    /// <summary>Only these kinds, separated by commas; without any all that have no frame of their own.</summary>
    public string Kinds { get; set; } = "";

    internal IEnumerable<StuffContextType> Contexts => Context.Split(',').Select(Enum.Parse<StuffContextType>);

    internal static Transform? FindPicturePlace(SceneObject frame) => Find(frame.Transform);

    private static Transform? Find(Transform from)
    {
        foreach (var child in from.Children)
        {
            if ((child.SceneObject.Name == PicturePlace ? child : Find(child)) is { } found)
                return found;
        }
        return null;
    }
}

/// <summary>Marks what stands for some kinds of things, wherever they are shown.</summary>
public sealed class StuffPicture : Component
{
    /// <summary>Separated by commas.</summary>
    public string Kinds { get; set; } = "";

    /// <summary>Only in this place, if it isn't for all.</summary>
    public StuffContextType Context { get; set; }
}
