using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Engines;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;

namespace Benchmarks.Definitions;

/// <summary>
/// Reading the file and indexing it, for 10,000 goods and 2,000 items and for two and four times as many: both have to grow
/// with the size and no faster.
/// </summary>
// One load after the other with a clean heap between them, as the program loads once: in a closed loop most of the time
// would go into collecting what the loads before have left. The warm-up is as long as the compiler takes to optimize.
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
