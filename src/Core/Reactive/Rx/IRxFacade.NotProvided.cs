/*
 * Declares stream operators as default interface methods, so RxFacade compiles without
 * implementing them. A call through IRxFacade throws NotImplementedException at once, not later
 * through the stream's error channel. The Obsolete attributes have no error flag, so by default a
 * use compiles with a warning that names a replacement or shows the shared text. To support an
 * operator, its body has to go, because a method with a body is skipped by the generator that
 * fills RxExtensions and RxFacade.
 */
namespace Core.Rx.IoC;

// Operators that nothing uses yet, so they throw. The source generator skips methods with a body.
public partial interface IRxFacade
{
    /// <summary>
    /// Attribute arguments must be compile-time constants, so this has to stay a const. It marks
    /// the operators for which no replacement is named.
    /// </summary>
    private const string Unsupported = "This operator only throws an exception. To support it, remove its body and this attribute from IRxFacade.";

    /// <summary>
    /// For three streams the replacement is Amb(Amb(a, b), c). A call with two separate streams
    /// binds to the supported two-parameter overload instead of this one.
    /// </summary>
    [Obsolete("Use Amb with two streams, and again with the result and the next one.")]
    IObservable<TSource> Amb<TSource>(params IObservable<TSource>[] sources) => throw new NotImplementedException();

    [Obsolete("Use Amb with two streams, and again with the result and the next one.")]
    IObservable<TSource> Amb<TSource>(IEnumerable<IObservable<TSource>> sources) => throw new NotImplementedException();

    /// <summary>
    /// Catch(a, b) binds here and not to the params overload, because C# prefers a method that
    /// matches without expanding params. That is why the replacement needs an explicit array:
    /// Catch(new[] { a, b }).
    /// </summary>
    [Obsolete("Use Catch with an array of both streams.")]
    IObservable<TSource> Catch<TSource>(IObservable<TSource> first, IObservable<TSource> second) => throw new NotImplementedException();

    /// <summary>
    /// In Rx this operator goes on to the second stream however the first one finishes. The
    /// replacements split that: Catch moves on only after an error, Concat only after a normal end.
    /// </summary>
    [Obsolete("Use Catch to continue after an error, and Concat to continue after the end.")]
    IObservable<TSource> OnErrorResumeNext<TSource>(IObservable<TSource> first, IObservable<TSource> second)
        => throw new NotImplementedException();

    [Obsolete("Use Catch to continue after an error, and Concat to continue after the end.")]
    IObservable<TSource> OnErrorResumeNext<TSource>(params IObservable<TSource>[] sources) => throw new NotImplementedException();

    [Obsolete("Use Catch to continue after an error, and Concat to continue after the end.")]
    IObservable<TSource> OnErrorResumeNext<TSource>(IEnumerable<IObservable<TSource>> sources) => throw new NotImplementedException();

    /// <summary>
    /// The new subject is silent, StartWith makes it send the value, and Take(1) ends it right
    /// after. Without Take(1) the combined stream would stay open after the appended value.
    /// </summary>
    [Obsolete("Use Concat with RxExtensions.CreateSubject<T>().StartWith(value).Take(1).")]
    IObservable<TSource> Append<TSource>(IObservable<TSource> source, TSource value) => throw new NotImplementedException();

    /// <summary>
    /// StartWith takes its values as params, so a single value needs no array.
    /// </summary>
    [Obsolete("Use StartWith.")]
    IObservable<TSource> Prepend<TSource>(IObservable<TSource> source, TSource value) => throw new NotImplementedException();

    /// <summary>
    /// TakeLast is no substitute: of 1, 2, 3, 4 with a count of 1 it keeps 4, while SkipLast stands
    /// for 1, 2, 3.
    /// </summary>
    [Obsolete(Unsupported)]
    IObservable<TSource> SkipLast<TSource>(IObservable<TSource> source, int count) => throw new NotImplementedException();

