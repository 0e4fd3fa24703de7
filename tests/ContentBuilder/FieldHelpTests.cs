namespace ContentBuilder.Tests;

public class FieldHelpTests
{
    [Fact]
    public void FieldHelpShowsTheCommentsOfFields()
    {
        string[] tables = [.. FieldHelp.Describe("")];
        // A normal table, one that only the server reads, one with a single record, and one with records of another project.
        Assert.All(["EnemyViewDefs", "Leagues", "TreasuryDef", "Quests"], table => Assert.Contains(table, tables));
        Assert.All(tables, static table => Assert.NotEmpty(FieldHelp.Describe(table)));
        var lines = FieldHelp.Describe("enemyviewdefs").ToArray();
        Assert.StartsWith("EnemyViewDef  How a kind of enemy looks", lines[0]);
        Assert.Contains("  Scale (Single, 0 to 10)", lines);
        Assert.Contains("  ColliderRadius (Single, 0 to 5)  Before Scale.", lines);
        var conditions = FieldHelp.Describe("UserProfileConditionBase").ToArray();
        Assert.Equal("    CharacterId (Int32)", conditions[Array.IndexOf(conditions, "  \"Is\": \"DoesNotHaveCharacter\"") + 1]);
        Assert.Contains("  PerkCooldown  The ticks until the perk can be used again.", FieldHelp.Describe("AttributeType"));
        // Content can't set this field.
        Assert.DoesNotContain(FieldHelp.Describe("GoodDefs"), static line => line.Contains("IsArchived"));
        Assert.Throws<ContentException>(() => FieldHelp.Describe("Nothing"));
    }
}
