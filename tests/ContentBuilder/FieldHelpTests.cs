namespace ContentBuilder.Tests;

public class FieldHelpTests
{
    [Fact]
    public void DesignersReadWhatFieldsMean()
    {
        string[] tables = [.. FieldHelp.Describe("")];
        // Rows that others than clients read, one row alone, and records of another project.
        Assert.All(["EnemyViewDefs", "Leagues", "TreasuryDef", "Quests"], table => Assert.Contains(table, tables));
        Assert.All(tables, static table => Assert.NotEmpty(FieldHelp.Describe(table)));
        var lines = FieldHelp.Describe("enemyviewdefs").ToArray();
        Assert.StartsWith("EnemyViewDef  How a kind of enemy looks", lines[0]);
        Assert.Contains("  Scale (Single, 0 to 10)", lines);
        Assert.Contains("  ColliderRadius (Single, 0 to 5)  Before Scale.", lines);
        var conditions = FieldHelp.Describe("UserProfileConditionBase").ToArray();
        Assert.Equal("    CharacterId (Int32)", conditions[Array.IndexOf(conditions, "  \"Is\": \"DoesNotHaveCharacter\"") + 1]);
        // The builder would refuse it.
        Assert.DoesNotContain(FieldHelp.Describe("GoodDefs"), static line => line.Contains("IsArchived"));
        Assert.Throws<ContentException>(() => FieldHelp.Describe("Nothing"));
    }
}
