using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Engines;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;

namespace Benchmarks.Definitions;

/// <summary>
/// Reading and indexing the definitions of 10,000 goods and 2,000 items, and of two and four times as many. The time should grow linearly with
/// the size.
/// </summary>
// The program loads definitions only once, so each load starts with a clean heap. In a closed loop, most of the time would be spent on garbage
// of previous loads. The warm-up is long enough for the JIT compiler to optimize the code.
[SimpleJob(RunStrategy.Monitoring, warmupCount: 400, iterationCount: 100)]
[MemoryDiagnoser]
public class LoadDefinitions
{
    private readonly DefinitionsProtoFormatter _formatter = new();
    private byte[] _file = [];
    private DefinitionsDto _dto = new();

    [Params(1, 2, 4)]
    public int Scale { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        _dto = LargeGame.Create(Scale);
        _file = _formatter.Format(_dto);
    }

    [Benchmark]
    public DefinitionsDto? Read() => _formatter.ReadDefinitions(_file);

    [Benchmark]
    public void Index() => BaseDataFacade.Instance.InitFromDto(_dto);
}
