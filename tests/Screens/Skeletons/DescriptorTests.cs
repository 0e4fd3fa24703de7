/*
 * Pins the key strings of figure descriptors: the skin name given to a player figure stays out of
 * its key, the excluded names go in, and a static figure's resource id is put in lower case.
 */
using Screens.Skeletons;

namespace Screens.Tests.Skeletons;

public sealed class DescriptorTests
{
    [Fact]
    public void KeysIdentifyTheSharedDataOfFigures()
    {
        Assert.Equal("False_FrontAndBack_r___", Player(false).Key);
        Assert.Equal("True_FrontAndBack_r_a_b__", Player(true, "a", "b").Key);
        var descriptor = StaticSkeltaSkeletonDescriptor.FromResourceId("Sticker_One", false, 1f, false);
        Assert.Equal(("sticker_one", "sticker_one_False_1_False"), (descriptor.ResourceId, descriptor.Key));

        static PlayerSkeltaSkeletonDescriptor Player(bool isForUI, params string[] excluded) =>
            new(0f, isForUI, SkeltaSkeletonType.FrontAndBack, "skin", "r", excluded, [], [], [], []);
    }
}
