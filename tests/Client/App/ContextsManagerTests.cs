/*
 * Checks that ContextsManager creates contexts in dependency order, survives one that fails to
 * initialize, and disposes them together. The contexts write "+Name" and "-Name" to a log shared
 * with the test, which shows the order of both phases.
 */
using Client.App;
using Core.Reactive;
using Microsoft.Extensions.Logging.Abstractions;

namespace Client.Tests.App;

public class ContextsManagerTests
{
    private readonly List<string> _log = [];
    private readonly ContextsManager _manager;

    /// <summary>
    /// The factory passes the log to the constructor, so each context class here must accept
    /// exactly that one argument.
    /// </summary>
    public ContextsManagerTests() =>
        _manager = new ContextsManager(type => (ICommunicationContext)Activator.CreateInstance(type, _log)!);

    [Fact]
    public void ContextsAreInitializedAfterTheirDependenciesAndDisposedWithTheRoom()
    {
        // Needy comes first in the set but depends on Plain, so Plain must be initialized before
        // it.
        _manager.CreateContexts(new HashSet<Type> { typeof(Needy), typeof(Plain), typeof(Broken) });
        Assert.Equal(["+Plain", "+Needy", "+Broken"], _log);
        Assert.True(_manager.GetContext<Plain>().IsInitialized);
        Assert.False(_manager.GetContext<Broken>().IsInitialized);
        _manager.DisposeContexts();
        // Broken is disposed as well, although its initialization failed. The slice skips the
        // three "+" entries.
        Assert.Equal(["-Plain", "-Needy", "-Broken"], _log[3..]);
        // Contexts can't be fetched once they are disposed.
        Assert.Throws<NotSupportedException>(_manager.GetContext<Plain>);
    }

    [Fact]
    public void CreatingAContextWithoutItsDependencyThrows() =>
        Assert.ThrowsAny<Exception>(() => _manager.CreateContexts(new HashSet<Type> { typeof(Needy) }));

    private interface INamed : IReactiveObject<INamed>;

    private class Plain(List<string> log) : ContextBase<INamed>(null!, null!, NullLogger.Instance), INamed
    {
        protected override void OnInitialize() => log.Add($"+{GetType().Name}");

        protected override void OnDispose() => log.Add($"-{GetType().Name}");
    }

    [CommunicationContext(typeof(Plain))]
    private sealed class Needy(List<string> log) : Plain(log);

    private sealed class Broken(List<string> log) : Plain(log)
    {
        protected override void OnInitialize()
        {
            // Logs before the throw, which is why "+Broken" appears in the log.
            base.OnInitialize();
            throw new InvalidOperationException("on purpose");
        }
    }
}
