/*
 * Checks that AddressShare lets one address take only its own share, so that others still get
 * theirs, and that GiveBack makes room again. IPv6 addresses are grouped by network, and loopback
 * addresses aren't limited.
 */
using System.Net;
using GameServer.Connections;

namespace GameServer.Tests;

public class AddressShareTests
{
    [Fact]
    public void OneAddressCannotTakeWhatAllOthersNeed()
    {
        var (share, one, other) = (new AddressShare(2), IPAddress.Parse("192.0.2.1"), IPAddress.Parse("192.0.2.2"));
        // Select calls TryTake in order, so the first two calls use up the share and the third is
        // refused.
        Assert.Equal([true, true, false], new[] { one, one, one }.Select(share.TryTake));
        Assert.True(share.TryTake(other));
        share.GiveBack(one);
        share.GiveBack(one);
        Assert.True(share.TryTake(one));
        // More than the share of 2, because connections from the same machine aren't counted
        // against it.
        Assert.All(Enumerable.Repeat(IPAddress.Loopback, 5), address => Assert.True(share.TryTake(address)));
    }

    [Theory]
    [InlineData("2001:db8::1", "2001:db8::ffff:1", true)]
    [InlineData("2001:db8::1", "2001:db8:0:1::1", false)]
    [InlineData("::ffff:192.0.2.1", "::ffff:192.0.2.2", false)]
    public void NobodyGetsMoreByUsingAnotherOfHisOwnAddresses(string one, string other, bool isSame)
    {
        // A share of 1 is used up by the first address, so the second call shows whether both
        // count as one. That is so if the upper 64 bits of two IPv6 addresses agree, but not for
        // two different IPv4 addresses in IPv6 notation.
        var share = new AddressShare(1);
        Assert.True(share.TryTake(IPAddress.Parse(one)));
        Assert.Equal(!isSame, share.TryTake(IPAddress.Parse(other)));
    }
}
