using System.Collections.Concurrent;
using System.Net;

namespace GameServer.Connections;

/// <summary>
/// So much of what all share may one address take. A whole school can sit behind it, and whoever is on this machine itself could do worse.
/// </summary>
internal sealed class AddressShare(int most)
{
    private readonly ConcurrentDictionary<IPAddress, int> _taken = [];

    /// <summary>What is refused counts, too.</summary>
    public bool TryTake(IPAddress address) => IPAddress.IsLoopback(address) || _taken.AddOrUpdate(address, 1, static (_, taken) => taken + 1) <= most;

    public void GiveBack(IPAddress address)
    {
        if (!IPAddress.IsLoopback(address) && _taken.AddOrUpdate(address, 0, static (_, taken) => taken - 1) == 0)
            _taken.TryRemove(new(address, 0));
    }

    public void Reset() => _taken.Clear();
}
