/*
 * Wires a container, a dispatcher and a domain together and registers the server's player, so that
 * benchmarks can create entities and run their rules.
 */
using Game.Common.Entities;

namespace Benchmarks.Entities;

/// <summary>The core of a match on the server's side.</summary>
internal sealed class Match
{
    public Match()
    {
        var players = new NetPlayerManager();
        players.CreateNetPlayer(NetPlayerManager.ServerNetPlayerId, 0, true);
        Dispatcher = new Dispatcher(Container, new LoopProvider());
        var domain = new Domain(Container, Dispatcher, players);
        Container.AddResolver(_ => domain);
        Container.AddCtor<Entity>(static type => Activator.CreateInstance(type)!);
    }

    /// <summary>
    /// The initializer runs before the constructor body, which already uses the container.
    /// </summary>
    public Container Container { get; } = new();

    public Dispatcher Dispatcher { get; }
}
