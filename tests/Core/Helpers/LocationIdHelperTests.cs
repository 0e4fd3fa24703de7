/*
 * Checks that a location id packs its two parts as static * 100 + dynamic and unpacks to the same
 * pair: 3 and 7 give 307.
 */
using Game.Common.Helpers;

namespace Core.Tests.Helpers;

public class LocationIdHelperTests
{
    [Theory]
    [InlineData(3, 7, 307)]
    [InlineData(0, 99, 99)]
    public void LocationIdEncodesBothParts(int staticId, int dynamicId, int expected)
    {
        Assert.Equal(expected, LocationIdHelper.EncodeLocationId(staticId, dynamicId));
        Assert.Equal((staticId, dynamicId), LocationIdHelper.DecodeLocationId(expected));
        // 100 would carry into the static part, so 99 is the highest dynamic id.
        Assert.Contains("< 100: \"100\"", Assert.ThrowsAny<Exception>(() => LocationIdHelper.EncodeLocationId(staticId, 100)).Message);
    }
}
