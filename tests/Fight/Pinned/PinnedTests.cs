namespace Fight.Tests.Pinned;

/// <summary>Whoever changes one of these on purpose renews its text with one command; whoever didn't mean to is warned.</summary>
public class PinnedTests
{
    [Fact]
    public void What_is_sent_and_stored_is_as_it_was() => PinnedText.Check("wire-records.txt", WireRecords.Describe());
}
