/*
 * Turns lines of a view file into animation clips and the transitions between them. Read makes one
 * clip from its track and event lines, and ReadTransition needs the clips read so far to check the
 * names it refers to. Check comes later, when there is an Animator whose objects can be compared
 * with the clip; it relies on the order in which Read added the tracks.
 */
using Engine.Ui;

namespace Engine.Views;

/// <summary>Reads animation clips and the transitions between them.</summary>
internal static class ClipReader
{
    public static AnimationClip Read(ViewLibrary library, ViewLine line)
    {
        try
        {
            var tracks = new List<AnimationTrack>();
            var events = new List<(float, string)>();
            foreach (var child in line.Children)
            {
                switch (child.Kind)
                {
                    case "track":
                        // One line can animate several properties of the same part: each attribute
                        // becomes a track of its own.
                        tracks.AddRange(child.Attributes.Select(attribute => ReadTrack(library, child, attribute)));
                        break;
                    case "event":
                        events.Add((ValueParser.Number(library.GetValue(child, "at")), library.GetValue(child, "call")));
                        break;
                    default:
                        throw child.Error("A clip has tracks and events.");
                }
            }
            var length = ValueParser.Number(library.GetValue(line, "length"));
            return new AnimationClip(line.Name, length, bool.Parse(library.GetValue(line, "loop", "false")), tracks, events);
        }
        catch (FormatException error)
        {
            // Numbers, curves and booleans fail without saying where, so the line of the clip is
            // added here.
            throw line.Error(error.Message, error);
        }
    }

    public static AnimatorTransition ReadTransition(ViewLibrary library, ViewLine line, List<AnimationClip> clips)
    {
        if (line.Kind != "go" || clips.TrueForAll(clip => clip.Name != line.Name))
            throw line.Error("Transitions are written as: go CLIP from=CLIP when=PARAMETER (or unless=PARAMETER).");
        var unless = library.GetValue(line, "unless", "");
        var from = library.GetValue(line, "from", "");
        // An empty name is allowed and means that no starting clip was given.
        if (from.Length > 0 && clips.TrueForAll(clip => clip.Name != from))
            throw line.Error($"There is no clip {from} here.");
        // "unless" wins over "when": unless=Open gives the parameter Open with Value false,
        // when=Open the same with true. With neither, the parameter is empty.
        return new AnimatorTransition(
            from,
            line.Name,
            unless.Length > 0 ? unless : library.GetValue(line, "when", ""),
            Value: unless.Length == 0);
    }

    public static void Check(ViewLine line, AnimationClip clip, Animator animator, bool isRoot)
    {
        // Counts through clip.Tracks in the order of Read, line by line and attribute by
        // attribute. If the first track line has two attributes and the second has one, they use
        // the tracks 0, 1 and 2.
        var track = 0;
        foreach (var child in line.Children)
        {
            if (child.Kind == "event")
            {
                var method = child.Attributes.Find(static attribute => attribute.Key == "call").Value;
                if (!isRoot && ViewTypes.FindReceiver(animator.SceneObject, method) is null)
                    throw child.Error($"No component of {animator.SceneObject.Name} has a method {method}.");
                continue;
            }
            foreach (var attribute in child.Attributes)
            {
                if (!animator.CanDrive(clip.Tracks[track++]))
                    throw attribute.Line.Error($"{animator.SceneObject.Name} can't animate {attribute.Key} of \"{child.Name}\".");
            }
        }
    }

    private static AnimationTrack ReadTrack(ViewLibrary library, ViewLine line, ViewAttribute attribute)
    {
        // Only the first dot separates: "Panel.Edge" becomes the component Panel and the property
        // Edge. "Object" stands alone and gets an empty property.
        var dot = attribute.Key.IndexOf('.');
        if (dot < 0 && attribute.Key != "Object")
            throw line.Error($"{attribute.Key} is no property of a component: write Component.Property.");
        var curve = ValueParser.ToCurve(library.Resolve(attribute));
        return dot < 0
            ? new AnimationTrack(line.Name, "Object", "", curve)
            : new AnimationTrack(line.Name, attribute.Key[..dot], attribute.Key[(dot + 1)..], curve);
    }
}
