using System.Collections.Concurrent;

namespace Game.Common.Protocol;

/// <summary>Keeps messages that their receivers no longer need, for reuse by later ones of the same type.</summary>
internal static class UsedMessages<TMessage>
    where TMessage : PlayerMessage
{
    private const int MaxCount = 32;

    private static readonly ConcurrentQueue<TMessage> Pooled = [];

    public static void Add(TMessage message)
    {
        if (Pooled.Count < MaxCount)
            Pooled.Enqueue(message);
    }

    public static TMessage? Take() => Pooled.TryDequeue(out var message) ? message : null;
}
