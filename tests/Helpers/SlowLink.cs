/*
 * Holds each message in a queue for its direction until Deliver gets a time that reaches its due
 * time. Subscribe and Send only fill the queues, so nothing arrives unless the test calls Deliver.
 * Due times count from the time last given to Deliver.
 */
using Game.Client;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Helpers;

/// <summary>Delays messages in both directions and keeps their order, like a real connection.</summary>
public sealed class SlowLink(IMatchLink link, int delayMs, float lateShare, int lateMs = 200) : IMatchLink
{
    private readonly Queue<(long Due, Action Deliver)> _toClient = new();
    private readonly Queue<(long Due, Action Deliver)> _toServer = new();
    private readonly Rnd _rnd = new(9);
    private readonly PlayerMessageProtoFormatter _formatter = new();
    private long _now = 1000;

    public IDisposable Subscribe<TMessage>(Action<TMessage> handler)
        where TMessage : PlayerMessage => link.Subscribe<TMessage>(message => Hold(_toClient, () => handler(message)));

    public void Send(PlayerMessage message)
    {
        // Formats at once, so later changes to the message don't reach the server.
        var packet = _formatter.Format(message);
        Hold(_toServer, () => link.Send(_formatter.ReadMessages(packet)[0].Message!));
    }

    public void Deliver(long now)
    {
        _now = now;
        foreach (var queue in new[] { _toServer, _toClient })
        {
            while (queue.TryPeek(out var next) && next.Due <= now)
                queue.Dequeue().Deliver();
        }
    }

    /// <summary>
    /// With a delayMs of 100, a message is due after 50, or 250 if late, and holds up those behind
    /// it.
    /// </summary>
    private void Hold(Queue<(long, Action)> queue, Action deliver) =>
        queue.Enqueue((_now + delayMs / 2 + (_rnd.Value < lateShare ? lateMs : 0), deliver));
}