    /// <summary>
    /// With a count of 3 and a source of 1 to 5, TakeLast sends 3, 4, 5 when the source ends, and
    /// Buffer(3) packs them into one list. A source of only 1, 2 gives the shorter list [1, 2].
    /// Buffer rejects a count of zero.
    /// </summary>
    [Obsolete("Use TakeLast, followed by Buffer with the same count.")]
    IObservable<IList<TSource>> TakeLastBuffer<TSource>(IObservable<TSource> source, int count) => throw new NotImplementedException();

    /// <summary>
    /// For 1, 2, 3 and the stop condition x &gt;= 2, the replacement TakeWhile(x =&gt; x &lt; 2)
    /// sends only 1, whereas Rx's TakeUntil would also send the 2. Code that needs the final value
    /// has to allow for this.
    /// </summary>
    [Obsolete("Use TakeWhile with the opposite condition. It leaves out the value that ends the stream.")]
    IObservable<TSource> TakeUntil<TSource>(IObservable<TSource> source, Func<TSource, bool> stopPredicate)
        => throw new NotImplementedException();

    /// <summary>
    /// Enumerable.Repeat(source, 3) lists the same stream three times, and Concat subscribes to it
    /// again after each normal end. A count of 0 gives an empty list, so the result ends without a
    /// value.
    /// </summary>
    [Obsolete("Use Concat with Enumerable.Repeat(source, repeatCount).")]
    IObservable<TSource> Repeat<TSource>(IObservable<TSource> source, int repeatCount) => throw new NotImplementedException();

    /// <summary>
    /// The handler's stream decides when to subscribe again after a normal end. The supported
    /// Repeat has no such control and subscribes again at once.
    /// </summary>
    [Obsolete(Unsupported)]
    IObservable<TSource> RepeatWhen<TSource, TSignal>(IObservable<TSource> source, Func<IObservable<object>, IObservable<TSignal>> handler)
        => throw new NotImplementedException();

    /// <summary>
    /// Counterpart of RepeatWhen for errors: the handler receives the exceptions, and its signals
    /// trigger the next attempt. The supported Retry overloads can limit the attempts but can't
    /// delay them.
    /// </summary>
    [Obsolete(Unsupported)]
    IObservable<TSource> RetryWhen<TSource, TSignal>(
        IObservable<TSource> source, Func<IObservable<Exception>, IObservable<TSignal>> handler) => throw new NotImplementedException();

    /// <summary>
    /// Here a function supplies a new closing stream for each list. The replacement takes one
    /// stream, and each of its values closes the current list and opens the next.
    /// </summary>
    [Obsolete("Use Buffer with a stream that signals the boundaries.")]
    IObservable<IList<TSource>> Buffer<TSource, TBufferClosing>(
        IObservable<TSource> source, Func<IObservable<TBufferClosing>> bufferClosingSelector) => throw new NotImplementedException();

    /// <summary>
    /// Separate openings and closings allow lists that overlap or leave gaps. With a single
    /// boundary stream the lists follow each other directly, so a value lands in one list only.
    /// </summary>
    [Obsolete("Use Buffer with a stream that signals the boundaries.")]
    IObservable<IList<TSource>> Buffer<TSource, TBufferOpening, TBufferClosing>(
        IObservable<TSource> source, IObservable<TBufferOpening> bufferOpenings,
        Func<TBufferOpening, IObservable<TBufferClosing>> bufferClosingSelector) => throw new NotImplementedException();

    /// <summary>
    /// Buffer(count) is the matching overload. A window passes values on while it is open, but a
    /// list arrives only once it is full or the source ends.
    /// </summary>
    [Obsolete("Use Buffer, which sends the values of each window as a list.")]
    IObservable<IObservable<TSource>> Window<TSource>(IObservable<TSource> source, int count) => throw new NotImplementedException();

    /// <summary>
    /// Buffer(count, skip) has the same two numbers: the size of a list and the distance between
    /// the starts of two lists.
    /// </summary>
    [Obsolete("Use Buffer, which sends the values of each window as a list.")]
    IObservable<IObservable<TSource>> Window<TSource>(IObservable<TSource> source, int count, int skip)
        => throw new NotImplementedException();

