/*
 * Checks which events the dispatcher keeps for replication: when a newer position replaces an
 * older one, how long events stay, and how they are numbered. The constructor prepares two players
 * and empties the buffer, so each test sees only the events of its own changes.
 */
using Game.Common.Base;
using Game.Common.Entities;
using Sample;

namespace Entities.Tests.Replication;

public class ReplicationBufferTests
{
    private readonly MatchCore _core = new();
    private readonly Player _player;
    private readonly Player _other;

    public ReplicationBufferTests()
    {
        _core.Container.Create<Clock>();
        _player = _core.Container.Create<Player>();
        _other = _core.Container.Create<Player>();
        // Removes the events of the creations above, which GetEventsSince(0) would otherwise
        // return too.
        _core.Dispatcher.ClearAllEvents();
    }

    private Dispatcher Buffer => _core.Dispatcher;

    /// <summary>
    /// In "move hurt other move", the player's Position=1 gives way to Position=4, which goes to
    /// the end. The health change between them doesn't prevent this, and Position=3 stays because
    /// it belongs to the other player. A signal does prevent it, and health values are never
    /// merged.
    /// </summary>
    [Theory]
    [InlineData("move move", "Position=2")]
    [InlineData("move hurt other move", "Health=2 Position=3 Position=4")]
    [InlineData("move signal move", "Position=1 signal Position=3")]
    [InlineData("hurt hurt", "Health=1 Health=2")]
    [InlineData("move move move signal move move", "Position=3 signal Position=6")]
    public void NewerPositionReplacesTheOlderOneUnlessAnotherKindOfEventCameBetween(string changes, string buffered)
    {
        // The step number becomes the new value, so each buffered value tells which change it came
        // from.
        var step = 0;
        foreach (var change in changes.Split(' '))
        {
            step++;
            switch (change)
            {
                case "move":
                    _player.Position = new Vector2(step, 0);
                    break;
                case "other":
                    _other.Position = new Vector2(step, 0);
                    break;
                case "hurt":
                    _player.Health = step;
                    break;
                default:
                    _player.Died.Call();
                    break;
            }
        }

        Assert.Equal(buffered, string.Join(' ', Buffer.GetEventsSince(0).Select(raised => raised switch
        {
            FieldChangedNetEvent<Vector2> moved => $"{moved.PropertyJoint.Name}={moved.NewValue.x}",
            FieldChangedNetEvent<int> changed => $"{changed.PropertyJoint.Name}={changed.NewValue}",
            _ => "signal",
        })));
    }

    [Fact]
    public void EventsStayForTwentyFramesAndKeepTheirNumbers()
    {
        Assert.Equal(-1, Buffer.LastEventIdx);
        // Numbers go on after the buffer is cleared, so the first one is read here instead of
        // being assumed.
        var first = Buffer.LastEventNumber + 1;
        for (var frame = 1; frame <= 100; frame++)
        {
            _core.Loop.Update();
            _player.Health = frame;
            _player.Position = new Vector2(frame, 0);
            Buffer.ClearOldEvents();
        }

        var events = Buffer.GetEventsSince(0).ToArray();
        // At frame 100 the frames 80 to 100 remain, which makes 21.
        Assert.Equal(Enumerable.Range(80, 21), events.OfType<FieldChangedNetEvent<int>>().Select(raised => raised.Frame));
        Assert.Equal(Enumerable.Range(80, 21), events.OfType<FieldChangedNetEvent<int>>().Select(raised => raised.NewValue));
        // No signal came between the moves, so only the last position is left.
        Assert.Equal(new Vector2(100, 0), Assert.Single(events.OfType<FieldChangedNetEvent<Vector2>>()).NewValue);
        // 100 frames with two events each use 200 numbers, including those of replaced positions.
        Assert.Equal(first + 199, Buffer.LastEventIdx);
        Assert.Empty(Buffer.GetEventsSince(Buffer.LastEventIdx));

        // A buffer without any recent event is left alone.
        for (var frame = 0; frame < 50; frame++)
            _core.Loop.Update();
        // The loop is now at frame 150 and the newest event is from 100, yet nothing is removed.
        Buffer.ClearOldEvents();
        Assert.Equal(events.Length, Buffer.GetEventsSince(0).Count());
    }
}
