/*
 * Checks how resource notifiers pass progress, success and failure to callbacks and subscribers,
 * and how their pool reuses them. Callbacks set up by Ask append a name and an event to one list,
 * so comparing that list checks order as well as content. A finished or disposed notifier goes
 * back to the pool, so a test can get the same object twice.
 */
using Core.Rx;
using Core.Rx.IoC;
using Screens.Resources;

namespace Screens.Tests.Resources;

public class NotifierTests
{
    private readonly List<string> _heard = [];
    private readonly ICompositeDisposable _owner = new RxFacade().CreateCompositeDisposable();
    private readonly ResourceNotifierPool _pool = new(new ResourceNotifierFactory(static () => new ResourceNotifier(TestLog.Shared)));

    /// <summary>
    /// The log is shared between tests, so entries left by earlier ones are dropped before a test
    /// counts its own.
    /// </summary>
    public NotifierTests() => TestLog.Shared.Take();

    [Fact]
    public void CallbacksWithAResultRunInReverseOrderBeforeThoseWithout()
    {
        var notifier = Ask("a");
        notifier.OnSuccess<string>(text => _heard.Add($"b {text}")).OnSuccess<int[]>(_ => _heard.Add("never"));
        notifier.ProgressChanged(0.5f);
        notifier.ProgressChanged(0.5f);
        notifier.Success("x");
        // The repeated 0.5 isn't reported, and success first raises the progress to 1.
        Assert.Equal(["a 0.5", "a 1", "b x", "a x", "a done", "a over"], _heard);
        Assert.Contains("int[]", Assert.Single(TestLog.Shared.Take()), StringComparison.Ordinal);
        notifier.Fail();
        Assert.Equal(6, _heard.Count);
        Assert.Empty(_owner);

        // The pool hands out the same notifier again, without its old callbacks.
        var next = _pool.GetNotifier(_owner);
        Assert.Same(notifier, next);
        next.Success("y");
        Assert.Equal(6, _heard.Count);
    }

    [Fact]
    public void NotifierForwardsProgressAndResultToItsSubscribers()
    {
        var first = Ask("a");
        var second = Ask("b");
        var third = Ask("c");
        first.ProgressChanged(0.25f);
        first.Subscribe<string>(second);
        // The repeated subscriber and the subscription to itself account for the two log entries
        // expected below.
        first.Subscribe<string>(second);
        first.Subscribe<string>(first);
        first.Subscribe<string>(third);
        Assert.Equal(2, TestLog.Shared.Take().Length);
        third.Dispose();
        _heard.Clear();
        first.Fail();
        Assert.Equal(["a 1", "b 1", "b failed", "b over", "a failed", "a over"], _heard);
    }

    [Fact]
    public void NotifierReusedInACallbackOnlyReportsTheNewResult()
    {
        var notifier = _pool.GetNotifier(_owner);
        notifier.OnSuccess<string>(_ =>
        {
            // Clearing the owner frees the running notifier, and Ask gets it back with new
            // callbacks, which must not receive the old "x".
            _owner.Clear();
            Assert.Same(notifier, Ask("again"));
        });
        notifier.Success("x");
        Assert.Empty(_heard);
        notifier.Success("y");
        Assert.Contains("again y", _heard);
    }

    [Fact]
    public void NotifierDisposedByACallbackIsSkippedAndTheRestAreNotified()
    {
        var source = _pool.GetNotifier(_owner);
        var first = Ask("a");
        var second = Ask("b");
        var third = Ask("c");
        source.Subscribe<string>(first);
        source.Subscribe<string>(second);
        source.Subscribe<string>(third);
        // Subscribers are notified from last to first, so this disposes the first one before its
        // turn.
        third.OnSuccess(first.Dispose);
        source.Success("x");
        Assert.Contains("b x", _heard);
        Assert.DoesNotContain("a x", _heard);
    }

    [Fact]
    public void MergedProgressIsWeighted()
    {
        var progress = new MergedProgress(value => _heard.Add($"{value}"));
        progress.AddPart(1f).SetProgress(1f);
        // The weights give 1 / 1 = 1 at first, then 1 / (1 + 3) = 0.25; a part of weight 0 adds
        // nothing.
        progress.AddPart(3f);
        progress.AddPart(0f).SetProgress(1f);
        Assert.Equal(["1", "0.25"], _heard);
    }

    private IResourceNotifier Ask(string name) => _pool.GetNotifier(_owner)
        .OnProgressChange(progress => _heard.Add($"{name} {progress}"))
        .OnSuccess<string>(text => _heard.Add($"{name} {text}"))
        .OnSuccess(() => _heard.Add($"{name} done"))
        .OnFail(() => _heard.Add($"{name} failed"))
        .OnDisposed(_ => _heard.Add($"{name} over"));
}
