/*
 * Checks how pooled game nodes are created, released and used again, with a bullet that records
 * the order of its callbacks. Build creates a bullet through the factory of the core, and a
 * release parks it in the pool instead of destroying it. The tests compare the recorded steps and
 * the events sent, on the server and on a client that creates its nodes with given ids. The last
 * two release nodes at awkward moments or twice, which must not put a node into the pool twice.
 */
using Game.Common.Entities;
using Game.Common.Entities.GameNodes;
using Sample;
using Timer = Sample.Timer;

namespace Entities.Tests.GameNodes;

public sealed class BulletDescriptor(int weaponId) : IGameNodeDescriptor
{
    public int WeaponId { get; } = weaponId;
}

public partial class Bullet : BaseZaridoroGameNode, IInjectableGameNode
{
    public List<string> Steps { get; } = [];

    [Sync] public partial int WeaponId { get; set; }

    [Sync] public partial Timer Flight { get; set; }

    /// <summary>
    /// Runs for a new node and again for each reuse. Without a bullet descriptor, the weapon keeps
    /// its value.
    /// </summary>
    public override void Initialize(IGameNodeDescriptor? descriptor)
    {
        Steps.Add("initialize");
        if (this.CastDescriptor<BulletDescriptor>(descriptor) is { } bullet)
            WeaponId = bullet.WeaponId;
    }

    public override void OnReturningToPool() => Steps.Add("park");

    public override void OnReturningToGame() => Steps.Add("return");

    public void OnStart() => Steps.Add("start");

    public void OnFinish() => Steps.Add("finish");
}

public class GameNodeTests
{
    private readonly MatchCore _core = new(0, typeof(Bullet));

    public GameNodeTests() => _core.Container.Create<Clock>();

    [Fact]
    public void ReleasedNodeIsReusedAndSentLikeANewOne()
    {
        Bullet bullet = null!;
        var first = _core.Sent(() => bullet = Build(7));
        var id = bullet.Node.Id;
        Assert.Equal(["initialize", "start", "return"], bullet.Steps);

        var release = _core.Sent(() => _core.Container.Release(bullet));
        var second = _core.Sent(() => Assert.Same(bullet, Build(7)));

        Assert.Equal(
            [
                $"ContainerNetEvent[{id}]: [ActivatePoolable] Bullet[{id}]",
                $"FieldChangedNetEvent<Int32>[{id}] Bullet.WeaponId (Int32) = 7",
                $"ContainerNetEvent[{id}]: [Create] Bullet[{id}]",
            ],
            first);
        Assert.Equal([$"ContainerNetEvent[{id}]: [DestroyPoolable] Bullet[{id}]"], release);
        // The unchanged weapon is sent again, since clients that joined in between don't know it.
        Assert.Equal(first, second);
        // The second round has no "start": a pooled node hasn't finished, so it isn't started
        // again.
        Assert.Equal(["initialize", "start", "return", "park", "initialize", "return"], bullet.Steps);
    }

    [Fact]
    public void ReplicaReusesThePooledNodeWithItsId()
    {
        var client = new MatchCore(1, typeof(Bullet));
        client.Container.Create<Clock>();
        var (first, second) = (Replica(20), Replica(30));
        client.Container.Release(first);
        client.Container.Release(second);

        // Both nodes are parked, and the id picks the right one. No parked node has the id 40, so
        // that request gets a new object even though 20 is still free.
        Assert.Same(second, Replica(30));
        Assert.NotSame(first, Replica(40));
        Assert.Same(first, Replica(20));
        // The timer inside the bullet has the next id after it, 21 after 20, and must keep it
        // through the pool.
        Assert.Equal(21, first.Flight.Node.Id);
        // On a client, the steps contain no "start", unlike those on the server.
        Assert.Equal(["initialize", "return", "park", "initialize", "return"], first.Steps);

        Bullet Replica(int id) => client.GameNodes.CreateWithInject<Bullet>(
            new CommonZaridoroGameNodeDescriptor { EntityId = id, NetPlayer = client.Server })!;
    }

    [Theory]
    [InlineData(LifetimeEventType.Created)]
    [InlineData(LifetimeEventType.OnDestroyed)]
    public void NodeReleasedByASubscriberIsPooledOnce(LifetimeEventType step)
    {
        TestLog.Keep();
        _core.Container.Activate(new Rules.Listener((_, context) =>
            context.For<Bullet>().When(step).Do(bullet =>
            {
                // Build(1) meets this condition. With Created, the bullet is released while it is
                // still being built; with OnDestroyed, the release below triggers a second one
                // from within itself.
                if (bullet.WeaponId < 2)
                    bullet.ReleaseSelf();
            })));

        Bullet bullet = null!;
        var sent = _core.Sent(() =>
        {
            bullet = Build(1);
            if (step == LifetimeEventType.OnDestroyed)
                bullet.ReleaseSelf();
        });

        Assert.Equal(NodeState.Idling, bullet.Node.State);
        Assert.Contains("[DestroyPoolable]", sent[^1], StringComparison.Ordinal);
        // Takes the bullet out, after which the pool must be empty. A bullet pooled twice would
        // still be there.
        Assert.Same(bullet, _core.Pool.GetFromPool<Bullet>());
        Assert.False(_core.Pool.IsAnyInPool<Bullet>());
        Assert.Single(bullet.Steps, "start");
    }

    [Fact]
    public void MisuseIsLoggedAndChangesNothing()
    {
        var log = TestLog.Keep();
        var bullet = Build(1);
        _core.Container.Release(bullet);
        _core.Container.Release(bullet);
        Assert.Equal("Can not release already released GameNode", Assert.Single(log));
        // If the second release had pooled the bullet again, both calls would return the same
        // object.
        Assert.NotSame(Build(1), Build(1));

        log.Clear();
        // The builds above have put the bullet back into use, so initializing it once more is
        // reported.
        bullet.Initialize(new CommonZaridoroGameNodeDescriptor { NetPlayer = _core.Server });
        Assert.StartsWith("Trying reuse game node - ", Assert.Single(log), StringComparison.Ordinal);

        // Null must be accepted without an exception.
        _core.GameNodes.Release(null);
        _core.Container.Destroy(bullet);
        // Destroying really finishes the node, whereas a release merely parks it.
        Assert.Equal("finish", bullet.Steps[^1]);
    }

    private Bullet Build(int weaponId) => _core.GameNodes.CreateWithInject<Bullet>(new BulletDescriptor(weaponId))!;
}
