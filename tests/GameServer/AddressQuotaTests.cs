/*
 * Checks that AddressQuota counts separately for each network address, refuses an address that has
 * reached the limit, and accepts it again after GiveBack. Loopback addresses are exempt from the
 * limit.
 */
using System.Net;
using GameServer.Connections;

namespace GameServer.Tests;

public class AddressQuotaTests
{
    [Fact]
    public void EachAddressHasALimitOfItsOwn()
    {
        var quota = new AddressQuota(2);
        var one = IPAddress.Parse("192.0.2.1");
        var other = IPAddress.Parse("192.0.2.2");
        Assert.Equal([true, true, false], new[] { one, one, one }.Select(quota.TryTake));
        Assert.True(quota.TryTake(other));
        // Both places are returned, so the address that was refused before is accepted again.
        quota.GiveBack(one);
        quota.GiveBack(one);
        Assert.True(quota.TryTake(one));
        // Five are accepted although the limit is 2.
        Assert.All(Enumerable.Repeat(IPAddress.Loopback, 5), address => Assert.True(quota.TryTake(address)));
    }

    [Theory]
    [InlineData("2001:db8::1", "2001:db8::ffff:1", true)]
    [InlineData("2001:db8::1", "2001:db8:0:1::1", false)]
    [InlineData("::ffff:192.0.2.1", "::ffff:192.0.2.2", false)]
    public void AddressesOfTheSameNetworkShareTheirLimit(string one, string other, bool isSame)
    {
        // With a limit of 1, the second address is refused exactly if it counts as the same
        // network. The first pair differs only in the lower 64 bits, the second in the fourth
        // group. IPv4 addresses written as IPv6 share their upper 64 bits, but still count
        // separately.
        var quota = new AddressQuota(1);
        Assert.True(quota.TryTake(IPAddress.Parse(one)));
        Assert.Equal(!isSame, quota.TryTake(IPAddress.Parse(other)));
    }
}
