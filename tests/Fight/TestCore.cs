/*
 * Builds a ZariDoro around two net players, the server's and one with id 1, and creates a
 * TimersService in its container. Tests add the entities they need through Create, which puts them
 * into the same container.
 */
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.PvpCore;

namespace Fight.Tests;

/// <summary>A match core with a clock and nothing else.</summary>
internal sealed class TestCore
{
    public TestCore(IEnumerable<Type>? syncedTypes = null)
    {
        var netPlayers = new NetPlayerManager();
        Own = netPlayers.CreateNetPlayer(NetPlayerManager.ServerNetPlayerId, 0, true);
        Other = netPlayers.CreateNetPlayer(1, 1, false);
        Core = new ZariDoro(netPlayers, syncedTypes, 1);
        Clock = Core.Container.Create<TimersService>();
    }

    public ZariDoro Core { get; }

    public NetPlayer Own { get; }

    public NetPlayer Other { get; }

    public TimersService Clock { get; }

    public T Create<T>(Action<T>? initializer = null) => Core.Container.Create(initializer);
}
