/*
 * Lets a control be stored as text and found again under a root. GetPath climbs from the control
 * to the root and writes a name and sibling index for each node, while GetTransform walks down
 * from the root and returns null when a step doesn't match.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Engine;
using Engine.Ui;

namespace Lobby.Lessons;

/// <summary>Converts controls to paths and back: "Stack/Arsenal[1]/Cards/AnimalCard[3]". A number is the index among the siblings.</summary>
public static partial class TransformPathHelper
{
    [GeneratedRegex(@"^([^\[\]]*)(?:\[(\d+)\])?$")]
    private static partial Regex Segment { get; }

    /// <summary>Returns the path from below the root.</summary>
    public static string GetPath(Transform element, Transform root, int depth)
    {
        ArgumentNullException.ThrowIfNull(element);
        var path = Write(element);
        // The depth is tested before each parent is added, so depth 0 still writes one parent and
        // depth 2 up to three.
        for (var parent = element.Parent; parent is not null && parent != root && depth >= 0; parent = parent.Parent, depth--)
            path = $"{Write(parent)}/{path}";
        return path;

        static string Write(Transform node) => $"{node.SceneObject.Name}[{node.SiblingIndex}]";
    }

    public static RectTransform? GetTransform(string path, Transform root)
    {
        ArgumentNullException.ThrowIfNull(root);
        if (string.IsNullOrEmpty(path))
            return null;
        // Without an index, the whole path can be left to Find.
        if (!path.Contains('[', StringComparison.Ordinal))
            return root.Find(path)?.Rect;
        var current = root;
        var names = "";
        var segments = path.Split('/');
        for (var i = 0; i < segments.Length && current is not null; i++)
        {
            var (name, index) = Read(segments[i]);
            if (index < 0)
                names += $"/{name}";
            // Names without an index are collected and resolved by a single Find, just before the
            // next indexed segment or at the end. In the example above, "Stack" is found first,
            // then its child 1 must be "Arsenal".
            if (index < 0 && i < segments.Length - 1)
                continue;
            if (names.Length > 0)
                current = current.Find(names.AsSpan(1))?.Rect?.Transform;
            names = "";
            if (index >= 0)
                current = FindChild(current, name, index);
        }
        return current?.Rect;
    }

    private static (string? Name, int Index) Read(string segment)
    {
        var match = Segment.Match(segment);
        if (!match.Success)
            return (null, -1);
        return (match.Groups[1].Value, int.TryParse(match.Groups[2].ValueSpan, CultureInfo.InvariantCulture, out var index) ? index : -1);
    }

    /// <summary>
    /// Both index and name must fit, so a reordered list gives null instead of the wrong control.
    /// </summary>
    private static Transform? FindChild(Transform? parent, string? name, int index) =>
        parent is not null && index < parent.Children.Count && string.Equals(parent.Children[index].SceneObject.Name, name, StringComparison.OrdinalIgnoreCase)
            ? parent.Children[index]
            : null;
}
