using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using CommunityToolkit.Mvvm.ComponentModel;
using Core.Reactive;

namespace Benchmarks.Reactive;

/// <summary>One write of an observable property, beside the same property by the toolkit that others use for it.</summary>
/// <remarks>Equal values take two comparisons: one alone would measure how the loop happens to lie in memory.</remarks>
[MemoryDiagnoser]
[CategoriesColumn]
[GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory, BenchmarkLogicalGroupRule.ByParams)]
public partial class ObservableChange
{
    private const int Writes = 1000;

    private readonly Ours _ours = new();
    private readonly Peer _peer = new();
    private int _heard;

    [Params(0, 1)]
    public int Handlers { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        if (Handlers == 0)
            return;
        _ours.PropertyChanged += (_, _) => _heard++;
        _peer.PropertyChanged += (_, _) => _heard++;
    }

    [Benchmark(Baseline = true, OperationsPerInvoke = Writes)]
    [BenchmarkCategory("number")]
    public void PeerNumber()
    {
        for (var i = 0; i < Writes; i++)
            _peer.Level = i;
    }

    [Benchmark(OperationsPerInvoke = Writes)]
    [BenchmarkCategory("number")]
    public void OurNumber()
    {
        for (var i = 0; i < Writes; i++)
            _ours.Level = i;
    }

    [Benchmark(Baseline = true, OperationsPerInvoke = Writes)]
    [BenchmarkCategory("text")]
    public void PeerText()
    {
        for (var i = 0; i < Writes; i++)
            _peer.Name = (i & 1) == 0 ? "Ann" : "Bob";
    }

    [Benchmark(OperationsPerInvoke = Writes)]
    [BenchmarkCategory("text")]
    public void OurText()
    {
        for (var i = 0; i < Writes; i++)
            _ours.Name = (i & 1) == 0 ? "Ann" : "Bob";
    }

    [Benchmark(Baseline = true, OperationsPerInvoke = Writes)]
    [BenchmarkCategory("equal values")]
    public void PeerEqualValues()
    {
        for (var i = 0; i < Writes; i++)
        {
            _peer.Level = 7;
            _peer.Name = "Ann";
        }
    }

    [Benchmark(OperationsPerInvoke = Writes)]
    [BenchmarkCategory("equal values")]
    public void OurEqualValues()
    {
        for (var i = 0; i < Writes; i++)
        {
            _ours.Level = 7;
            _ours.Name = "Ann";
        }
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
