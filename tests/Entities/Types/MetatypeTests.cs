/*
 * Checks how a Metatype numbers and orders the properties of an entity, and how property
 * declarations show in rules and replication. The small entities declared here each bring a case,
 * such as mixed property kinds, a private tracked property or an overridden getter. The first two
 * tests read metatypes directly; the last two run entities in a MatchCore with the Listener of the
 * rule tests.
 */
using Game.Common.Base;
using Game.Common.Entities;
using Sample;

namespace Entities.Tests.Types;

[AttributeUsage(AttributeTargets.Class)]
public sealed class ServerAttribute : BaseServerEntityAttribute;

[AttributeUsage(AttributeTargets.Class)]
public sealed class ClientAttribute : BaseClientEntityAttribute;

[Server]
public partial class Crate : Entity
{
    private readonly List<int> _items = [1];

    [Sync] public partial int Size { get; set; }

    public string? Gamma { get; set; }

    public Sample.Timer? Beta { get; set; }

    public string Alpha => "";

    public object this[int index]
    {
        get => _items[index];
        set => _items[index] = (int)value;
    }
}

[Client]
public partial class CrateView : Entity;

public partial class Keeper : Entity
{
    public int Changes { get; private set; }

    [Tracked] private partial int Secret { get; set; }

    public void Change() => Secret++;

    /// <summary>
    /// Declared inside Keeper because a test's lambda can't name the private Secret.
    /// </summary>
    public void Follow(ListenerContext context) => context.For(this).On(keeper => keeper.Secret).RunNewValue(_ => Changes++);
}

public class DerivedKeeper : Keeper;

/// <summary>Overrides the getter of the position, which its base class stores.</summary>
public partial class Ghost : Actor
{
    [Tracked] public partial Player? Host { get; set; }

    /// <summary>
    /// Without a host, the position is (1, 1), whatever the base class has stored.
    /// </summary>
    public override Vector2 Position => Host?.Position ?? Vector2.one;
}

public class MetatypeTests
{
    [Fact]
    public void UnlistedPropertiesAreNumberedByPositionWithSubEntitiesFirst()
    {
        var metatype = Metatype.Get<Crate>();

        // Only the synced member has a listed id. The others include the inherited Node.
        Assert.Equal(1, metatype.PropertyJointsByNames["Size"].Id);
        Assert.Equal(["Beta", "Alpha", "Gamma", "Item", "Node", "Size"], metatype.Properties.Select(property => property.Name));
        // Joints are sorted by id, so Size with its listed 1 comes first. The rest get 1000 plus
        // their place in Properties: Beta 1001, Alpha 1002, up to Node 1005.
        Assert.Equal([1, 1001, 1002, 1003, 1004, 1005], metatype.PropertyJoints.Select(joint => joint.Id));
        // Alpha has no setter, Item is an indexer and Size is an int; none of them is injectable.
        Assert.Equal(["Beta", "Gamma", "Node"], metatype.InjectableProperties.Select(joint => joint.Name));
        Assert.False(metatype.IsClientSplitEntity);
        Assert.True(Metatype.Get<CrateView>().IsClientSplitEntity);
    }

    [Fact]
    public void GivenIdTableDeterminesIdsAndOrder()
    {
        var metatype = new Metatype(typeof(Crate), new Dictionary<string, int> { ["Alpha"] = 2, ["Gamma"] = 1 });

        Assert.Equal(["Gamma", "Alpha", "Beta"], metatype.PropertyJoints.Take(3).Select(joint => joint.Name));
        Assert.Throws<ArgumentException>(() => new Metatype(typeof(Crate), new Dictionary<string, int> { ["Alpha"] = 1, ["Gamma"] = 1 }));
    }

    [Fact]
    public void PrivatePropertyOfABaseClassReportsChanges()
    {
        var core = new MatchCore();
        var keeper = core.Container.Create<DerivedKeeper>();
        core.Container.Activate(new Rules.Listener((_, context) => keeper.Follow(context)));

        keeper.Change();

        Assert.Equal(1, keeper.Changes);
    }

    [Fact]
    public void OverriddenGetterIsReadByRulesButNotReplicated()
    {
        var core = new MatchCore();
        core.Container.Create<Clock>();
        var (ghost, host) = (core.Container.Create<Ghost>(), core.Container.Create<Player>());
        var heard = new List<Vector2>();
        core.Container.Activate(new Rules.Listener((_, context) =>
            context.For<Actor>(ghost).On(actor => actor.Position).RunNewValue(heard.Add)));
        var before = core.Dispatcher.LastEventNumber;

        // The position goes from (1, 1) to the host's (0, 0), so the rule hears zero. Host is only
        // tracked, and no event follows.
        ghost.Host = host;
        // Sets the value stored in the base class. The getter doesn't read it, so the rule hears
        // nothing and no event is raised.
        Metatype.Of(ghost).PropertyJointsByNames["Position"].SetValue(ghost, (object)new Vector2(5, 5));
        Assert.Equal(before, core.Dispatcher.LastEventNumber);

        host.Position = new Vector2(2, 3);

        Assert.Equal([Vector2.zero, new Vector2(2, 3)], heard);
    }
}
