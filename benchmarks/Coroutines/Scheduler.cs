/*
 * Measures frames of two coroutine managers that Setup fills with equally many coroutines. Those
 * in one wait practically forever, and those in the other ask for no wait at all. Repeat never
 * ends by itself, so the load doesn't run out while the benchmarks repeat.
 */
using BenchmarkDotNet.Attributes;
using Core.Coroutines;
using Microsoft.Extensions.Logging.Abstractions;

namespace Benchmarks.Coroutines;

/// <summary>A frame of the scheduler with many coroutines, and the start and end of one more.</summary>
[MemoryDiagnoser]
public class Scheduler
{
    private readonly CoroutineManagerBase _waiting = new(16_384, 600, NullLogger.Instance);
    private readonly CoroutineManagerBase _stepping = new(16_384, 600, NullLogger.Instance);

    [Params(10_000)]
    public int Routines { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        for (var i = 0; i < Routines; i++)
        {
            _waiting.RunCoroutine(Repeat(float.MaxValue));
            _stepping.RunCoroutine(Repeat(0f));
        }
    }

    [Benchmark]
    public void FrameOfWaitingRoutines() => _waiting.Update(0.016f);

    [Benchmark]
    public void FrameOfSteppingRoutines() => _stepping.Update(0.016f);

    [Benchmark]
    public void StartOneMoreAndKillIt()
    {
        // The kill comes before the update, so the coroutine doesn't live until its wait of one
        // second is over. The update is part of the measured time.
        _waiting.RunCoroutine(Repeat(1f), 7).Kill();
        _waiting.Update(0.016f);
    }

    private static IEnumerator<YieldData> Repeat(float wait)
    {
        while (true)
            yield return wait;
    }
}
