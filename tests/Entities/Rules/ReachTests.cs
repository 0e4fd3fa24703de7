/*
 * Checks how far a change travels: from a clock, a referenced entity or a collection item to the
 * rules that read it, and no further than their own match. Views, squads and probes carry the
 * rules and collect results, while the helpers at the end create players with timers of known
 * length. The shared clock must exist before the players, so the constructor creates it.
 */
using Game.Common.Entities;
using Game.Common.Entities.Collections;
using Sample;

namespace Entities.Tests.Rules;

public partial class PlayerView : Entity, IListener
{
    public List<string> Received { get; } = [];

    [Tracked] public partial Player? Model { get; set; }

    public void Rules(ListenerContext context)
    {
        context.For(this).On(view => view.Model!.Respawn.IsFinished).RunNewValue(value => Received.Add($"respawn {value}"));
        context.For(this).On(view => view.Model!.Shield.IsFinished).RunNewValue(value => Received.Add($"shield {value}"));
        // Sender is the entity whose property changed, here the leader, while RuleNode belongs to
        // the view that holds the rule.
        context.For(this).On(view => view.Model!.Leader!.Health).Run(changed =>
            Received.Add($"{changed.Sender!.Node.Id} leads {changed.RuleNode.Id} with {changed.New}"));
    }
}

/// <summary>A class that is first used when rules of its base class are already active.</summary>
public class LatePlayer : Player;

public partial class Squad : Entity
{
    [Sync] public partial MList<Player> Members { get; set; }

    /// <summary>
    /// Reads the list, and IsDead and Health of its members, so a change of any of these can change
    /// the sum.
    /// </summary>
    public int Strength => Members.Where(member => !member.IsDead).Sum(member => member.Health);
}

public partial class Probe<T> : Entity, IListener
{
    public int Sum { get; private set; }

    [Tracked] public partial Player? Model { get; set; }

    public void Rules(ListenerContext context)
    {
        context.For(this).On(probe => probe.Model!.Respawn.Remained).RunNewValue(value => Sum += value);
        // Applies to each actor in the match, not only to Model, so probes created earlier react
        // as well.
        context.For<IActor>().On(actor => actor.IsDead).RunNewValue(isDead => Sum += isDead ? 1000 : 0);
    }
}

public class ReachTests
{
    private readonly MatchCore _core = new();
    private readonly Clock _clock;

    public ReachTests() => _clock = _core.Container.Create<Clock>();

    [Fact]
    public void RulesReactOnlyToTheClockOfTheirOwnMatch()
    {
        var other = new MatchCore();
        other.Container.Create<Clock>();
        var (view, otherView) = (View(_core), View(other));

        // The respawn timer of 5 has ended at 6, but the shield of 100 hasn't. The clock of the
        // other match still stands at 0.
        _clock.Now = 6;

        Assert.Equal(["respawn True"], view.Received);
        Assert.Empty(otherView.Received);
    }

    [Fact]
    public void RulesFollowChangedReferences()
    {
        var view = View(_core);
        var first = view.Model!;
        _clock.Now = 1;

        // Both timers start at 1, so respawn ends at 6 and shield at 8. They are reported at 7 and
        // 9.
        view.Model = Player(_core, respawn: 5, shield: 7);
        _clock.Now = 7;
        _clock.Now = 9;
        // The view no longer follows the first player, so restarting its timer must not be logged.
        first.Respawn.Start(0);
        // Without a model both getters fall back to False, which gives the last two entries.
        view.Model.DestroySelf();

        Assert.Equal(["respawn True", "shield True", "respawn False", "shield False"], view.Received);
    }

    [Fact]
    public void ChangeOfASharedEntityReachesAllItsHolders()
    {
        var leader = Player(_core);
        var views = new[] { View(_core), View(_core), View(_core) };
        views[0].Model!.Leader = leader;
        // Two views now share a player and thus its leader, while the third keeps a player without
        // one.
        views[1].Model = views[0].Model;
        foreach (var view in views)
            view.Received.Clear();

        leader.Health = 3;

        var id = leader.Node.Id;
        Assert.Equal([$"{id} leads {views[0].Node.Id} with 3"], views[0].Received);
        Assert.Equal([$"{id} leads {views[1].Node.Id} with 3"], views[1].Received);
        Assert.Empty(views[2].Received);
    }

