/*
 * Compares the text made from sample values, and from the call stack, with the exact expected
 * strings. The samples cover nulls, quoted strings, an empty list, a dictionary and a plain
 * object.
 */
using Game.Common.Helpers;

namespace Core.Tests.Helpers;

public class TraceHelperTests
{
    public static TheoryData<object?, string> Values => new()
    {
        { new object?[] { 1, "x", null }, "[1, \"x\", <null>]" },
        { new Dictionary<string, int[]> { ["a"] = [1], ["b"] = [] }, "{ \"a\": [1], \"b\": [] }" },
        { new Order { Id = 7, Note = "soon" }, "Order { Id: 7, Next: <null>, Note: \"soon\" }" },
    };

    [Theory]
    [MemberData(nameof(Values))]
    public void PrettyPrintShowsItemsAndPublicMembers(object? value, string expected) => Assert.Equal(expected, TraceHelper.PrettyPrint(value));

    [Fact]
    public void GetMethodNameReturnsTheCaller()
    {
        // Depth 0 means the method that makes the call, not the helper itself.
        Assert.Equal("TraceHelperTests::GetMethodNameReturnsTheCaller", TraceHelper.GetMethodName(0));
        Assert.StartsWith("[\"TraceHelperTests::GetMethodNameReturnsTheCaller ", TraceHelper.GetStackTrace());
    }

    /// <summary>
    /// Note is declared first but printed last, since properties come before fields. The indexer is
    /// left out because it has no value without an argument.
    /// </summary>
    public sealed class Order
    {
        public string? Note;

        public int Id { get; set; }

        public Order? Next { get; set; }

        public int this[int index] => index;
    }
}
