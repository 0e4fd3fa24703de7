/*
 * Tests the extension methods for lists, arrays and dictionaries, mainly with input at the edges:
 * null, empty, missing or duplicate.
 */
using Core.Collections;

namespace Core.Tests.Collections;

public class ExtensionsCollectionTests
{
    [Theory]
    [InlineData(-5, 10)]
    [InlineData(1, 20)]
    [InlineData(99, 30)]
    public void IndexesOutsideTheListAreClamped(int index, int expected)
    {
        Assert.Equal(expected, new List<int> { 10, 20, 30 }.GetClampedOrDefault(index));
        // An empty list has no nearest item, so the default of int is returned for each index.
        Assert.Equal(0, new List<int>().GetClampedOrDefault(index));
    }

    [Fact]
    public void SearchesHandleMissingValuesAndNullArrays()
    {
        // Extension methods can be called on null. The searches treat a null array like an empty
        // one.
        int[]? none = null;
        Assert.Equal(-1, none.IndexOf(1));
        Assert.False(none.Contains(static _ => true));
        Assert.Equal(1, new[] { 5, 6, 6 }.IndexOf(6));
        Assert.Equal(1, new[] { 5, 6, 6 }.IndexOf(static value => value > 5));
        Assert.Equal(0, new Dictionary<string, int>().GetOrDefault("missing"));
        Assert.Equal(["a", "b"], new[] { "a", null, "b" }.NotNull());
    }

    [Fact]
    public void DeepClonesShareNoItems()
    {
        var original = new List<Leaf> { new(1), new(2) };
        var copy = original.DeepClone();
        // Changing the original after the copy shows whether the two lists share their items.
        original[0].Value = 7;
        Assert.Equal([1, 2], copy.Select(static leaf => leaf.Value));
        Assert.Null(((Leaf[]?)null).DeepClone());
        // Null stays null, and an empty array gives the shared empty instance, without a new
        // allocation.
        Assert.Same(Array.Empty<Leaf>(), new Leaf[0].DeepClone());
    }

    [Fact]
    public void ToSortedDictionarySortsByKeyAndRejectsDuplicates()
    {
        // The values are the negated keys, so sorting by value would give the reverse order.
        Assert.Equal([1, 2, 3], new[] { 3, 1, 2 }.ToSortedDictionary(static key => key, static key => -key).Keys);
        Assert.Throws<ArgumentException>(() => new[] { 1, 1 }.ToSortedDictionary(static key => key, static key => key));
    }

    private sealed class Leaf(int value) : IDeepCloneable<Leaf>
    {
        public int Value { get; set; } = value;

        public Leaf DeepClone() => new(Value);
    }
}
