using Fight.Tests.Matches;

namespace Fight.Tests.Pinned;

/// <summary>Whoever changes one of these on purpose renews its text with one command; whoever didn't mean to is warned.</summary>
public class PinnedTests
{
    [Fact]
    public void WhatIsSentAndStoredIsAsItWas() => PinnedText.Check("wire-records.txt", WireRecords.Describe());

    /// <summary>The state of a short match in each mode, after ten, twenty, thirty and forty seconds.</summary>
    [Fact]
    public void MatchesGoAsTheyWent() => PinnedText.Check("matches.txt", GameModeTests.Modes.Select(static row =>
    {
        var (mode, config) = row.Data;
        var hashes = ReplayTests.Play(mode, config, 1, 5);
        return $"{mode}: {string.Join(' ', new[] { 100, 200, 300, 400 }.Select(tick => hashes[Math.Min(tick, hashes.Count) - 1][..12]))}";
    }));
}