    /// <summary>
    /// The Buffer overload with a boundary stream matches this one directly.
    /// </summary>
    [Obsolete("Use Buffer, which sends the values of each window as a list.")]
    IObservable<IObservable<TSource>> Window<TSource, TWindowBoundary>(
        IObservable<TSource> source, IObservable<TWindowBoundary> windowBoundaries) => throw new NotImplementedException();

    /// <summary>
    /// The closing function must first be turned into one boundary stream, since the supported
    /// Buffer overloads don't accept a function.
    /// </summary>
    [Obsolete("Use Buffer, which sends the values of each window as a list.")]
    IObservable<IObservable<TSource>> Window<TSource, TWindowClosing>(
        IObservable<TSource> source, Func<IObservable<TWindowClosing>> windowClosingSelector) => throw new NotImplementedException();

    /// <summary>
    /// Windows that overlap or leave gaps can't be described by boundaries alone. For regular ones,
    /// Buffer with a count and a skip still works.
    /// </summary>
    [Obsolete("Use Buffer, which sends the values of each window as a list.")]
    IObservable<IObservable<TSource>> Window<TSource, TWindowOpening, TWindowClosing>(
        IObservable<TSource> source, IObservable<TWindowOpening> windowOpenings,
        Func<TWindowOpening, IObservable<TWindowClosing>> windowClosingSelector) => throw new NotImplementedException();

    /// <summary>
    /// Pairs a left and a right value while the duration streams of both are still open.
    /// CombineLatest and WithLatestFrom look only at the latest values, so they don't replace it.
    /// </summary>
    [Obsolete(Unsupported)]
    IObservable<TResult> Join<TLeft, TRight, TLeftDuration, TRightDuration, TResult>(
        IObservable<TLeft> left, IObservable<TRight> right, Func<TLeft, IObservable<TLeftDuration>> leftDurationSelector,
        Func<TRight, IObservable<TRightDuration>> rightDurationSelector, Func<TLeft, TRight, TResult> resultSelector)
        => throw new NotImplementedException();

    /// <summary>
    /// Differs from Join in the result selector, which gets a left value once, together with a
    /// stream of the right values that match it.
    /// </summary>
    [Obsolete(Unsupported)]
    IObservable<TResult> GroupJoin<TLeft, TRight, TLeftDuration, TRightDuration, TResult>(
        IObservable<TLeft> left, IObservable<TRight> right, Func<TLeft, IObservable<TLeftDuration>> leftDurationSelector,
        Func<TRight, IObservable<TRightDuration>> rightDurationSelector, Func<TLeft, IObservable<TRight>, TResult> resultSelector)
        => throw new NotImplementedException();

