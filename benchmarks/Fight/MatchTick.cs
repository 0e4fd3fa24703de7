using BenchmarkDotNet.Attributes;
using Benchmarks.Engine;
using Core.Logging;
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Fight.PathFinding;
using GameServer.Matches;

namespace Benchmarks.Fight;

/// <summary>A tick in the middle of a match of bots, with waves of enemies. A tick may take 100 ms, but many matches share a core.</summary>
[MemoryDiagnoser]
public class MatchTick
{
    private const int Ticks = 500;

    private MatchFactory _factory = null!;
    private MatchHost? _host;

    /// <summary>Measures the CPU time, which other programs hardly affect.</summary>
    public static void Run()
    {
        const int Rounds = 15;
        // The JIT compiler optimizes code that is called often.
        const int WarmUp = 30;
        const double MaxMs = 0.1;
        var match = new MatchTick { Participants = 8 };
        match.Load();
        var times = new double[Rounds];
        for (var round = -WarmUp; round < Rounds; round++)
        {
            match.Start();
            var start = ThreadTime.Now;
            match.Tick();
            times[Math.Max(round, 0)] = (ThreadTime.Now - start).TotalMilliseconds / Ticks;
        }
        Budget.Report($"a tick for {match.Participants} players with waves", times.Order().ElementAt(Rounds / 2), MaxMs, "ms");
    }

    [Params(4, 8, 16)]
    public int Participants { get; set; }

    [GlobalSetup]
    public void Load()
    {
        LogManager.Initialize(new NoLogging());
        _factory = MatchFactory.Load();
    }

    [IterationSetup]
    public void Start()
    {
        _host?.Dispose();
        _host = _factory.Create(_factory.GetMode((long)GameModeCode.BattleForKrobles), Participants, 1);
        for (var i = 0; i < Ticks; i++)
            _host.Tick();
    }

    [Benchmark(OperationsPerInvoke = Ticks)]
    public void Tick()
    {
        for (var i = 0; i < Ticks; i++)
            _host!.Tick();
    }
}

/// <summary>The path search of 40 enemies and 8 bots in one tick, after all of their goals have moved to the next tile.</summary>
[MemoryDiagnoser]
public class PathSearch
{
    private const int Movers = 48;

    private readonly List<PathAgent> _agents = [];
    private readonly Vector2[] _goals = new Vector2[2];
    private PathWorld _world = null!;
    private int _tick;

    [GlobalSetup]
    public void Load()
    {
        var rect = new Rect(-20f, -14f, 40f, 28f);
        var rnd = new Rnd(1);
        _world = new PathWorld(rect);
        for (var i = 0; i < 20; i++)
            _world.RegisterObstacle(Polygon.NewBox(2f), rnd.InsideRect(rect));
        for (var i = 0; i < Movers; i++)
            _agents.Add(_world.CreateAgent(_world.GetNotBlockedPoint(rnd.InsideRect(rect))));
        _goals[0] = _world.GetNotBlockedPoint(rnd.InsideRect(rect));
        _goals[1] = _world.GetNotBlockedPoint(_goals[0] + new Vector2(0.3f, 0f));
    }

    [Benchmark]
    public void Tick()
    {
        var goal = _goals[_tick++ % 2];
        foreach (var agent in _agents)
            agent.SetDestination(goal);
    }
}