    [Fact]
    public void SearchForRulesEndsAtTheFirstEntityThatHasThem()
    {
        var received = new List<int>();
        _core.Container.Activate(new Listener((_, context) => context.For<Player>().On(player => player.Leader!.Leader!.Health)
            .RunNewValueFrom((player, _) => received.Add(player.Node.Id))));
        var low = Player(_core);
        var middle = Player(_core);
        var high = Player(_core);
        // The chain is high, middle, low, so the rule of high reads the health of low.
        middle.Leader = low;
        high.Leader = middle;
        received.Clear();

        // The search starts at low and ends at middle, a Player that has the rule itself. Middle
        // has no leader's leader, so its value doesn't change, and high isn't reached.
        low.Health = 4;
        Assert.Empty(received);

        // A cycle of references doesn't cause an endless search.
        low.Leader = high;
        received.Clear();
        low.Health = 5;
        Assert.Empty(received);
    }

    [Fact]
    public void RuleReactsToItemsOfACollectionAndTheirProperties()
    {
        var squad = _core.Container.Create<Squad>();
        var received = new List<int>();
        // Expected sums: 10 and 20 as the players join, 14 when one drops to 4, and 4 when two
        // dies. Removing the dead player leaves 4 and reports nothing, and its revival no longer
        // counts. Destroying the last member gives 0.
        _core.Container.Activate(new Listener((_, context) => context.For<Squad>().On(squad => squad.Strength).RunNewValue(received.Add)));
        var (one, two) = (Player(_core), Player(_core));

        squad.Members.Add(one);
        squad.Members.Add(two);
        one.Health = 4;
        two.IsDead = true;
        squad.Members.Remove(two);
        two.IsDead = false;
        one.DestroySelf();
        Assert.Equal([10, 20, 14, 4, 0], received);

        squad.Members.Add(two);
        // The squad is destroyed while it still holds a player, whose later changes must not wake
        // its rule.
        squad.DestroySelf();
        received.Clear();
        two.Health = 1;
        Assert.Empty(received);
    }

    [Fact]
    public void RuleAppliesToClassesUsedLater()
    {
        var received = new List<bool>();
        _core.Container.Activate(new Listener((_, context) => context.For<IActor>().On(actor => actor.IsDead).RunNewValue(received.Add)));

        // The class must not be used earlier in the test process, because metatypes are shared
        // between matches and the case would no longer be tested.
        _core.Container.Create<LatePlayer>().IsDead = true;

        Assert.Equal([true], received);
    }

    [Fact]
    public void ConcurrentMatchesCanUseNewClassesAndRules()
    {
        Type[] arguments = [typeof(int), typeof(string), typeof(byte), typeof(long), typeof(char), typeof(float), typeof(double), typeof(Guid)];
        // 32 runs over 8 type arguments, so each starting position in the list is used four times.
        var sums = new int[arguments.Length * 4];

        Parallel.For(0, sums.Length, i =>
        {
            var core = new MatchCore();
            var clock = core.Container.Create<Clock>();
            var player = Player(core);
            // Each thread uses the classes in a different order.
            foreach (var argument in arguments.Skip(i % arguments.Length).Concat(arguments.Take(i % arguments.Length)))
            {
                // The type argument is known only at run time, so the members of the probe are
                // called through dynamic.
                var probe = (dynamic)core.Container.Create(typeof(Probe<>).MakeGenericType(argument));
                probe.Model = player;
                clock.Now++;
                player.IsDead = !player.IsDead;
                // Each run writes only to its own element, so no lock is needed.
                sums[i] += probe.Sum;
            }
        });

        // The steps are the same whatever the type argument, so the order of the classes must not
        // change the sum.
        Assert.Single(sums.Distinct());
    }

    private static PlayerView View(MatchCore core)
    {
        var player = Player(core, respawn: 5);
        return core.Container.Create<PlayerView>(view => view.Model = player);
    }

    /// <summary>
    /// The default of 100 lies far beyond the clock values used here, so a timer ends only where a
    /// test passes a shorter one.
    /// </summary>
    private static Player Player(MatchCore core, int respawn = 100, int shield = 100)
    {
        var player = core.Container.Create<Player>();
        player.Respawn.Start(respawn);
        player.Shield.Start(shield);
        return player;
    }
}
