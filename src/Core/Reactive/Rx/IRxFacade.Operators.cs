/*
 * Declares the less common stream operators, without bodies, as the single source for two
 * generated sets of methods. A call to an extension method in RxExtensions goes to the installed
 * IRxFacade, and RxFacade passes it on to System.Reactive's Observable class. A signature added
 * here therefore needs a counterpart there with the same name and parameters, or a handwritten
 * method in RxFacade, as GroupBy has. Most operators only describe a stream, and work starts when
 * someone subscribes.
 */
namespace Core.Rx.IoC;

public partial interface IRxFacade
{
    /// <summary>
    /// Follows whichever stream reacts first, be it with a value, an error or its end, and
    /// unsubscribes from the other.
    /// </summary>
    IObservable<TSource> Amb<TSource>(IObservable<TSource> first, IObservable<TSource> second);

    /// <summary>
    /// Handles only errors of type TException; others go on to the subscriber. The stream returned
    /// by the handler takes over from the failed one.
    /// </summary>
    IObservable<TSource> Catch<TSource, TException>(IObservable<TSource> source, Func<TException, IObservable<TSource>> handler)
        where TException : Exception;

    /// <summary>
    /// Tries the streams in order and moves on only after an error. The first one that ends
    /// normally ends the result; if the last one fails too, its error is passed on.
    /// </summary>
    IObservable<TSource> Catch<TSource>(params IObservable<TSource>[] sources);

    IObservable<TSource> Catch<TSource>(IEnumerable<IObservable<TSource>> sources);

    /// <summary>
    /// Sends nothing until each stream has sent a value, then a new list for every further value.
    /// If a sends 1, b sends 10 and a sends 2, the lists are [1, 10] and [2, 10].
    /// </summary>
    IObservable<IList<TSource>> CombineLatest<TSource>(IEnumerable<IObservable<TSource>> sources);

    IObservable<IList<TSource>> CombineLatest<TSource>(params IObservable<TSource>[] sources);

    /// <summary>
    /// Matches values by position, so a faster stream has its values queued. If a sends 1, 2 and b
    /// sends 10, only [1, 10] appears and the 2 waits.
    /// </summary>
    IObservable<IList<TSource>> Zip<TSource>(IEnumerable<IObservable<TSource>> sources);

    IObservable<IList<TSource>> Zip<TSource>(params IObservable<TSource>[] sources);

    /// <summary>
    /// Only the first stream triggers a result. Its values are dropped until the second stream has
    /// sent one.
    /// </summary>
    IObservable<TResult> WithLatestFrom<TFirst, TSecond, TResult>(
        IObservable<TFirst> first, IObservable<TSecond> second, Func<TFirst, TSecond, TResult> resultSelector);

    /// <summary>
    /// Subscribes to the second stream only after the first ends normally, so values that a live
    /// second stream sends before that are missed. An error in the first ends the result.
    /// </summary>
    IObservable<TSource> Concat<TSource>(IObservable<TSource> first, IObservable<TSource> second);

    IObservable<TSource> Concat<TSource>(params IObservable<TSource>[] sources);

    IObservable<TSource> Concat<TSource>(IEnumerable<IObservable<TSource>> sources);

    IObservable<TSource> Concat<TSource>(IObservable<IObservable<TSource>> sources);

    /// <summary>
    /// Subscribes to inner streams as they arrive and mixes their values. The result ends when the
    /// outer and all inner streams have ended, or at the first error.
    /// </summary>
    IObservable<TSource> Merge<TSource>(IObservable<IObservable<TSource>> sources);

    /// <summary>
    /// Further streams wait in a queue once maxConcurrent are active; with 1 this works like
    /// Concat. The number must be positive.
    /// </summary>
    IObservable<TSource> Merge<TSource>(IObservable<IObservable<TSource>> sources, int maxConcurrent);

    IObservable<TSource> Merge<TSource>(IEnumerable<IObservable<TSource>> sources, int maxConcurrent);

