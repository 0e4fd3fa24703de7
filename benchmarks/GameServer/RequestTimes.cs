using System.Collections.Concurrent;
using System.Diagnostics;
using Game.Common.Protocol;

namespace Benchmarks.GameServer;

/// <summary>Measures how long players wait for the replies to each kind of request.</summary>
internal sealed class RequestTimes
{
    private const double MaxMs = 50.0;

    private readonly ConcurrentDictionary<string, ConcurrentBag<double>> _times = [];

    public async Task<TReply> AskAsync<TReply>(TestClient client, RpcRequestPlayerMessage<TReply> request)
        where TReply : RpcPlayerMessage
    {
        var start = Stopwatch.GetTimestamp();
        var reply = await client.RequestAsync(request);
        _times.GetOrAdd(request.GetType().Name[..^"C2S".Length], static _ => []).Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        return reply;
    }

    /// <summary>Discards all measurements so far.</summary>
    public void Clear() => _times.Clear();

    /// <summary>Prints the results as a table, the slowest requests first.</summary>
    public void Report()
    {
        Console.WriteLine($"{"request",-28}  count  median, ms   99 %  worst");
        foreach (var (kind, times) in _times.Select(static kind => (kind.Key, kind.Value.Order().ToArray()))
            .OrderByDescending(static kind => GetNearlyWorst(kind.Item2)))
        {
            Console.WriteLine($"{kind,-28} {times.Length,6} {times[times.Length / 2],11:0.0} {GetNearlyWorst(times),6:0.0} {times[^1],6:0.0}");
        }
        var all = _times.Values.SelectMany(static times => times).Order().ToArray();
        Budget.Report("99 % of all requests", GetNearlyWorst(all), MaxMs, "ms");
        Budget.Report("the slowest request", all[^1], MaxMs, "ms");
    }

    private static double GetNearlyWorst(double[] sorted) => sorted[(int)(sorted.Length * 0.99)];
}
