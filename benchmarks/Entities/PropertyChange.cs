/*
 * Compares five ways to write an int property: a plain setter, a tracked property without rules,
 * handwritten events, a tracked property with rules, and a synced property with rules. Events and
 * rules both end in the Hear method of two followers, once for the value and once for its half, so
 * the work behind a write is the same. Setup creates the hero and connects the followers both ways
 * before anything is measured. The benchmarks repeat a write 1000 times and report the cost of
 * one.
 */
using BenchmarkDotNet.Attributes;
using Game.Common.Entities;

namespace Benchmarks.Entities;

/// <summary>Setting a property to a new value, compared with handwritten code that does the same.</summary>
[MemoryDiagnoser]
public partial class PropertyChange
{
    private const int Writes = 1000;

    private readonly Match _match = new();
    private Hero _hero = null!;

    [GlobalSetup]
    public void Setup()
    {
        _hero = _match.Container.Create<Hero>();
        // Two followers, each listening to the value and to its half, make the four handlers and
        // the four subscribers of the benchmarks.
        for (var i = 0; i < 2; i++)
        {
            var follower = _match.Container.Activate(new Follower(_hero));
            _hero.HealthChanged += follower.Hear;
            _hero.HalfHealthChanged += follower.Hear;
        }
    }

    [Benchmark(OperationsPerInvoke = Writes)]
    public void PlainSetter()
    {
        for (var i = 0; i < Writes; i++)
            _hero.Plain += 2;
    }

    [Benchmark(OperationsPerInvoke = Writes)]
    public void PropertyThatNoRuleReads()
    {
        for (var i = 0; i < Writes; i++)
            _hero.Quiet += 2;
    }

    [Benchmark(OperationsPerInvoke = Writes)]
    public void TwoEventsWithFourHandlers()
    {
        // A step of 2 changes the half at each write as well: from 4 to 6 the half goes from 2 to
        // 3, while from 4 to 5 it would stay 2 and half of the handlers would not run.
        for (var i = 0; i < Writes; i++)
            _hero.HealthWithEvents += 2;
    }

    [Benchmark(OperationsPerInvoke = Writes)]
    public void TwoRulesWithFourSubscribers()
    {
        for (var i = 0; i < Writes; i++)
            _hero.Health += 2;
    }

    /// <summary>Also adds an event for the other side to a buffer, which is cleared at the end.</summary>
    [Benchmark(OperationsPerInvoke = Writes)]
    public void TwoRulesWithFourSubscribersReplicated()
    {
        for (var i = 0; i < Writes; i++)
            _hero.Replicated += 2;
        // Without this, the events of earlier invocations would pile up in the buffer and distort
        // the memory figures.
        _match.Dispatcher.ClearAllEvents();
    }

    public partial class Hero : Entity
    {
        private int _plain;
        private int _healthWithEvents;

        public event Action<int>? HealthChanged;

        public event Action<int>? HalfHealthChanged;

        public int Plain
        {
            get => _plain;
            set
            {
                if (_plain != value)
                    _plain = value;
            }
        }

        [Tracked] public partial int Quiet { get; set; }

        [Tracked] public partial int Health { get; set; }

        [Sync] public partial int Replicated { get; set; }

        public int HealthWithEvents
        {
            get => _healthWithEvents;
            set
            {
                if (_healthWithEvents == value)
                    return;
                // The old half has to be taken before the field is overwritten, because it is
                // compared below.
                var half = _healthWithEvents / 2;
                _healthWithEvents = value;
                HealthChanged?.Invoke(value);
                // Integer division hides some changes: from 4 to 5 only HealthChanged is raised,
                // from 4 to 6 both events are.
                if (half != value / 2)
                    HalfHealthChanged?.Invoke(value / 2);
            }
        }
    }

    private sealed class Follower(Hero hero) : Entity, IListener
    {
        private int _heard;

        public void Hear(int value) => _heard += value;

        public void Rules(ListenerContext context)
        {
            context.For(hero).On(hero => hero.Health).RunNewValue(Hear);
            context.For(hero).On(hero => hero.Health / 2).RunNewValue(Hear);
            context.For(hero).On(hero => hero.Replicated).RunNewValue(Hear);
            context.For(hero).On(hero => hero.Replicated / 2).RunNewValue(Hear);
        }
    }
}
