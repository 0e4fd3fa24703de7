/*
 * Covers lookups that need no complete definitions: texts for ranges of attribute values, combined
 * licence flags, groups of battle boosters and the text form of the game version. The tests are
 * independent of each other and share no state.
 */
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Licence;

namespace Definitions.Tests.Models;

/// <summary>Tests small helper methods of the definitions.</summary>
public class LookupTests
{
    /// <summary>
    /// Upper bounds are inclusive: 1 lies on the border of both ranges and gets "low", and 2 still
    /// gets "high". Values outside all ranges, and NaN, give an empty text instead of an exception.
    /// </summary>
    [Theory]
    [InlineData(1f, "low")]
    [InlineData(1.5f, "high")]
    [InlineData(2f, "high")]
    [InlineData(2.5f, "")]
    [InlineData(float.NaN, "")]
    public void AttributeValuesAreShownAsTheTextOfTheirRange(float value, string text)
    {
        var texts = new AttributeValueTextRepresentationDef
        {
            ValueRanges = new() { [AttributeTypeForUi.Speed] = [new() { To = 1f, Text = "low" }, new() { From = 1f, To = 2f, Text = "high" }] },
        };
        Assert.Equal(text, texts.GetTextForValue(AttributeTypeForUi.Speed, value));
        // Health has no ranges at all, which also gives an empty text.
        Assert.Equal("", texts.GetTextForValue(AttributeTypeForUi.Health, value));
    }

    [Fact]
    public void LicenceFlagsContainASubscriptionLevel()
    {
        // Vip is exactly the combination of these two roles. IsSet requires all flags of its
        // argument, so a single role does not count as Vip, while Vip includes each role.
        Assert.Equal(LicenceFlags.Vip, new[] { LicenceFlags.RoleAdSkip, LicenceFlags.RoleVipPass }.Aggregate());
        Assert.False(LicenceFlags.RoleVipPass.IsSet(LicenceFlags.Vip));
        Assert.True(LicenceFlags.Vip.IsSet(LicenceFlags.RoleVipPass));
        // The role flag must not disturb the level that is read from the same value.
        Assert.Equal(2, (LicenceFlags.ModSubscription2 | LicenceFlags.RoleAdSkip).GetSubscriptionModifier());
        Assert.Equal(1, LicenceFlags.ModSubscription3.GetModifier(LicenceFlags.ModSubscription2));
    }

    /// <summary>
    /// Levels of the same bonus form one group. Undefined belongs to no group, so it does not even
    /// match itself.
    /// </summary>
    [Theory]
    [InlineData(BattleBoosterType.KroblesPercentLvl1, BattleBoosterType.KroblesPercentLvl3, true)]
    [InlineData(BattleBoosterType.KroblesInsurance, BattleBoosterType.KroblesInsurance, true)]
    [InlineData(BattleBoosterType.KroblesInsurance, BattleBoosterType.KroblesPercentLvl1, false)]
    [InlineData(BattleBoosterType.Undefined, BattleBoosterType.Undefined, false)]
    public void BoostersOfOneGroupAreRecognized(BattleBoosterType one, BattleBoosterType other, bool same) =>
        Assert.Equal(same, one.IsSameBoosterGroup(other));

    /// <summary>
    /// The version number is written as a string, and members that are not set appear as empty
    /// strings.
    /// </summary>
    [Fact]
    public void GameVersionIsFormattedAsJson() => Assert.Equal(
        """{"Version": "7", "Build": "", "Branch": "b", "GitHash": "g", "SerializerHash": "", "BattleProtocolHash": ""}""",
        new GameVersion { Version = 7, Branch = "b", GitHash = "g" }.ToString());
}
