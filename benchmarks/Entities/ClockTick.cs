/*
 * Measures what one change of a shared clock costs when many rules depend on it. Setup creates a
 * single clock and then the views. The rule of a view reads the clock through its timer, so one
 * increment of Now concerns the conditions of all views. The second benchmark adds a view that
 * lives for just one tick.
 */
using BenchmarkDotNet.Attributes;
using Game.Common.Entities;

namespace Benchmarks.Entities;

/// <summary>A tick of the clock that all timers of a match read. Each timer is observed by a view, through two references.</summary>
[MemoryDiagnoser]
public partial class ClockTick
{
    private readonly Match _match = new();
    private Clock _clock = null!;

    [Params(300)]
    public int Timers { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        _clock = _match.Container.Create<Clock>();
        for (var i = 0; i < Timers; i++)
            _match.Container.Create<View>();
    }

    [Benchmark]
    public void Tick() => _clock.Now++;

    [Benchmark]
    public void TickWhileOneViewComesAndGoes()
    {
        var view = _match.Container.Create<View>();
        _clock.Now++;
        view.DestroySelf();
        _match.Dispatcher.CleanSubscriptions();
    }

    public partial class Clock : Entity, ISingleton
    {
        [Tracked] public partial int Now { get; set; }
    }

    public partial class Timer : Entity, ISubEntity
    {
        [Tracked] public partial Clock Clock { get; set; }

        [Tracked] public partial int End { get; set; }

        /// <summary>
        /// Now only rises here, so the result changes once, when Now passes End: with an End of 5
        /// it is false at 5 and true at 6.
        /// </summary>
        public bool IsFinished => Clock.Now > End;
    }

    public partial class View : Entity, IListener
    {
        [Tracked] public partial Timer Timer { get; set; }

        public void Rules(ListenerContext context) =>
            context.For(this).On(view => view.Timer.IsFinished).If(isFinished => isFinished).RunNewValue(_ => { });
    }
}
