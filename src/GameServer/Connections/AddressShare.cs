using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace GameServer.Connections;

/// <summary>
/// Limits how much of what all players share goes to one network address. The limit has to be generous, as a whole school can sit behind one.
/// There is none for this machine itself: whoever is on it could do worse.
/// </summary>
internal sealed class AddressShare(int most)
{
    private readonly ConcurrentDictionary<IPAddress, int> _taken = [];

    /// <summary>What is refused counts, too.</summary>
    public bool TryTake(IPAddress address) => IPAddress.IsLoopback(address) || _taken.AddOrUpdate(GetHousehold(address), 1, static (_, taken) => taken + 1) <= most;

    public void GiveBack(IPAddress address)
    {
        if (IPAddress.IsLoopback(address))
            return;
        var household = GetHousehold(address);
        if (_taken.AddOrUpdate(household, 0, static (_, taken) => taken - 1) == 0)
            _taken.TryRemove(new(household, 0));
    }

    public void Reset() => _taken.Clear();

    /// <summary>With the newer addresses everybody has more than he can use: their first half says whose they are.</summary>
    private static IPAddress GetHousehold(IPAddress address)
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
