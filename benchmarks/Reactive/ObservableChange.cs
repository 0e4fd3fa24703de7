/*
 * Times property setters on two equally large sets of objects, one built on ReactiveObject and one
 * on ObservableObject. Setup attaches the handlers, then each method assigns one value to all
 * objects of its set. The number and text pairs take a new value from _turn per call so that each
 * assignment is a change, while the unchanged pair keeps assigning 7.
 */
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using CommunityToolkit.Mvvm.ComponentModel;
using Core.Reactive;

namespace Benchmarks.Reactive;

/// <summary>Setting an observable property, compared with the same property of CommunityToolkit.Mvvm.</summary>
/// <remarks>Such short times double when another program uses the same core, so compare the minimum times of several launches.</remarks>
[SimpleJob(launchCount: 5, warmupCount: 5, iterationCount: 10)]
[IterationTime(100)]
[MinColumn]
[MemoryDiagnoser]
[CategoriesColumn]
[GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory, BenchmarkLogicalGroupRule.ByParams)]
public partial class ObservableChange
{
    /// <summary>
    /// A single assignment is too short to time, so each call makes 500, and OperationsPerInvoke
    /// divides the result to a time per assignment.
    /// </summary>
    private const int Objects = 500;

    private readonly Ours[] _ours = [.. Enumerable.Range(0, Objects).Select(static _ => new Ours())];
    private readonly Peer[] _peers = [.. Enumerable.Range(0, Objects).Select(static _ => new Peer())];
    /// <summary>
    /// Raised before use, so the first level is 1 and differs from the initial 0.
    /// </summary>
    private int _turn;
    private int _heard;

    [Params(0, 1)]
    public int Handlers { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        // Without handlers, the times show the cost of the setter and its notification alone.
        if (Handlers == 0)
            return;
        foreach (var item in _ours)
            item.PropertyChanged += (_, _) => _heard++;
        foreach (var item in _peers)
            item.PropertyChanged += (_, _) => _heard++;
    }

    [Benchmark(Baseline = true, OperationsPerInvoke = Objects)]
    [BenchmarkCategory("number")]
    public void PeerNumber()
    {
        var level = ++_turn;
        foreach (var item in _peers)
            item.Level = level;
    }

    [Benchmark(OperationsPerInvoke = Objects)]
    [BenchmarkCategory("number")]
    public void OurNumber()
    {
        var level = ++_turn;
        foreach (var item in _ours)
            item.Level = level;
    }

    [Benchmark(Baseline = true, OperationsPerInvoke = Objects)]
    [BenchmarkCategory("text")]
    public void PeerText()
    {
        // Turn 1 gives Bob, turn 2 Ann, and so on. Both are literals, so no string is allocated in
        // the measured loop.
        var name = ++_turn % 2 == 0 ? "Ann" : "Bob";
        foreach (var item in _peers)
            item.Name = name;
    }

    [Benchmark(OperationsPerInvoke = Objects)]
    [BenchmarkCategory("text")]
    public void OurText()
    {
        var name = ++_turn % 2 == 0 ? "Ann" : "Bob";
        foreach (var item in _ours)
            item.Name = name;
    }

    [Benchmark(Baseline = true, OperationsPerInvoke = Objects)]
    [BenchmarkCategory("unchanged")]
    public void PeerUnchanged()
    {
        // Only the first pass changes the value, from 0 to 7; the later ones assign an equal
        // value.
        foreach (var item in _peers)
            item.Level = 7;
    }

    [Benchmark(OperationsPerInvoke = Objects)]
    [BenchmarkCategory("unchanged")]
    public void OurUnchanged()
    {
        foreach (var item in _ours)
            item.Level = 7;
    }

    private sealed partial class Ours : ReactiveObject<Ours>
    {
        [Observable] public partial int Level { get; set; }

        [Observable] public partial string? Name { get; set; }
    }

    private sealed partial class Peer : ObservableObject
    {
        [ObservableProperty] public partial int Level { get; set; }

        [ObservableProperty] public partial string? Name { get; set; }
    }
}
