/*
 * Builds small layout trees, lets them settle and compares the resulting sizes and offsets with
 * numbers worked out by hand. Create makes a bare column outside any canvas, so its callers run
 * the layout through LayoutGroup.Rebuild or SettleAll and destroy the column at the end. The test
 * with wrapped text uses a CanvasStage instead, where Step updates the layout. PreferredSizeCopier
 * changes a layout from within its own update.
 */
using System.Numerics;
using Engine.Ui;

namespace Engine.Tests.Ui;

public class LayoutTests
{
    /// <summary>
    /// Spare height is shared by flexible size: in the third case 150 units are left and split 1:3,
    /// giving 20 + 37.5 and 30 + 112.5. If the preferred heights don't fit, the parts end up
    /// between minimum and preferred: 200 lies halfway between 100 and 300, so both get 100.
    /// Minimum heights are kept even if the column overflows, as 150 + 100 does.
    /// </summary>
    [Theory]
    // For the parts of a column of 100 × 200 units: minimum, preferred and flexible height, spacing, alignment (1 is the top, 0 the bottom), and the
    // expected edges, measured from the top.
    [InlineData("0/20/0 0/30/0", 10, 1, "0-20 30-60")]
    [InlineData("0/20/0 0/30/0", 10, 0, "140-160 170-200")]
    [InlineData("0/20/1 0/30/3", 0, 1, "0-57.5 57.5-200")]
    [InlineData("50/150/0 50/150/0", 0, 1, "0-100 100-200")]
    [InlineData("150/150/0 100/200/0", 0, 1, "0-150 150-250")]
    public void ColumnsShareTheirHeight(string parts, float spacing, float alignment, string expected)
    {
        var column = Create(new Vector2(100, 200));
        column.Spacing = spacing;
        column.Alignment = new Vector2(0, alignment);
        foreach (var part in parts.Split(' '))
        {
            var sizes = part.Split('/').Select(float.Parse).ToArray();
            var element = column.SceneObject.AddChild("Part").AddComponent<LayoutElement>();
            element.MinSize = new(-1, sizes[0]);
            element.PreferredSize = new(-1, sizes[1]);
            element.FlexibleSize = new(-1, sizes[2]);
        }
        LayoutGroup.Rebuild(column.RectTransform);

        // Offsets are negative below the top edge. Subtracting from 0 avoids the negative zero
        // that a minus sign would give, which is printed as -0.
        var edges = column.Transform.Children.Select(child => (0 - child.Rect!.OffsetMax.Y, 0 - child.Rect.OffsetMin.Y));
        Assert.Equal(expected, string.Join(' ', edges.Select(edge => $"{edge.Item1}-{edge.Item2}")));
        Assert.All(column.Transform.Children, child => Assert.Equal(100, child.Rect!.Size.X));
        column.SceneObject.DestroyNow();
    }

    [Fact]
    public void InactiveLayoutsFitTheirActiveChildren()
    {
        var column = Create(new Vector2(100, 0));
        column.FitsHeight = true;
        column.Padding = new Edges(5);
        for (var i = 0; i < 4; i++)
        {
            var row = column.SceneObject.AddChild("Row").AddComponent<HorizontalLayout>();
            row.SceneObject.AddChild("Icon").AddComponent<LayoutElement>().PreferredSize = new Vector2(10, 10 + i);
        }
        column.Transform.Children[0].SceneObject.SetActive(false);
        column.Transform.Children[1].SceneObject.AddComponent<LayoutElement>().IsIgnored = true;
        LayoutGroup.Rebuild(column.RectTransform);
        // The rows are 10, 11, 12 and 13 high. The first is inactive and the second ignored; the
        // padding adds 5 at the top and at the bottom.
        Assert.Equal(12 + 13 + 10, column.RectTransform.Size.Y);
        column.SceneObject.DestroyNow();
    }

    [Fact]
    public void GridsAreWrappedIntoRows()
    {
        var column = Create(new Vector2(100, 10));
        column.FitsHeight = true;
        var grid = column.SceneObject.AddChild("Grid").AddComponent<GridLayout>();
        (grid.CellSize, grid.Spacing) = (new Vector2(30, 20), new Vector2(5));
        for (var i = 0; i < 4; i++)
            grid.SceneObject.AddChild("Cell");
        LayoutGroup.Rebuild(column.RectTransform);
        // Three cells fill the width exactly (3 × 30 + 2 × 5 = 100), so the fourth starts a second
        // row: 20 + 5 + 20.
        Assert.Equal(45, column.RectTransform.Size.Y);
        Assert.Equal(new Vector2(0, -45), grid.Transform.Children[3].Rect!.OffsetMin);

        // Axis 0 is the width. Four cells need 135 units, so one row is enough now.
        column.RectTransform.SetSize(0, 200);
        LayoutGroup.SettleAll();
        Assert.Equal(20, column.RectTransform.Size.Y);
        column.SceneObject.DestroyNow();
    }

    [Fact]
    public void ChangesDuringALayoutUpdateAreAppliedAsWell()
    {
        var column = Create(new Vector2(100, 10));
        column.FitsHeight = true;
        // The left side is evaluated first, so Part becomes child 0 and Next child 1. Next must be
        // set before the first layout, as OnRectChanged doesn't check it for null.
        column.SceneObject.AddChild("Part").AddComponent<PreferredSizeCopier>().Next = column.SceneObject.AddChild("Next").AddComponent<LayoutElement>();
        column.Transform.Children[0].SceneObject.AddComponent<LayoutElement>().PreferredSize = new Vector2(10, 30);
        LayoutGroup.SettleAll();
        // Next only gets its 30 units while Part is being resized, so a single pass would end at
        // 30.
        Assert.Equal(60, column.RectTransform.Size.Y);
        column.SceneObject.DestroyNow();
    }

    [Fact]
    public void LayoutsGrowWithWrappedText()
    {
        using var stage = new CanvasStage(400, 400);
        var column = stage.Add<VerticalLayout>(0, 0, 100, 10);
        column.FitsHeight = true;
        var label = column.SceneObject.AddChild("Text").AddComponent<Label>();
        (label.FontSize, label.Text) = (20, "some words that need lines");
        stage.Step();
        var narrow = column.RectTransform.Size.Y;
        column.RectTransform.SetSize(0, 1000);
        stage.Step();
        var line = column.RectTransform.Size.Y;
        // How the words wrap depends on the font, so three to five lines are accepted.
        Assert.InRange(narrow, line * 2.9f, line * 5.1f);

        label.Text += "\nand one more";
        stage.Step();
        Assert.Equal(line * 2, column.RectTransform.Size.Y, 0.01f);
    }

    /// <summary>Gives another part its own size as the preferred one.</summary>
    private sealed class PreferredSizeCopier : UiComponent, IRectListener
    {
        public LayoutElement? Next { get; set; }

        void IRectListener.OnRectChanged() => Next!.PreferredSize = RectTransform.Size;
    }

    private static VerticalLayout Create(Vector2 size)
    {
        var column = new SceneObject("Column", SceneManager.Templates).AddComponent<VerticalLayout>();
        column.RectTransform.SizeDelta = size;
        return column;
    }
}
