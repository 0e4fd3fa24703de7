/*
 * Builds a complete match for the tests: players, loop, container, dispatcher, domain and node
 * factory. The tests create entities through the container, change them, and use Sent to see which
 * events result. No state is static, so several matches can exist side by side.
 */
using Game.Common.Entities;
using Game.Common.Entities.GameNodes;

namespace Entities.Tests;

/// <summary>The entity framework of one match, set up as in the game.</summary>
public sealed class MatchCore
{
    /// <summary>
    /// The order matters: Players, Loop and Pool are set by initializers before this body, and
    /// Container must exist before Dispatcher, which Domain needs in turn. The value of current
    /// decides which player is created as the local one: 0 for Server, 1 for User.
    /// </summary>
    public MatchCore(byte current = NetPlayerManager.ServerNetPlayerId, params Type[] syncedTypes)
    {
        Server = Players.CreateNetPlayer(0, 0, current == 0);
        User = Players.CreateNetPlayer(1, 42, current == 1);
        Container = new Container(syncedTypes);
        Dispatcher = new Dispatcher(Container, Loop);
        Domain = new Domain(Container, Dispatcher, Players);
        Container.AddResolver(_ => Container);
        Container.AddResolver(_ => Dispatcher);
        Container.AddResolver(_ => Domain);
        Container.AddResolver(_ => Loop);
        GameNodes = new ZaridoroGameNodeFactory(Pool, Domain, Container);
        Container.AddResolver<IGameNodeFactory>(_ => GameNodes);
        Container.AddCtor<Entity>(static type => Activator.CreateInstance(type)!);
    }

    public NetPlayerManager Players { get; } = new();

    public NetPlayer Server { get; }

    public NetPlayer User { get; }

    public LoopProvider Loop { get; } = new();

    public Container Container { get; }

    public Dispatcher Dispatcher { get; }

    public Domain Domain { get; }

    public IGameNodeMemoryAllocationPool Pool { get; } = new GameNodeMemoryAllocationPool();

    public ZaridoroGameNodeFactory GameNodes { get; }

    /// <summary>Returns the text of each event that is sent while the action runs.</summary>
    public string[] Sent(Action action)
    {
        // Events up to this number were sent before the action and are left out.
        var before = Dispatcher.LastEventNumber;
        action();
        return [.. Dispatcher.GetEventsSince(before).Where(static sent => !sent.ShouldBeSkipped).Select(static sent => sent.ToString())];
    }
}
