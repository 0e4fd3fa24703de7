namespace ContentBuilder.Tests;

public class FieldHelpTests
{
    [Fact]
    public void DesignersReadWhatFieldsMean()
    {
        Assert.Contains("EnemyViewDefs", FieldHelp.Describe(""));
        var lines = FieldHelp.Describe("enemyviewdefs").ToArray();
        Assert.StartsWith("EnemyViewDef  How a kind of enemy looks", lines[0]);
        Assert.Contains("  Scale (Single, 0 to 10)", lines);
        Assert.Contains("  ColliderRadius (Single, 0 to 5)  Before Scale.", lines);
        Assert.Throws<ContentException>(() => FieldHelp.Describe("Nothing"));
    }
}
