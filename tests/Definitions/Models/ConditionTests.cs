/*
 * Checks how profile conditions take their values from an untyped parameter list.
 * SubstituteParameters assigns by position and converts each value to the type of its member; the
 * tests cover accepted conversions, refused values, and the independence of a clone from its
 * original.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff.Conditions;

namespace Definitions.Tests.Models;

public class ConditionTests
{
    [Fact]
    public void ParametersAreConvertedAndMissingOnesLeaveMembersUnchanged()
    {
        var bought = new BoughtCharacterCondition { CharacterId = 3, Days = 7.5f };
        var purchase = new PurchaseInCategoryCondition { Days = 2f };
        var resource = new ResourceAmountGteCondition();

        // An empty list is valid and leaves both members as they are.
        bought.SubstituteParameters([]);
        Assert.Equal((3, 7.5f), (bought.CharacterId, bought.Days));
        // A long becomes an int and a numeric string becomes a float.
        bought.SubstituteParameters([4L, "30"]);
        // The enum is given by name. Only the first two positions are filled, so CategoryCount
        // stays 0 and Days keeps 2.
        purchase.SubstituteParameters(["Pass", 2]);
        resource.SubstituteParameters([ResourceType.GoldKrobles, 100]);

        Assert.Equal((4, 30f), (bought.CharacterId, bought.Days));
        Assert.Equal((GoodCategory.Pass, 2, 0, 2f), (purchase.Category, purchase.TotalCount, purchase.CategoryCount, purchase.Days));
        Assert.Equal((ResourceType.GoldKrobles, 100), (resource.ResourceType, resource.Value));
    }

    /// <summary>
    /// Each row has a condition, its parameters, the zero-based index of the refused one and the
    /// full name of the target type. A plain number is not accepted for an enum, nor null for an
    /// int.
    /// </summary>
    public static TheoryData<UserProfileConditionBase, object?[], int, string> Refused => new()
    {
        { new PurchaseInCategoryCondition(), [5], 0, "Game.Common.Definitions.Models.StoreShop.GoodCategory" },
        { new ResourceAmountGteCondition(), [1], 0, "Game.Common.Definitions.Enums.ResourceType" },
        { new HasCharacterWithLevelGteCondition(), [1, null], 1, "System.Int32" },
        { new VipExpiredCondition(), ["soon"], 0, "System.Single" },
    };

    [Theory]
    [MemberData(nameof(Refused), DisableDiscoveryEnumeration = true)]
    public void ParametersOfTheWrongTypeThrow(UserProfileConditionBase condition, object?[] parameters, int index, string type)
    {
        var error = Assert.Throws<ArgumentException>(() => condition.SubstituteParameters(parameters));
        Assert.Equal($"Cannot convert parameter [{index}] to type {type}", error.Message);
    }

    [Fact]
    public void SubstitutingParametersOfACloneKeepsTheOriginal()
    {
        var original = new ReceivedCharacterAfterCondition { CharacterId = 1, TimeAgo = "2d" };
        var clone = (ReceivedCharacterAfterCondition)original.Clone();

        // Null is accepted here because TimeAgo is a string.
        clone.SubstituteParameters([5, null]);

        Assert.Equal((1, "2d", 5, null), (original.CharacterId, original.TimeAgo, clone.CharacterId, clone.TimeAgo));
    }
}
