using Fight.Tests.Matches;

namespace Fight.Tests.Pinned;

/// <summary>Warns of unintended changes. After an intended one, a single command updates the file.</summary>
public class PinnedTests
{
    [Fact]
    public void SentAndStoredRecordsAreUnchanged() => PinnedText.Check("wire-records.txt", WireRecords.Describe());

    /// <summary>The state of a short match in each mode, after 10, 20, 30 and 40 seconds.</summary>
    [Fact]
    public void MatchesTakeTheSameCourseAsBefore() => PinnedText.Check("matches.txt", GameModeTests.Modes.Select(static row =>
    {
        var (mode, config) = row.Data;
        var hashes = ReplayTests.Play(mode, config, 1, 5);
        return $"{mode}: {string.Join(' ', new[] { 100, 200, 300, 400 }.Select(tick => hashes[Math.Min(tick, hashes.Count) - 1][..12]))}";
    }));
}
