using Engine;
using Engine.Views;

namespace Client.Rewards;

/// <summary>
/// Creates the templates of items by combining frames and pictures. Both are templates in view files, and their names start with "Stuff". A frame is
/// for some places, a picture for some kinds of items, so that no picture has to be drawn for each place.
/// </summary>
public static class StuffTemplateFiles
{
    private const string Prefix = "Stuff";

    private static readonly ClientStuffType[] AllTypes =
    [
        .. Enum.GetValues<ClientStuffType>().Except(
            [ClientStuffType.None, ClientStuffType.Inventory, ClientStuffType.InventoryCards, ClientStuffType.Treasury]),
    ];

    public static StuffTemplateProcessorConfig Read(ViewLibrary views)
    {
        ArgumentNullException.ThrowIfNull(views);
        var parent = new SceneObject("Stuff", SceneManager.Templates).Transform;
        var instances = views.Names.Where(static name => name.StartsWith(Prefix, StringComparison.Ordinal)).Order(StringComparer.Ordinal)
            .Select(name => views.Instantiate(name, parent)).ToArray();
        // The first match is used, so specific ones come before general ones.
        var frames = Find<StuffFrame>().OrderBy(static frame => frame.Kinds.Length == 0).ToArray();
        var pictures = Find<StuffPicture>().OrderBy(static picture => picture.Context == StuffContextType.None).ToArray();
        var templates = new List<StuffTemplate?>();
        foreach (var context in frames.SelectMany(static frame => frame.Contexts).Distinct())
        {
            foreach (var type in AllTypes)
            {
                var frame = Array.Find(frames, frame => frame.Contexts.Contains(context) && (frame.Kinds.Length == 0 || Has(frame.Kinds, type)));
                if (frame is null)
                    continue;
                var picture = Array.Find(pictures, picture => (picture.Context == context || picture.Context == StuffContextType.None)
                    && Has(picture.Kinds, type));
                var root = new SceneObject($"{context} {type}", SceneManager.Templates);
                root.AddComponent<Engine.Ui.RectTransform>().Cover();
                var template = root.AddComponent<StuffTemplate>();
                template.StuffType = type;
                template.ContextType = context;
                template.Frame = frame.SceneObject;
                template.Picture = picture?.SceneObject;
                templates.Add(template);
            }
        }
        return new StuffTemplateProcessorConfig(templates);

        IEnumerable<T> Find<T>()
            where T : Component => instances.Select(static instance => instance.GetComponent<T>()).OfType<T>();
    }

    private static bool Has(string kinds, ClientStuffType type) => kinds.Split(',').Contains($"{type}");
}
