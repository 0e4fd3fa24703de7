/*
 * Compares two ways to lay out the same random tree: SettleAll, which updates what has changed,
 * and Rebuild, which computes everything. Grow builds the tree part by part, and Change alters it
 * at random before each comparison. Describe turns sizes and positions into text, so that a
 * difference can be read in the message. The numbers come from one seeded generator per tree, so a
 * failing seed can be run again.
 */
using System.Numerics;
using Engine.Ui;

namespace Engine.Tests.Ui;

/// <summary>Only layouts with changes are updated. The result must be the same as after updating all of them.</summary>
public class LayoutChangeTests
{
    [Fact]
    public void PartialLayoutUpdatesGiveTheSameResultAsARebuild()
    {
        for (var seed = 0; seed < 400; seed++)
        {
            var random = new Random(seed);
            var root = new SceneObject("Root").AddComponent<VerticalLayout>();
            root.FitsHeight = true;
            for (var i = 0; i < 15; i++)
                Grow(random, root);
            for (var i = 0; i < 10; i++)
            {
                // The state after SettleAll must be described before Rebuild overwrites it. As
                // each round ends with a rebuild, a difference stems from the latest change and
                // not from earlier ones.
                Change(random, root);
                LayoutGroup.SettleAll();
                var settled = Describe(root);
                LayoutGroup.Rebuild(root.RectTransform);
                Assert.True(Describe(root) == settled, $"Seed {seed}, change {i}: expected\n{Describe(root)}\nbut got\n{settled}");
            }
            root.SceneObject.DestroyNow();
        }
    }

    private static T Pick<T>(Random random, LayoutGroup root)
        where T : Component
    {
        // The result includes the root itself, without which the first Grow would find no group.
        // Inactive parts are included, so that hidden ones change too and can be shown again.
        var all = root.SceneObject.GetComponentsInChildren<T>(includeInactive: true);
        return all[random.Next(all.Count)];
    }

    private static void Grow(Random random, LayoutGroup root)
    {
        var added = Pick<LayoutGroup>(random, root).SceneObject.AddChild("Part");
        // The upper limits are exclusive: widths go from -1 to 79 and heights from -1 to 49.
        added.AddComponent<LayoutElement>().PreferredSize = new Vector2(random.Next(-1, 80), random.Next(-1, 50));
        // Four of the six cases make the part itself a group, which later parts can be put into,
        // so the tree grows deeper as well as wider.
        switch (random.Next(6))
        {
            case 0:
                added.AddComponent<VerticalLayout>();
                break;
            case 1:
                added.AddComponent<HorizontalLayout>();
                break;
            case 2:
                added.AddComponent<GridLayout>().CellSize = new Vector2(random.Next(10, 60), 20);
                break;
            case 3:
                // Ignored by the layout of its parent.
                added.GetComponent<LayoutElement>()!.IsIgnored = true;
                added.AddComponent<VerticalLayout>().FitsHeight = true;
                break;
            case 4:
                // Not part of a layout either: it is stretched with its parent.
                var inside = added.AddChild("Inside");
                inside.Transform.Rect!.Cover();
                inside.AddComponent<VerticalLayout>().FitsHeight = true;
                break;
            default:
                added.AddComponent<Label>().Text = "some words";
                break;
        }
    }

    private static void Change(Random random, LayoutGroup root)
    {
        // Picked before the case is chosen, as its label may change below in any case. The root
        // gets no LayoutElement, so it isn't hidden, moved or ignored here.
        var element = Pick<LayoutElement>(random, root);
        switch (random.Next(7))
        {
            case 0:
                element.SceneObject.SetActive(!element.SceneObject.IsActiveSelf);
                break;
            case 1:
                element.PreferredSize = new Vector2(random.Next(80), random.Next(80));
                break;
            case 2:
                element.IsIgnored = !element.IsIgnored;
                break;
            case 3:
                element.Transform.SiblingIndex = 0;
                break;
            case 4:
                // The padding belongs to a group picked separately, so one call can change two
                // distant places of the tree.
                Pick<LayoutGroup>(random, root).Padding = new Edges(random.Next(10));
                break;
            case 5:
                root.RectTransform.SetSize(0, random.Next(50, 400));
                break;
            default:
                Grow(random, root);
                break;
        }
        // This comes on top of the change above. Between 0 and 7 words are joined, so the text can
        // also become empty.
        if (element.SceneObject.GetComponent<Label>() is { } label)
            label.Text = string.Join(' ', Enumerable.Repeat("word", random.Next(8)));
    }

    /// <summary>
    /// One decimal is enough to see a wrong layout, and it hides tiny rounding differences between
    /// the two ways of computing it.
    /// </summary>
    private static string Describe(LayoutGroup root) => string.Join('\n', root.SceneObject.GetComponentsInChildren<RectTransform>(includeInactive: true)
        .Select(static rect => $"{rect.Transform} {rect.Size:0.0} {rect.Transform.LocalPosition:0.0}"));
}
