using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace GameServer.Connections;

/// <summary>
/// Limits how often each IP address may use something that all players share. Limits must be generous, because a whole school can have the same
/// address. Local programs are not limited: they could do more harm anyway.
/// </summary>
internal sealed class AddressQuota(int max)
{
    private readonly ConcurrentDictionary<IPAddress, int> _taken = [];

    /// <summary>Counts a use by an address, and returns whether it is within the limit. Refused ones count, too.</summary>
    public bool TryTake(IPAddress address) =>
        IPAddress.IsLoopback(address) || _taken.AddOrUpdate(GetNetwork(address), 1, static (_, taken) => taken + 1) <= max;

    public void GiveBack(IPAddress address)
    {
        if (IPAddress.IsLoopback(address))
            return;
        var network = GetNetwork(address);
        if (_taken.AddOrUpdate(network, 0, static (_, taken) => taken - 1) == 0)
            _taken.TryRemove(new(network, 0));
    }

    public void Reset() => _taken.Clear();

    /// <summary>Returns an IPv4 address itself, but only the network part of an IPv6 address: one customer has all addresses of a network.</summary>
    private static IPAddress GetNetwork(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6)
            return address.MapToIPv4();
        if (address.AddressFamily == AddressFamily.InterNetwork)
            return address;
        var bytes = address.GetAddressBytes();
        bytes.AsSpan(bytes.Length / 2).Clear();
        return new IPAddress(bytes);
    }
}
