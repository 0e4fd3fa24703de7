/*
 * Applies hand-made network events to a session and checks that invalid ones are logged or thrown
 * without changing the number of entities; a last test covers the bounds of the message buffer.
 * Session inherits TryApplyEvent and adds nothing but an empty OnUpdate.
 */
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.PvpCore;
using Microsoft.Extensions.Logging;

namespace Fight.Tests.Core;

public class SessionTests
{
    private readonly TestCore _core = new();
    private readonly Session _session;

    public SessionTests() => _session = new Session(_core.Core);

    /// <summary>
    /// The columns are the event type, whether entity 77 exists beforehand, and a part of the
    /// expected exception. Null stands for logged errors without an exception.
    /// </summary>
    public static TheoryData<ContainerEventType, bool, string?> InvalidEvents => new()
    {
        { ContainerEventType.Activate, true, null },
        { ContainerEventType.ActivatePoolable, true, null },
        { ContainerEventType.Create, false, nameof(ArgumentOutOfRangeException) },
        { ContainerEventType.Destroy, false, "Entity 77 not found in domain" },
        { ContainerEventType.DestroyPoolable, false, "Poolable entity 77 not found in domain" },
        { ContainerEventType.DestroyPoolable, true, "Poolable entity 77 is not GameNode" },
        { (ContainerEventType)5, true, nameof(ArgumentOutOfRangeException) },
    };

    [Theory]
    [MemberData(nameof(InvalidEvents))]
    public void InvalidCreationAndDestructionEventsChangeNothing(ContainerEventType type, bool isKnown, string? expected)
    {
        if (isKnown)
            _core.Core.Container.Create(typeof(FightTickTimer), null, _core.Other, 77);
        // Collecting starts after the setup, so only errors of the event itself are counted.
        var errors = MatchLog.Collect(LogLevel.Error);
        var netEvent = new ContainerNetEvent(type, 77, typeof(FightTickTimer));
        var failure = Record.Exception(() => _session.TryApplyEvent(netEvent, null, _core.Other, true));

        Assert.Equal(expected is null ? 3 : 0, errors.Count);
        // Joins type name and message, because some rows name the exception and others quote its
        // text.
        Assert.Contains(expected ?? "", $"{failure?.GetType().Name} {failure?.Message}", StringComparison.Ordinal);
        Assert.Equal(isKnown ? 1 : 0, _core.Other.Entities.Count);
    }

    [Fact]
    public void TheExceptionNamesThePropertyThatCannotBeSet()
    {
        var joint = MetatypeCache.Get(typeof(FightTickTimer)).PropertyJointsByNames[nameof(FightTickTimer.Duration)];
        var failure = Assert.Throws<InvalidOperationException>(() =>
            _session.TryApplyEvent(new FieldChangedNetEvent<string>(1, joint, "soon"), _core.Create<FightTickTimer>(), _core.Own, true));
        Assert.Equal("Failed set property \"Duration\" in FightTickTimer", failure.Message);
        // Here the target is a clock, which isn't a collection, and the cast error comes through
        // unwrapped.
        Assert.Throws<InvalidCastException>(() => _session.TryApplyEvent(
            new CollectionSimpleNetEvent(1, CollectionEventType.Cleared), _core.Clock, _core.Own, true));
    }

    [Fact]
    public void TheBoundsOfTheMessageBufferFollowTheRecentCounts()
    {
        var balancer = new EvenBufferBoundsBalancer();
        balancer.Process(3, 20);
        // One sample of 3 gives bounds one below and one above it.
        Assert.Equal((2, 4), (balancer.MinCount, balancer.MaxCount));
        // With an even number of samples, the median is the upper one of the two in the middle.
        for (var count = 1; count <= 4; count++)
            balancer.Process(count, 36 + count);
        // Of 1, 2, 3 and 4, the upper middle value is 3, and both bounds now meet there.
        Assert.Equal((3, 3), (balancer.MinCount, balancer.MaxCount));
        balancer.Clean();
        Assert.Equal((0, 2), (balancer.MinCount, balancer.MaxCount));
    }

    private sealed class Session(ZariDoro core) : GameSessionBase(core)
    {
        public override void OnUpdate(int frameId)
        {
        }
    }
}
