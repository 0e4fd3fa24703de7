/*
 * Exercises the stream operators through RxExtensions and the facade behind it: the state before
 * initialization, lifetimes, errors, and the order in which values arrive. Subjects act as
 * hand-driven sources, so values are delivered during OnNext and _received can be compared right
 * after.
 */
using System.Reflection;
using System.Runtime.Loader;
using Core.Rx;
using Core.Rx.IoC;

namespace Core.Tests.Reactive;

public class RxFacadeTests
{
    private readonly List<object> _received = [];

    [Fact]
    public void OperatorsThrowBeforeInitialization()
    {
        // Another copy of the assembly has not been initialized by these tests.
        var copy = new AssemblyLoadContext(null).LoadFromAssemblyPath(typeof(RxExtensions).Assembly.Location);
        // Types of the copy differ from those compiled against, so the method is looked up by name
        // and called by reflection, which wraps its error in a TargetInvocationException.
        var create = copy.GetType(typeof(RxExtensions).FullName!)!.GetMethod(nameof(RxExtensions.CreateCompositeDisposable))!;

        var error = Assert.Throws<TargetInvocationException>(() => create.Invoke(null, null));

        Assert.Equal("RxExtensions is not initialized.", Assert.IsType<InvalidOperationException>(error.InnerException).Message);
    }

    [Fact]
    public void CompositeDisposableDisposesWhatWasAddedToIt()
    {
        var owner = RxExtensions.CreateCompositeDisposable();
        var values = RxExtensions.CreateSubject<int>();
        // Finally runs when the subscription is disposed, which makes the moment of disposal
        // visible in the list.
        values.Finally(() => _received.Add("first ended")).Subscribe().AddTo(owner);
        values.Finally(() => _received.Add("second ended")).Subscribe().AddTo(owner);
        Assert.Throws<ArgumentNullException>("disposable", () => ((IDisposable)null!).AddTo(owner));

        // Clear disposes the contents but keeps the owner usable; the later subscription can still
        // be added and receives 1.
        owner.Clear();
        var later = values.Finally(() => _received.Add("later ended")).Subscribe(value => _received.Add(value));
        // AddTo returns its argument, so a caller can keep the subscription in the same
        // expression.
        Assert.Same(later, later.AddTo(owner));
        values.OnNext(1);
        owner.Dispose();
        // The owner is already disposed, so it disposes what is added at once and 2 is never
        // recorded.
        values.Subscribe(value => _received.Add(value)).AddTo(owner);
        values.OnNext(2);

        Assert.Equal(["first ended", "second ended", 1, "later ended"], _received);
        Assert.Equal((0, true), (owner.Count, owner.IsDisposed));
    }

    [Fact]
    public void UnhandledErrorIsThrownToTheSender()
    {
        var values = RxExtensions.CreateSubject<int>();
        // Subscribing without an error handler makes the error come out of the sender's OnError
        // call.
        values.Subscribe(_ => { });
        Assert.Throws<InvalidDataException>(() => values.OnError(new InvalidDataException()));
    }

    [Fact]
    public void CombineLatestSendsInitialValuesAtOnce()
    {
        var (a, b) = (RxExtensions.CreateSubject<int>(), RxExtensions.CreateSubject<string>());
        // StartWith gives both sides a value, so "a1" is sent on subscribing, without waiting for
        // the subjects.
        var both = a.StartWith(1).CombineLatest(b.StartWith("a"), (number, text) => text + number);
        both.Subscribe(_received.Add);
        // Skips its own initial "a1"; the two subscriptions each combine their values separately.
        both.Skip(1).Subscribe(value => _received.Add($"later {value}"));
        a.OnNext(2);
        b.OnNext("b");

        Assert.Equal(["a1", "a2", "later a2", "b2", "later b2"], _received);
    }

    [Fact]
    public void GroupBySplitsValuesByKey()
    {
        var values = RxExtensions.CreateSubject<int>();
        // A group appears with the first value of its key. Subscribing inside the callback is what
        // catches that value: 1 and 2 open groups, 3 goes to the group of 1.
        values.GroupBy(value => value % 2).Subscribe(group => group.Subscribe(value => _received.Add((group.Key, value))));
        foreach (var value in new[] { 1, 2, 3 })
            values.OnNext(value);

        Assert.Equal([(1, 1), (0, 2), (1, 3)], _received);
    }

    [Fact]
    public void UnsupportedOperatorsThrow()
    {
        IRxFacade facade = new RxFacade();
        var none = facade.CreateSubject<int>();
#pragma warning disable CS0618 // They are marked as obsolete.
        // The error comes from the call itself, before anything is subscribed.
        Assert.Throws<NotImplementedException>(() => none.Append(1));
        Assert.Throws<NotImplementedException>(() => facade.Amb(none, none, none));
#pragma warning restore CS0618
    }
}
