/*
 * Checks how lists of "name:group" pairs are parsed, changed and written back.
 */
using Game.Common.ABTest;

namespace Core.Tests.AbTests;

public class AbTestGroupCollectionTests
{
    /// <summary>
    /// "a:b:c" has a colon too many and "abc" has none, so both are dropped; the later x replaces
    /// the earlier. An empty name is kept, and no groups give null.
    /// </summary>
    [Theory]
    [InlineData(null, null)]
    [InlineData("", null)]
    [InlineData(" dynamic_shop : b , hard_currency_location:c,,", "dynamic_shop:b,hard_currency_location:c")]
    [InlineData("a:b:c,abc,x:1,x:2", "x:2")]
    [InlineData(":b", ":b")]
    public void MalformedGroupsAreIgnored(string? values, string? expected) => Assert.Equal(expected, new AbTestGroupCollection(values).Serialize());

    [Fact]
    public void GroupsCanBeSet()
    {
        var groups = new AbTestGroupCollection();
        groups.Set("x", "b");
        Assert.True(groups.TryGetValue("x", out var group));
        Assert.Equal("b", group);
        Assert.True(groups.Remove("x"));
        Assert.True(groups.IsEmpty);
    }
}
