using System.Collections.Concurrent;

namespace Game.Common.Protocol;

/// <summary>Messages that their receivers are done with. Later ones of the same kind come in their place.</summary>
internal static class UsedMessages<TMessage>
    where TMessage : PlayerMessage
{
    private const int Most = 32;

    private static readonly ConcurrentQueue<TMessage> Used = [];

    public static void Add(TMessage message)
    {
        if (Used.Count < Most)
            Used.Enqueue(message);
    }

    public static TMessage? Take() => Used.TryDequeue(out var message) ? message : null;
}