    IObservable<TSource> Merge<TSource>(IObservable<TSource> first, IObservable<TSource> second);

    IObservable<TSource> Merge<TSource>(params IObservable<TSource>[] sources);

    IObservable<TSource> Merge<TSource>(IEnumerable<IObservable<TSource>> sources);

    /// <summary>
    /// A new inner stream replaces the previous one, whose later values are lost. This suits work
    /// where only the newest request counts.
    /// </summary>
    IObservable<TSource> Switch<TSource>(IObservable<IObservable<TSource>> sources);

    /// <summary>
    /// Drops values of the source until the other stream sends its first value.
    /// </summary>
    IObservable<TSource> SkipUntil<TSource, TOther>(IObservable<TSource> source, IObservable<TOther> other);

    /// <summary>
    /// Ends at the first value of the other stream. If the other stream ends without a value, the
    /// source goes on.
    /// </summary>
    IObservable<TSource> TakeUntil<TSource, TOther>(IObservable<TSource> source, IObservable<TOther> other);

    /// <summary>
    /// The predicate is no longer asked once it has returned false: 1, 5, 2 with x &lt; 3 gives 5,
    /// 2.
    /// </summary>
    IObservable<TSource> SkipWhile<TSource>(IObservable<TSource> source, Func<TSource, bool> predicate);

    IObservable<TSource> SkipWhile<TSource>(IObservable<TSource> source, Func<TSource, int, bool> predicate);

    /// <summary>
    /// Ends right after the last wanted value. A count of 0 ends at once.
    /// </summary>
    IObservable<TSource> Take<TSource>(IObservable<TSource> source, int count);

    /// <summary>
    /// Must hold back up to count values until the source ends, so an endless source never yields
    /// anything.
    /// </summary>
    IObservable<TSource> TakeLast<TSource>(IObservable<TSource> source, int count);

    /// <summary>
    /// Ends at the first value that fails the predicate and doesn't send that value.
    /// </summary>
    IObservable<TSource> TakeWhile<TSource>(IObservable<TSource> source, Func<TSource, bool> predicate);

    IObservable<TSource> TakeWhile<TSource>(IObservable<TSource> source, Func<TSource, int, bool> predicate);

    /// <summary>
    /// The index starts at 0 and counts all source values, not just those that pass.
    /// </summary>
    IObservable<TSource> Where<TSource>(IObservable<TSource> source, Func<TSource, int, bool> predicate);

    /// <summary>
    /// Remembers every different value while subscribed, so memory grows on a long stream with many
    /// values.
    /// </summary>
    IObservable<TSource> Distinct<TSource>(IObservable<TSource> source);

    IObservable<TSource> Distinct<TSource>(IObservable<TSource> source, IEqualityComparer<TSource> comparer);

    IObservable<TSource> Distinct<TSource, TKey>(IObservable<TSource> source, Func<TSource, TKey> keySelector);

