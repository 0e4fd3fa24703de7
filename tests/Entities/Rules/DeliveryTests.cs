/*
 * Pins down what subscribers receive when one of them changes the match during delivery. Each case
 * is a script that runs on a new Scene, paired with the exact log it must produce. Listeners
 * receive a change in the order in which they were added, so the place of a Follow call in a
 * script matters. A player starts with a health of 10, so the first assignment in each script is a
 * change.
 */
using Game.Common.Entities;
using Sample;

namespace Entities.Tests.Rules;

/// <summary>Subscribers that change the match while an event is being delivered.</summary>
public class DeliveryTests
{
    /// <summary>
    /// The cases are static and shared, so a script must keep its state in the scene or in its own
    /// locals.
    /// </summary>
    private static readonly Dictionary<string, (Action<Scene> Run, string[] Received)> Cases = new()
    {
        ["a subscriber destroys the entity"] = (
            scene =>
            {
                // The player is gone after "a 1", so "b" doesn't receive even the change in
                // progress, and the second assignment reaches nobody.
                scene.Follow("a", value => scene.Player.DestroySelf());
                scene.Follow("b");
                scene.Player.Health = 1;
                scene.Player.Health = 2;
            },
            ["a 1"]),
        ["a subscriber destroys a later listener"] = (
            scene =>
            {
                // Declared before the lambda that captures it, and assigned before the first
                // change calls that lambda.
                Listener? later = null;
                scene.Follow("a", value => later!.DestroySelf());
                later = scene.Follow("b");
                scene.Follow("c");
                scene.Player.Health = 1;
                scene.Player.Health = 2;
            },
            ["a 1", "c 1", "a 2", "c 2"]),
        ["a subscriber destroys its own listener"] = (
            scene =>
            {
                Listener? own = null;
                // Removing the listener that is being called must not make the delivery skip the
                // next one, so "b 1" is still expected.
                own = scene.Follow("a", value => own!.DestroySelf());
                scene.Follow("b");
                scene.Player.Health = 1;
                scene.Player.Health = 2;
            },
            ["a 1", "b 1", "b 2"]),
        ["a subscriber adds a listener"] = (
            scene =>
            {
                // A listener added during a delivery starts with the next change: new1 misses 1
                // and receives 2, and new2 receives nothing.
                scene.Follow("a", value => scene.Follow($"new{value}"));
                scene.Follow("b");
                scene.Player.Health = 1;
                scene.Player.Health = 2;
            },
            ["a 1", "b 1", "a 2", "b 2", "new1 2"]),
        ["a subscriber purges and destroys"] = (
            scene =>
            {
                // Is called before "a" destroys it, hence "early 1" but no "early 2". The second
                // change calls DestroySelf on it again, without effect.
                var early = scene.Follow("early");
                scene.Follow("a", value =>
                {
                    early.DestroySelf();
                    scene.Core.Dispatcher.CleanSubscriptions();
                });
                scene.Follow("b");
                scene.Player.Health = 1;
                scene.Core.Dispatcher.CleanSubscriptions();
                scene.Player.Health = 2;
            },
            ["early 1", "a 1", "b 1", "a 2", "b 2"]),
        ["a subscriber writes what its rule reads"] = (
            scene =>
            {
                // Each write is delivered completely before the outer delivery goes on. 1 leads to
                // 2 and 2 to 3, where Min(4, 3) changes nothing and ends the chain. Then "b"
                // receives 3, 2 and 1 as the deliveries return, each with its own value and not
                // the current one.
                scene.Follow("a", value => scene.Player.Health = Math.Min(value + 1, 3));
                scene.Follow("b");
                scene.Player.Health = 1;
            },
            ["a 1", "a 2", "a 3", "b 3", "b 2", "b 1"]),
        ["a subscriber reverts the change"] = (
            scene =>
            {
                // Writing 10 again in the nested call is no change, so the chain ends after "a
                // 10".
                scene.Follow("a", value => scene.Player.Health = 10);
                scene.Player.Health = 1;
                scene.Player.Health = 2;
            },
            ["a 1", "a 10", "a 2", "a 10"]),
        ["a subscriber writes what a second rule also reads"] = (
            scene =>
            {
                // The first change alone affects the second rule. The nested change must not overwrite its saved value.
                scene.Listen((received, context) => context.For(scene.Player).On(player => player.Health)
                    .RunNewValue(value => scene.Player.IsDead = value == 1));
                // At health 1 the value becomes True, and the nested IsDead change must not report
                // it twice. At 2, IsDead is reset but 2 < 5 keeps it True. At 9 both parts are
                // false.
                scene.Listen((received, context) => context.For(scene.Player).On(player => player.Health < 5 || player.IsDead)
                    .RunNewValue(value => received.Add($"low {value}")));
                scene.Player.Health = 1;
                scene.Player.Health = 2;
                scene.Player.Health = 9;
            },
            ["low True", "low False"]),
        ["a subscriber throws"] = (
            scene =>
            {
                scene.Follow("a", value => _ = value == 1 ? throw new InvalidOperationException() : value);
                // Comes after the throwing subscriber, so it misses health 1. Its next old value
                // is therefore 20, from health 10, and not 2.
                scene.Listen((received, context) => context.For(scene.Player).On(player => player.Health * 2)
                    .RunOldNew((old, value) => received.Add($"twice {old}->{value}")));
                // The exception reaches the code that sets the property, but the new value stays.
                Assert.Throws<InvalidOperationException>(() => scene.Player.Health = 1);
                Assert.Equal(1, scene.Player.Health);
                scene.Player.Health = 2;
            },
            ["a 1", "a 2", "twice 20->4"]),
    };

    public static TheoryData<string> Names => [.. Cases.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void SubscribersReceiveEachChangeOnce(string name)
    {
        // A new scene for each case keeps listeners and log entries of other cases out.
        var scene = new Scene();

        Cases[name].Run(scene);

        Assert.Equal(Cases[name].Received, scene.Received);
    }

    private sealed class Scene
    {
        public Scene()
        {
            // Core is set by its initializer, which runs before this body.
            Core.Container.Create<Clock>();
            Player = Core.Container.Create<Player>();
        }

        public MatchCore Core { get; } = new();

        public Player Player { get; }

        public List<string> Received { get; } = [];

        /// <summary>Logs each change of the player's health, and then calls the action.</summary>
        public Listener Follow(string name, Action<int>? then = null) => Listen((received, context) =>
            context.For(Player).On(player => player.Health).RunNewValue(value =>
            {
                // Logs before calling the action, so entries from nested changes follow the one
                // that caused them.
                received.Add($"{name} {value}");
                then?.Invoke(value);
            }));

        /// <summary>
        /// Returns the active listener, so that a script can destroy it later.
        /// </summary>
        public Listener Listen(Action<List<string>, ListenerContext> rules) =>
            Core.Container.Activate(new Listener((_, context) => rules(Received, context)));
    }
}
