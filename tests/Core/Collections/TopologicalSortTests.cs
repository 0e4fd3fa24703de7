/*
 * Tests the order of the topological sort and its error for edges that can't be resolved. Edges
 * are written as two letters, the first of which must come before the second.
 */
using Core.Collections;

namespace Core.Tests.Collections;

public class TopologicalSortTests
{
    // Nodes and edges are letters in the order in which they are given.
    [Theory]
    [InlineData("A B C", "", "A B C")]
    [InlineData("A B C X Y", "BX BY", "A B Y X C")]
    [InlineData("A B C D E", "AD AE", "A D B C E")]
    [InlineData("A B C D E F", "AD BD BE BF", "A B E D C F")]
    [InlineData("A B C D", "AB AC BD CD", "A B C D")]
    [InlineData("A", "AZ ZY", "A Z Y")]
    public void NodesThatJustBecameReadyComeNext(string nodes, string edges, string expected)
    {
        var left = Edges(edges);
        Assert.Equal(expected.Split(' '), nodes.Split(' ').TopologicalSort(left));
        // The sort removes each edge it has used from the given set, so an empty set shows that
        // all were followed. Nodes named only by edges, such as Z and Y, are sorted too.
        Assert.Empty(left);
    }

    [Theory]
    [InlineData("AB BA", "(A, B),(B, A)")]
    [InlineData("AA", "(A, A)")]
    [InlineData("AB CB", "(C, B)")]
    public void CyclesThrowAndListTheRemainingEdges(string edges, string left)
    {
        // For "AB CB" the list lacks C. There is no cycle, but nothing releases the edge from C to
        // B, so it is reported in the same way.
        var nodes = edges.Contains('C') ? ["A", "B"] : new[] { "A" };
        var error = Assert.Throws<InvalidOperationException>(() => nodes.TopologicalSort(Edges(edges)));
        Assert.Equal("Cycle references where found!" + Environment.NewLine + left, error.Message);
    }

    /// <summary>
    /// The edge spells both nodes in the other case. B is returned as the list spells it, and A as
    /// the edge does.
    /// </summary>
    [Fact]
    public void NodesAreComparedWithTheGivenComparer() =>
        Assert.Equal(["B", "A"], new[] { "a", "B" }.TopologicalSort(Edges("bA"), StringComparer.OrdinalIgnoreCase.Equals));

    private static HashSet<(string, string)> Edges(string edges) =>
        [.. edges.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(edge => (edge[..1], edge[1..]))];
}
