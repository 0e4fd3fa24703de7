using System.Net;
using GameServer.Connections;

namespace GameServer.Tests;

public class AddressShareTests
{
    [Fact]
    public void One_address_cannot_take_what_all_others_need()
    {
        var (share, one, other) = (new AddressShare(2), IPAddress.Parse("192.0.2.1"), IPAddress.Parse("192.0.2.2"));
        Assert.Equal([true, true, false], new[] { one, one, one }.Select(share.TryTake));
        Assert.True(share.TryTake(other));
        share.GiveBack(one);
        share.GiveBack(one);
        Assert.True(share.TryTake(one));
        Assert.All(Enumerable.Repeat(IPAddress.Loopback, 5), address => Assert.True(share.TryTake(address)));
    }
}
