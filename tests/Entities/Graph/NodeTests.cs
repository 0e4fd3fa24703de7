/*
 * Checks how entities are linked by their properties and which changes are sent or reported. The
 * entities at the top differ in the attributes of their properties: owned, tracked, one to one,
 * synced, or meant for the server. The first tests destroy or reassign entities and look at the
 * state and the references that remain. The later ones set up a core for the server or a client,
 * change properties and compare the events that leave this side or reach its listeners.
 */
using Game.Common.Entities;
using Sample;

namespace Entities.Tests.Graph;

public partial class Ship : Entity
{
    [Owns] public partial Cannon? Cannon { get; set; }

    [Tracked] public partial Cannon? Spare { get; set; }

    [OneToOne] public partial Captain? Captain { get; set; }

    [Tracked] public partial Sample.Timer Local { get; set; }

    [Sync] public partial Sample.Timer Shared { get; set; }

    [Sync] public partial Plan? Plan { get; set; }
}

/// <summary>
/// As a record, it is compared by its content, so two plans of size 1 are equal although they are
/// different objects.
/// </summary>
public sealed record Plan(int Size) : IImmutable;

public partial class Cannon : Entity
{
    [Owner] public partial Ship? Ship { get; set; }
}

public partial class Captain : Entity
{
    [OneToOne] public partial Ship? Ship { get; set; }
}

public partial class Input : Entity, INetController
{
    public byte OwnerId { get; set; } = NetPlayerManager.UndefinedNetPlayerId;

    [Sync] public partial int Frame { get; set; }

    [Sync, ToServerOnly] public partial int Axis { get; set; }
}

public class NodeTests
{
    private readonly MatchCore _core = new();

    public NodeTests() => _core.Container.Create<Clock>();

    [Fact]
    public void DestroyingAnOwnerDestroysOnlyOwnedEntities()
    {
        var ship = _core.Container.Create<Ship>();
        var (cannon, spare) = (_core.Container.Create<Cannon>(), _core.Container.Create<Cannon>());
        ship.Cannon = cannon;
        ship.Spare = spare;
        // Assigning the cannon sets both the owner of its node and its property marked as Owner,
        // without the test touching the cannon.
        Assert.Equal((ship.Node, ship), (cannon.Node.Owner, cannon.Ship));
        Assert.Equal($"Cannon id:{cannon.Node.Id} of Ship id:{ship.Node.Id}", cannon.Node.ToString());
        Assert.Equal($"Timer id:{ship.Local.Node.Id} \"Local\" of Ship id:{ship.Node.Id}", ship.Local.ToString());

        var timer = ship.Local;
        ship.DestroySelf();

        Assert.Equal(NodeState.Destroyed, cannon.Node.State);
        // The timer ends with its ship although its property is just tracked, like that of the
        // spare cannon, which survives. The timer belongs to the ship, as its text above shows.
        Assert.Equal(NodeState.Destroyed, timer.Node.State);
        Assert.Equal(NodeState.Managed, spare.Node.State);
        Assert.Equal(0, spare.Node.AffectedCompounds.Length);
    }

    [Fact]
    public void DestroyedEntityIsRemovedFromPropertiesThatReferenceIt()
    {
        var ship = _core.Container.Create<Ship>();
        ship.Spare = _core.Container.Create<Cannon>();

        ship.Spare.DestroySelf();

        Assert.Null(ship.Spare);
        // The link between the nodes has to go along with the reference, or the ship would keep a
        // destroyed entity among its sources.
        Assert.DoesNotContain(ship.Node.Sources.ToArray(), source => source.InProperty.Name == nameof(Ship.Spare));
    }

    [Fact]
    public void ReplacementAssignedDuringADestructionIsKept()
    {
        var (first, second) = (_core.Container.Create<Ship>(), _core.Container.Create<Ship>());
        var (lost, spare) = (_core.Container.Create<Cannon>(), _core.Container.Create<Cannon>());
        second.Spare = first.Spare = lost;
        // Runs in the middle of the destruction, when the property of the first ship has been
        // cleared. The property of the second then holds the spare, and clearing the remaining
        // references to the lost cannon must not wipe it out.
        _core.Container.Activate(new Rules.Listener((_, context) =>
            context.For(first).On(ship => ship.Spare).RunNewValue(_ => second.Spare = spare)));

        lost.DestroySelf();

        Assert.Null(first.Spare);
        Assert.Same(spare, second.Spare);
        Assert.Contains(second.Node.Sources.ToArray(), source => source.Node == spare.Node);
    }

    [Fact]
    public void OneToOnePropertiesPointAtEachOther()
    {
        var (ship, captain) = (_core.Container.Create<Ship>(), _core.Container.Create<Captain>());

        ship.Captain = captain;
        Assert.Same(ship, captain.Ship);

        // Clearing works from the other end too: the captain lets go, and the ship loses its
        // captain.
        captain.Ship = null;
        Assert.Null(ship.Captain);
    }

    [Fact]
    public void EqualValueIsNotSent()
    {
        var ship = _core.Container.Create<Ship>();

        Assert.Single(_core.Sent(() => ship.Plan = new Plan(1)));
        Assert.Empty(_core.Sent(() => ship.Plan = new Plan(1)));
    }

    [Theory]
    [InlineData(NetPlayerManager.ServerNetPlayerId, "Frame Frame Shared")]
    [InlineData(1, "Axis Frame")]
    public void EachSideSendsOnlyPropertiesMeantForTheOther(byte current, string sent)
    {
        var core = new MatchCore(current);
        core.Container.Create<Clock>();
        var (own, other) = (core.Container.Create<Input>(), core.Container.Create<Input>());
        (own.OwnerId, other.OwnerId) = (1, 2);
        var ship = core.Container.Create<Ship>();
        // Taken after everything has been created, so that the events of the creation don't count.
        var before = core.Dispatcher.LastEventNumber;

        // Assigns from right to left, which explains the order expected. The server sends Frame
        // for both inputs but never Axis. Player 1 sends Axis and then Frame for its own input,
        // and nothing for that of player 2.
        own.Frame = own.Axis = other.Frame = other.Axis = 1;
        // Sent by neither side, since the property that holds this timer is tracked but not
        // synced. The shared timer is sent by the server alone.
        ship.Local.Duration = 1;
        ship.Shared.Duration = 1;

        var events = core.Dispatcher.GetEventsSince(before).Cast<IFieldChangedNetEvent>().ToArray();
        // A change of the timer names a property of the timer itself, so its events are recognized
        // by the id of their node.
        Assert.Equal(sent, string.Join(" ", events.Select(raised => raised.SenderNodeId == ship.Shared.Node.Id ? "Shared" : raised.PropertyJoint.Name)));
    }

    [Fact]
    public void ReplicatedListenersReceiveNoEvents()
    {
        var core = new MatchCore(current: 1);
        core.Container.Create<Clock>();
        var player = core.Container.Create<Player>();
        var received = new List<string>();
        foreach (var netPlayer in new[] { core.User, core.Server })
        {
            // Both listeners watch the same property on the side of player 1. The one activated
            // for the server belongs to the other side and must stay silent here, so the value 3
            // arrives once, as "1: 3".
            core.Container.Activate(
                new Rules.Listener((_, context) => context.For(player).On(player => player.Health)
                    .RunNewValue(value => received.Add($"{netPlayer.NetPlayerId}: {value}"))),
                netPlayer: netPlayer);
        }

        player.Health = 3;

        Assert.Equal(["1: 3"], received);
    }
}