    /// <summary>
    /// The duration stream would close a group early, and a later value with the same key would
    /// open a new one. With GroupBy a key keeps its one group until the source ends, so groups pile
    /// up when the keys are unbounded.
    /// </summary>
    [Obsolete("Use GroupBy, whose groups end together with the source.")]
    IObservable<IGroupedObservable<TKey, TSource>> GroupByUntil<TSource, TKey, TDuration>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector,
        Func<IGroupedObservable<TKey, TSource>, IObservable<TDuration>> durationSelector) => throw new NotImplementedException();

    [Obsolete("Use GroupBy, whose groups end together with the source.")]
    IObservable<IGroupedObservable<TKey, TElement>> GroupByUntil<TSource, TKey, TElement, TDuration>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, Func<TSource, TElement> elementSelector,
        Func<IGroupedObservable<TKey, TElement>, IObservable<TDuration>> durationSelector) => throw new NotImplementedException();

    [Obsolete("Use GroupBy, whose groups end together with the source.")]
    IObservable<IGroupedObservable<TKey, TSource>> GroupByUntil<TSource, TKey, TDuration>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector,
        Func<IGroupedObservable<TKey, TSource>, IObservable<TDuration>> durationSelector, IEqualityComparer<TKey> comparer)
        => throw new NotImplementedException();

    [Obsolete("Use GroupBy, whose groups end together with the source.")]
    IObservable<IGroupedObservable<TKey, TElement>> GroupByUntil<TSource, TKey, TElement, TDuration>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, Func<TSource, TElement> elementSelector,
        Func<IGroupedObservable<TKey, TElement>, IObservable<TDuration>> durationSelector, IEqualityComparer<TKey> comparer)
        => throw new NotImplementedException();

    [Obsolete("Use GroupBy, whose groups end together with the source.")]
    IObservable<IGroupedObservable<TKey, TSource>> GroupByUntil<TSource, TKey, TDuration>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector,
        Func<IGroupedObservable<TKey, TSource>, IObservable<TDuration>> durationSelector, int capacity)
        => throw new NotImplementedException();

    [Obsolete("Use GroupBy, whose groups end together with the source.")]
    IObservable<IGroupedObservable<TKey, TElement>> GroupByUntil<TSource, TKey, TElement, TDuration>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, Func<TSource, TElement> elementSelector,
        Func<IGroupedObservable<TKey, TElement>, IObservable<TDuration>> durationSelector, int capacity)
        => throw new NotImplementedException();

    [Obsolete("Use GroupBy, whose groups end together with the source.")]
    IObservable<IGroupedObservable<TKey, TSource>> GroupByUntil<TSource, TKey, TDuration>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector,
        Func<IGroupedObservable<TKey, TSource>, IObservable<TDuration>> durationSelector, int capacity, IEqualityComparer<TKey> comparer)
        => throw new NotImplementedException();

    [Obsolete("Use GroupBy, whose groups end together with the source.")]
    IObservable<IGroupedObservable<TKey, TElement>> GroupByUntil<TSource, TKey, TElement, TDuration>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, Func<TSource, TElement> elementSelector,
        Func<IGroupedObservable<TKey, TElement>, IObservable<TDuration>> durationSelector, int capacity, IEqualityComparer<TKey> comparer)
        => throw new NotImplementedException();

    /// <summary>
    /// Maps the values, the error and the normal end to a stream each. The supported SelectMany
    /// overloads map only values; an error passes through unchanged.
    /// </summary>
    [Obsolete(Unsupported)]
    IObservable<TResult> SelectMany<TSource, TResult>(
        IObservable<TSource> source, Func<TSource, IObservable<TResult>> onNext, Func<Exception, IObservable<TResult>> onError,
        Func<IObservable<TResult>> onCompleted) => throw new NotImplementedException();

    [Obsolete(Unsupported)]
    IObservable<TResult> SelectMany<TSource, TResult>(
        IObservable<TSource> source, Func<TSource, int, IObservable<TResult>> onNext, Func<Exception, IObservable<TResult>> onError,
        Func<IObservable<TResult>> onCompleted) => throw new NotImplementedException();

    /// <summary>
    /// CombineLatest(sources).Select(resultSelector) gives the same result, because the version
    /// without a selector already sends the latest values as a list.
    /// </summary>
    [Obsolete("Use CombineLatest without a selector, followed by Select.")]
    IObservable<TResult> CombineLatest<TSource, TResult>(
        IEnumerable<IObservable<TSource>> sources, Func<IList<TSource>, TResult> resultSelector) => throw new NotImplementedException();

    /// <summary>
    /// Zip(sources).Select(resultSelector) does the same, as the lists keep the order of the
    /// sources.
    /// </summary>
    [Obsolete("Use Zip without a selector, followed by Select.")]
    IObservable<TResult> Zip<TSource, TResult>(IEnumerable<IObservable<TSource>> sources, Func<IList<TSource>, TResult> resultSelector)
        => throw new NotImplementedException();

    /// <summary>
    /// With a list, Select((value, index) =&gt; ...) can look up the partner by index. Select
    /// doesn't stop when the list runs out: with 2 items the third value has index 2, so put
    /// Take(2) before it.
    /// </summary>
    [Obsolete("Use Select, whose selector can also get the index of each value.")]
    IObservable<TResult> Zip<TSource1, TSource2, TResult>(
        IObservable<TSource1> first, IEnumerable<TSource2> second, Func<TSource1, TSource2, TResult> resultSelector)
        => throw new NotImplementedException();
}