    IObservable<TSource> Distinct<TSource, TKey>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, IEqualityComparer<TKey> comparer);

    /// <summary>
    /// Compares only with the previous value: 1, 1, 2, 1 gives 1, 2, 1, where Distinct gives 1, 2.
    /// </summary>
    IObservable<TSource> DistinctUntilChanged<TSource>(IObservable<TSource> source);

    IObservable<TSource> DistinctUntilChanged<TSource>(IObservable<TSource> source, IEqualityComparer<TSource> comparer);

    IObservable<TSource> DistinctUntilChanged<TSource, TKey>(IObservable<TSource> source, Func<TSource, TKey> keySelector);

    IObservable<TSource> DistinctUntilChanged<TSource, TKey>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, IEqualityComparer<TKey> comparer);

    /// <summary>
    /// Lets only the end or the error through, which is useful for waiting on completion.
    /// </summary>
    IObservable<TSource> IgnoreElements<TSource>(IObservable<TSource> source);

    /// <summary>
    /// Hides the source object, so a subscriber can't cast the stream back to a subject and send
    /// values.
    /// </summary>
    IObservable<TSource> AsObservable<TSource>(IObservable<TSource> source);

    IObservable<TSource> StartWith<TSource>(IObservable<TSource> source, IEnumerable<TSource> values);

    /// <summary>
    /// Sends default(TSource) if the source ends without a value, which is null for a class and 0
    /// for an int.
    /// </summary>
    IObservable<TSource> DefaultIfEmpty<TSource>(IObservable<TSource> source);

    IObservable<TSource> DefaultIfEmpty<TSource>(IObservable<TSource> source, TSource defaultValue);

    /// <summary>
    /// Subscribes again after each normal end, without limit. An error ends it.
    /// </summary>
    IObservable<TSource> Repeat<TSource>(IObservable<TSource> source);

    IObservable<TSource> Retry<TSource>(IObservable<TSource> source);

    /// <summary>
    /// The count includes the first attempt: 3 means at most three subscriptions, after which the
    /// error is passed on.
    /// </summary>
    IObservable<TSource> Retry<TSource>(IObservable<TSource> source, int retryCount);

    /// <summary>
    /// The action runs after the end, after an error and also when the subscriber unsubscribes.
    /// </summary>
    IObservable<TSource> Finally<TSource>(IObservable<TSource> source, Action finallyAction);

    /// <summary>
    /// The action runs before the value is passed on, and an exception it throws becomes the error
    /// of the stream.
    /// </summary>
    IObservable<TSource> Do<TSource>(IObservable<TSource> source, Action<TSource> onNext);

    IObservable<TSource> Do<TSource>(IObservable<TSource> source, Action<TSource> onNext, Action onCompleted);

    IObservable<TSource> Do<TSource>(IObservable<TSource> source, Action<TSource> onNext, Action<Exception> onError);

    IObservable<TSource> Do<TSource>(IObservable<TSource> source, Action<TSource> onNext, Action<Exception> onError, Action onCompleted);

    IObservable<TSource> Do<TSource>(IObservable<TSource> source, IObserver<TSource> observer);

    /// <summary>
    /// Sends each intermediate result but not the seed: 1, 2, 3 added to a seed of 10 gives 11, 13,
    /// 16.
    /// </summary>
    IObservable<TAccumulate> Scan<TSource, TAccumulate>(
        IObservable<TSource> source, TAccumulate seed, Func<TAccumulate, TSource, TAccumulate> accumulator);

    /// <summary>
    /// Without a seed the first value is sent unchanged and starts the accumulation: 1, 2, 3 gives
    /// 1, 3, 6.
    /// </summary>
    IObservable<TSource> Scan<TSource>(IObservable<TSource> source, Func<TSource, TSource, TSource> accumulator);

    /// <summary>
    /// A value of the wrong type ends the stream with an InvalidCastException, whereas OfType
    /// leaves it out. A stream of a value type such as int doesn't convert to
    /// IObservable&lt;object&gt;.
    /// </summary>
    IObservable<TResult> Cast<TResult>(IObservable<object> source);

    IObservable<TResult> OfType<TResult>(IObservable<object> source);

    IObservable<TResult> Select<TSource, TResult>(IObservable<TSource> source, Func<TSource, int, TResult> selector);

    IObservable<TOther> SelectMany<TSource, TOther>(IObservable<TSource> source, IObservable<TOther> other);

    /// <summary>
    /// Merges the inner streams, so their results may arrive out of source order. Select followed
    /// by Concat keeps the order.
    /// </summary>
    IObservable<TResult> SelectMany<TSource, TResult>(IObservable<TSource> source, Func<TSource, IObservable<TResult>> selector);

    IObservable<TResult> SelectMany<TSource, TResult>(IObservable<TSource> source, Func<TSource, int, IObservable<TResult>> selector);

    IObservable<TResult> SelectMany<TSource, TCollection, TResult>(
        IObservable<TSource> source,
        Func<TSource, IObservable<TCollection>> collectionSelector,
        Func<TSource, TCollection, TResult> resultSelector);

    /// <summary>
    /// The result selector gets the source value, its index, the inner value and its index within
    /// that inner stream.
    /// </summary>
    IObservable<TResult> SelectMany<TSource, TCollection, TResult>(
        IObservable<TSource> source,
        Func<TSource, int, IObservable<TCollection>> collectionSelector,
        Func<TSource, int, TCollection, int, TResult> resultSelector);

    /// <summary>
    /// Sends all items of one collection before it handles the next source value.
    /// </summary>
    IObservable<TResult> SelectMany<TSource, TResult>(IObservable<TSource> source, Func<TSource, IEnumerable<TResult>> selector);

    IObservable<TResult> SelectMany<TSource, TResult>(IObservable<TSource> source, Func<TSource, int, IEnumerable<TResult>> selector);

    IObservable<TResult> SelectMany<TSource, TCollection, TResult>(
        IObservable<TSource> source,
        Func<TSource, IEnumerable<TCollection>> collectionSelector,
        Func<TSource, TCollection, TResult> resultSelector);

    IObservable<TResult> SelectMany<TSource, TCollection, TResult>(
        IObservable<TSource> source,
        Func<TSource, int, IEnumerable<TCollection>> collectionSelector,
        Func<TSource, int, TCollection, int, TResult> resultSelector);

    /// <summary>
    /// Sends a list when it is full and the rest at the end: 1 to 5 with a count of 2 gives [1, 2],
    /// [3, 4], [5].
    /// </summary>
    IObservable<IList<TSource>> Buffer<TSource>(IObservable<TSource> source, int count);

    /// <summary>
    /// Starts a new list every skip values. A skip below count makes lists overlap; a skip above it
    /// leaves values out.
    /// </summary>
    IObservable<IList<TSource>> Buffer<TSource>(IObservable<TSource> source, int count, int skip);

    IObservable<IList<TSource>> Buffer<TSource, TBufferBoundary>(
        IObservable<TSource> source, IObservable<TBufferBoundary> bufferBoundaries);

    /// <summary>
    /// Sends a group when its key first appears. Groups don't replay values, so subscribe to a
    /// group as soon as it arrives.
    /// </summary>
    IObservable<IGroupedObservable<TKey, TSource>> GroupBy<TSource, TKey>(IObservable<TSource> source, Func<TSource, TKey> keySelector);

    IObservable<IGroupedObservable<TKey, TSource>> GroupBy<TSource, TKey>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, IEqualityComparer<TKey> comparer);

    IObservable<IGroupedObservable<TKey, TElement>> GroupBy<TSource, TKey, TElement>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, Func<TSource, TElement> elementSelector);

    IObservable<IGroupedObservable<TKey, TElement>> GroupBy<TSource, TKey, TElement>(
        IObservable<TSource> source,
        Func<TSource, TKey> keySelector,
        Func<TSource, TElement> elementSelector,
        IEqualityComparer<TKey> comparer);

    /// <summary>
    /// The capacity is the initial size of the table of groups, not a limit on their number. It
    /// must not be negative.
    /// </summary>
    IObservable<IGroupedObservable<TKey, TSource>> GroupBy<TSource, TKey>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, int capacity);

    IObservable<IGroupedObservable<TKey, TSource>> GroupBy<TSource, TKey>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, int capacity, IEqualityComparer<TKey> comparer);

    IObservable<IGroupedObservable<TKey, TElement>> GroupBy<TSource, TKey, TElement>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, Func<TSource, TElement> elementSelector, int capacity);

    IObservable<IGroupedObservable<TKey, TElement>> GroupBy<TSource, TKey, TElement>(
        IObservable<TSource> source,
        Func<TSource, TKey> keySelector,
        Func<TSource, TElement> elementSelector,
        int capacity,
        IEqualityComparer<TKey> comparer);
}
