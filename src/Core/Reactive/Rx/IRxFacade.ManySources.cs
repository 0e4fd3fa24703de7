/*
 * Declares the part of the stream facade that joins three or more sources into one through a
 * result selector. CombineLatest and Zip take the same arguments but differ in timing: the first
 * reacts to each new value with the latest ones of the others, the second uses each value once,
 * matched by position. The overloads without a body must be supplied by the implementing class.
 * The larger ones have a default body that throws, so a class can leave them out, and callers get
 * a compiler warning that tells them to nest calls.
 */
namespace Core.Rx.IoC;

// Only the overloads for up to seven sources are implemented.
public partial interface IRxFacade
{
    /// <summary>
    /// Has to be a constant, because attribute arguments are evaluated at compile time. Both
    /// families of overloads share it as the text of their warning.
    /// </summary>
    private const string TooManySources = "Combine up to seven streams, and the result with the remaining ones.";

    /// <summary>
    /// Nothing is emitted until each source has a value. After A1, B1 and C1 the first result is
    /// (A1, B1, C1), and a following B2 gives (A1, B2, C1).
    /// </summary>
    IObservable<TResult> CombineLatest<T1, T2, T3, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, Func<T1, T2, T3, TResult> resultSelector);

    /// <summary>
    /// Values that are replaced before the last source starts are lost: A1, A2, B1, C1, D1 gives
    /// only (A2, B1, C1, D1).
    /// </summary>
    IObservable<TResult> CombineLatest<T1, T2, T3, T4, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4,
        Func<T1, T2, T3, T4, TResult> resultSelector);

    /// <summary>
    /// If one event changes two of the sources, two results follow, and the first still holds the
    /// old value of the second source.
    /// </summary>
    IObservable<TResult> CombineLatest<T1, T2, T3, T4, T5, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        Func<T1, T2, T3, T4, T5, TResult> resultSelector);

    /// <summary>
    /// The selector runs for each result. If all six sources emit once and then once more, that
    /// makes 1 + 6 = 7 calls.
    /// </summary>
    IObservable<TResult> CombineLatest<T1, T2, T3, T4, T5, T6, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, Func<T1, T2, T3, T4, T5, T6, TResult> resultSelector);

    /// <summary>
    /// A single source that stays silent holds back all results. Where a current value is known,
    /// StartWith on that source avoids the wait.
    /// </summary>
    IObservable<TResult> CombineLatest<T1, T2, T3, T4, T5, T6, T7, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, Func<T1, T2, T3, T4, T5, T6, T7, TResult> resultSelector);

    /// <summary>
    /// The attribute causes a warning, not an error, so a call still compiles. The exception is
    /// thrown by the call itself, before anyone subscribes, and doesn't arrive through OnError. For
    /// eight sources, combine seven into a tuple, then that stream with the eighth.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> CombineLatest<T1, T2, T3, T4, T5, T6, T7, T8, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, TResult> resultSelector) => throw new NotImplementedException();

    /// <summary>
    /// Nine sources take two steps: seven become one stream, which joins the other two in the
    /// overload for three.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> CombineLatest<T1, T2, T3, T4, T5, T6, T7, T8, T9, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, TResult> resultSelector) => throw new NotImplementedException();

    /// <summary>
    /// After combining seven of the ten, the result and the remaining three fit the overload for
    /// four.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> CombineLatest<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, TResult> resultSelector) => throw new NotImplementedException();

    /// <summary>
    /// Seven of the eleven combined leave 1 + 4 = 5 streams for the second call.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> CombineLatest<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        IObservable<T11> source11, Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, TResult> resultSelector)
        => throw new NotImplementedException();

    /// <summary>
    /// Seven of the twelve combined leave 1 + 5 = 6 streams. The inner selector has to keep all
    /// seven values, as a tuple does, if the outer one needs them.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> CombineLatest<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        IObservable<T11> source11, IObservable<T12> source12,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, TResult> resultSelector) => throw new NotImplementedException();

    /// <summary>
    /// Thirteen is the most that a single inner call can handle: it leaves 1 + 6 = 7 streams, which
    /// is the limit of the outer call.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> CombineLatest<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        IObservable<T11> source11, IObservable<T12> source12, IObservable<T13> source13,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, TResult> resultSelector) => throw new NotImplementedException();

    /// <summary>
    /// One inner call is no longer enough, as it would leave 1 + 7 = 8 streams. Two groups of seven
    /// leave two.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> CombineLatest<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        IObservable<T11> source11, IObservable<T12> source12, IObservable<T13> source13, IObservable<T14> source14,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, TResult> resultSelector) => throw new NotImplementedException();

    /// <summary>
    /// Two groups of seven and the fifteenth source leave three streams for the outer call.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> CombineLatest<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, T15, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        IObservable<T11> source11, IObservable<T12> source12, IObservable<T13> source13, IObservable<T14> source14,
        IObservable<T15> source15, Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, T15, TResult> resultSelector)
        => throw new NotImplementedException();

    /// <summary>
    /// Two groups of seven and the last two sources leave four streams. Nesting doesn't change when
    /// the first result appears, since a group also waits for all of its members.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> CombineLatest<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, T15, T16, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        IObservable<T11> source11, IObservable<T12> source12, IObservable<T13> source13, IObservable<T14> source14,
        IObservable<T15> source15, IObservable<T16> source16,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, T15, T16, TResult> resultSelector)
        => throw new NotImplementedException();

    /// <summary>
    /// The n-th result consists of the n-th value of each source. After A1, A2, B1 and C1 there is
    /// only (A1, B1, C1), and A2 waits for B2 and C2.
    /// </summary>
    IObservable<TResult> Zip<T1, T2, T3, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, Func<T1, T2, T3, TResult> resultSelector);

    /// <summary>
    /// The slowest source sets the pace: if the four have emitted 5, 3, 4 and 2 values, there have
    /// been two results.
    /// </summary>
    IObservable<TResult> Zip<T1, T2, T3, T4, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4,
        Func<T1, T2, T3, T4, TResult> resultSelector);

    /// <summary>
    /// Values without partners are kept until the other sources catch up, so a fast source next to
    /// a slow one makes the queue grow.
    /// </summary>
    IObservable<TResult> Zip<T1, T2, T3, T4, T5, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        Func<T1, T2, T3, T4, T5, TResult> resultSelector);

    /// <summary>
    /// Once a source has completed and its queued values are used up, no full set can arise any
    /// more, and the result completes too.
    /// </summary>
    IObservable<TResult> Zip<T1, T2, T3, T4, T5, T6, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, Func<T1, T2, T3, T4, T5, T6, TResult> resultSelector);

    /// <summary>
    /// Each result takes one value from each of the seven sources, so unlike with CombineLatest no
    /// value occurs in two results.
    /// </summary>
    IObservable<TResult> Zip<T1, T2, T3, T4, T5, T6, T7, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, Func<T1, T2, T3, T4, T5, T6, T7, TResult> resultSelector);

    /// <summary>
    /// Nesting keeps the positions intact: the n-th result of the inner Zip holds the n-th values
    /// of its sources, and is then matched with the n-th value of the eighth. Nest Zip only in Zip,
    /// since an inner CombineLatest would emit at a different rate.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> Zip<T1, T2, T3, T4, T5, T6, T7, T8, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, TResult> resultSelector) => throw new NotImplementedException();

    /// <summary>
    /// Nine sources can also be split evenly: three groups of three, joined by the overload for
    /// three.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> Zip<T1, T2, T3, T4, T5, T6, T7, T8, T9, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, TResult> resultSelector) => throw new NotImplementedException();

    /// <summary>
    /// Two groups of five leave two streams to be zipped.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> Zip<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, TResult> resultSelector) => throw new NotImplementedException();

    /// <summary>
    /// A group of six and one of five cover the eleven sources.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> Zip<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        IObservable<T11> source11, Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, TResult> resultSelector)
        => throw new NotImplementedException();

    /// <summary>
    /// Two groups of six work, as do three groups of four. The grouping doesn't affect which values
    /// are matched.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> Zip<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        IObservable<T11> source11, IObservable<T12> source12,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, TResult> resultSelector) => throw new NotImplementedException();

    /// <summary>
    /// A group of seven and one of six need just one outer call with two streams.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> Zip<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        IObservable<T11> source11, IObservable<T12> source12, IObservable<T13> source13,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, TResult> resultSelector) => throw new NotImplementedException();

    /// <summary>
    /// Two full groups of seven are the most that an outer call with two streams can cover.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> Zip<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        IObservable<T11> source11, IObservable<T12> source12, IObservable<T13> source13, IObservable<T14> source14,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, TResult> resultSelector) => throw new NotImplementedException();

    /// <summary>
    /// Three groups of five are joined by the overload for three.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> Zip<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, T15, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        IObservable<T11> source11, IObservable<T12> source12, IObservable<T13> source13, IObservable<T14> source14,
        IObservable<T15> source15, Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, T15, TResult> resultSelector)
        => throw new NotImplementedException();

    /// <summary>
    /// Four groups of four are joined by the overload for four, so one size of overload serves both
    /// levels.
    /// </summary>
    [Obsolete(TooManySources)]
    IObservable<TResult> Zip<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, T15, T16, TResult>(
        IObservable<T1> source1, IObservable<T2> source2, IObservable<T3> source3, IObservable<T4> source4, IObservable<T5> source5,
        IObservable<T6> source6, IObservable<T7> source7, IObservable<T8> source8, IObservable<T9> source9, IObservable<T10> source10,
        IObservable<T11> source11, IObservable<T12> source12, IObservable<T13> source13, IObservable<T14> source14,
        IObservable<T15> source15, IObservable<T16> source16,
        Func<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, T15, T16, TResult> resultSelector)
        => throw new NotImplementedException();
}
