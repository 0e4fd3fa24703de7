using System.Collections.Concurrent;
using System.Diagnostics;
using Game.Common.Protocol;
using GameServer.Tests;

namespace Benchmarks.GameServer;

/// <summary>How long players wait for the answers to each kind of request.</summary>
internal sealed class RequestTimes
{
    private const double MostMs = 50.0;

    private readonly ConcurrentDictionary<string, ConcurrentBag<double>> _times = [];

    public async Task<TReply> AskAsync<TReply>(TestClient client, RpcRequestPlayerMessage<TReply> request)
        where TReply : RpcPlayerMessage
    {
        var start = Stopwatch.GetTimestamp();
        var reply = await client.RequestAsync(request);
        _times.GetOrAdd(request.GetType().Name[..^"C2S".Length], static _ => []).Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        return reply;
    }

    /// <summary>What has been measured so far doesn't count.</summary>
    public void Clear() => _times.Clear();

    /// <summary>As a table, the slowest first.</summary>
    public void Tell()
    {
        Console.WriteLine($"{"request",-28}  count  median, ms   99 %  worst");
        foreach (var (kind, times) in _times.Select(static kind => (kind.Key, kind.Value.Order().ToArray())).OrderByDescending(static kind => GetNearlyWorst(kind.Item2)))
            Console.WriteLine($"{kind,-28} {times.Length,6} {times[times.Length / 2],11:0.0} {GetNearlyWorst(times),6:0.0} {times[^1],6:0.0}");
        var all = _times.Values.SelectMany(static times => times).Order().ToArray();
        Budget.Tell("99 % of all requests", GetNearlyWorst(all), MostMs, "ms");
        Budget.Tell("the slowest request", all[^1], MostMs, "ms");
    }

    private static double GetNearlyWorst(double[] sorted) => sorted[(int)(sorted.Length * 0.99)];
}
