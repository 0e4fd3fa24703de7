/*
 * Checks how Instantiate copies objects from the Templates scene into the active one. The first
 * test fills a component with values and references, and checks which of them are copied,
 * redirected into the copy, shared or left out. The second checks that Awake of a copy runs once,
 * when the copy is active in its hierarchy, and sees the finished values. Card and Frame at the
 * end are the data for both.
 */
using System.Numerics;
using Engine.Graphics;

namespace Engine.Tests.Scenes;

public class TemplateTests
{
    [Fact]
    public void CopiesHaveTheirOwnDataAndReferencesAndShareOtherObjects()
    {
        using var world = new World();
        var outside = new SceneObject("Outside");
        var template = new SceneObject("Card", SceneManager.Templates) { Tag = "Tag", Layer = 3 };
        template.Transform.LocalPosition = new Vector3(1, 2, 3);
        var head = new SceneObject("Head", SceneManager.Templates);
        head.Transform.SetParent(template.Transform);
        // The material is only compared by reference and never drawn, so it needs no shader.
        var material = new Material((Shader)null!);
        var card = template.AddComponent<Card>();
        var other = head.AddComponent<Card>();
        other.Enabled = false;
        card.Title = "Title";
        card.Head = head.Transform;
        card.Other = other;
        // The property is declared as object, so the reference can be redirected only by looking
        // at the value itself.
        card.Anything = other;
        card.Outside = outside;
        card.Material = material;
        card.Frame.Width = 5;
        card.Frame.Corners.Add(new Vector2(1, 1));
        card.Frame.Owner = card;
        // One element lies inside the template and one outside. In the copy, the first must be
        // replaced and the second kept.
        card.Parts.AddRange([head, outside]);
        card.Numbers = [1, 2];
        card.SetHidden(7);
        card.Runtime = "running";

        // Called on a component, Instantiate copies the whole object with its children and returns
        // the counterpart of that component.
        var copy = card.Instantiate();
        var copiedHead = copy.Transform.Find("Head")!;
        var copiedOther = copiedHead.SceneObject.GetComponent<Card>();
        Assert.Equal(("Card", "Tag", 3, world.Scene), (copy.SceneObject.Name, copy.SceneObject.Tag, copy.SceneObject.Layer, copy.SceneObject.Scene));
        Assert.Equal(new Vector3(1, 2, 3), copy.Transform.Position);
        // Hidden is copied despite its private setter, because it is marked as Authored. Runtime
        // is excluded by Authored(false), so it has its initial null again.
        Assert.Equal(("Title", 7, (string?)null), (copy.Title, copy.Hidden, copy.Runtime));
        Assert.Same(copiedHead, copy.Head);
        Assert.Same(copiedOther, copy.Other);
        Assert.Same(copiedOther, copy.Anything);
        Assert.False(copiedOther!.Enabled);
        Assert.Same(outside, copy.Outside);
        Assert.Same(material, copy.Material);
        Assert.Equal([copiedHead.SceneObject, outside], copy.Parts);
        Assert.Same(copy, copy.Frame.Owner);

        // Changes of the copy don't affect the template.
        copy.Frame.Width = 6;
        copy.Frame.Corners.Clear();
        copy.Numbers[0] = 9;
        copy.Parts.Clear();
        // The template keeps its width of 5, its corner, its first number 1 and both parts, so
        // neither the frame nor the collections are shared.
        Assert.Equal((5f, 1, 1, 2), (card.Frame.Width, card.Frame.Corners.Count, card.Numbers[0], card.Parts.Count));
    }

    [Theory]
    [InlineData(true, true, "Awake with Title at 5")]
    [InlineData(false, true, "")]
    [InlineData(true, false, "")]
    public void AwakeOfActiveCopiesSeesTheirValuesAndPosition(bool isActive, bool isParentActive, string expected)
    {
        using var world = new World();
        var parent = new SceneObject("Parent");
        parent.SetActive(isParentActive);
        var template = new SceneObject("Card", SceneManager.Templates);
        template.SetActive(isActive);
        template.AddComponent<Card>().Title = "Title";

        var copy = template.Instantiate(new Vector3(5, 0, 0), parent: parent.Transform).GetComponent<Card>()!;
        // If the copy or its parent is inactive, Awake has to wait, and the text is still empty.
        Assert.Equal(expected, copy.Woken);
        Assert.Equal(isActive, copy.SceneObject.IsActiveSelf);
        // Objects among the templates don't get Awake, even if they are active.
        Assert.Equal("", template.GetComponent<Card>()!.Woken);
        copy.SceneObject.SetActive(true);
        parent.SetActive(true);
        // Awake appends to Woken, so a second call would double the text. The row that was awake
        // from the start shows that activating again does nothing.
        Assert.Equal("Awake with Title at 5", copy.Woken);
    }

    [Authored]
    private sealed class Frame
    {
        public float Width { get; set; }

        public List<Vector2> Corners { get; } = [];

        /// <summary>
        /// Refers back to the card that holds the frame, so copying has to cope with a cycle and
        /// set it to the new card.
        /// </summary>
        public Card? Owner { get; set; }
    }

    private sealed class Card : Component
    {
        public string Title { get; set; } = "";

        public Transform? Head { get; set; }

        public Card? Other { get; set; }

        public object? Anything { get; set; }

        public SceneObject? Outside { get; set; }

        public Material? Material { get; set; }

        public Frame Frame { get; } = new();

        public List<SceneObject> Parts { get; } = [];

        public int[] Numbers { get; set; } = [];

        [Authored(false)]
        public string? Runtime { get; set; }

        public string Woken { get; private set; } = "";

        [Authored]
        internal int Hidden { get; private set; }

        public void SetHidden(int value) => Hidden = value;

        protected internal override void Awake() => Woken += $"Awake with {Title} at {Transform.Position.X}";
    }
}
