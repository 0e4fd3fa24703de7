/*
 * Builds one stream out of one to three properties of the same object. Each method asks the source
 * for a stream per property and joins them: WhenAll waits until each property has a new change,
 * while WhenAny reacts to a change of any one and fills in the others' latest values. The tuple
 * overloads delegate to the selector overloads. They must pass the accessor texts on explicitly,
 * since otherwise the compiler would capture the text "property1" instead of the caller's lambda,
 * and the property's name could not be found in it.
 */
using System.Runtime.CompilerServices;
using Core.Rx;

namespace Core.Reactive;

/// <summary>Streams that combine several properties of one object, as tuples if there is no selector.</summary>
public static class ReactiveObjectExtensions
{
    /// <summary>
    /// With a single property there is nothing to pair, so each new value just passes through the
    /// selector. Like the stream it is based on, the result doesn't start with the current value.
    /// </summary>
    public static IObservable<TResult> WhenAll<T, TProperty, TResult>(
        this IReactiveObject<T> source,
        Func<T, TProperty> property,
        Func<TProperty, TResult> selector,
        [CallerArgumentExpression(nameof(property))] string accessor = "") =>
        source.When(property, accessor).Select(selector);

    /// <summary>Pairs the changes by their number: the first of each property, the second of each, and so on.</summary>
    public static IObservable<TResult> WhenAll<T, T1, T2, TResult>(
        this IReactiveObject<T> source,
        Func<T, T1> property1,
        Func<T, T2> property2,
        Func<T1, T2, TResult> selector,
        [CallerArgumentExpression(nameof(property1))] string accessor1 = "",
        [CallerArgumentExpression(nameof(property2))] string accessor2 = "") =>
        source.When(property1, accessor1).Zip(source.When(property2, accessor2), selector);

    /// <inheritdoc cref="WhenAll{T, T1, T2, TResult}"/>
    public static IObservable<TResult> WhenAll<T, T1, T2, T3, TResult>(
        this IReactiveObject<T> source,
        Func<T, T1> property1,
        Func<T, T2> property2,
        Func<T, T3> property3,
        Func<T1, T2, T3, TResult> selector,
        [CallerArgumentExpression(nameof(property1))] string accessor1 = "",
        [CallerArgumentExpression(nameof(property2))] string accessor2 = "",
        [CallerArgumentExpression(nameof(property3))] string accessor3 = "") =>
        source.When(property1, accessor1).Zip(source.When(property2, accessor2), source.When(property3, accessor3), selector);

    /// <inheritdoc cref="WhenAll{T, T1, T2, TResult}"/>
    public static IObservable<(T1 First, T2 Second)> WhenAll<T, T1, T2>(
        this IReactiveObject<T> source,
        Func<T, T1> property1,
        Func<T, T2> property2,
        [CallerArgumentExpression(nameof(property1))] string accessor1 = "",
        [CallerArgumentExpression(nameof(property2))] string accessor2 = "") =>
        source.WhenAll(property1, property2, static (first, second) => (first, second), accessor1, accessor2);

    /// <inheritdoc cref="WhenAll{T, T1, T2, TResult}"/>
    public static IObservable<(T1 First, T2 Second, T3 Third)> WhenAll<T, T1, T2, T3>(
        this IReactiveObject<T> source,
        Func<T, T1> property1,
        Func<T, T2> property2,
        Func<T, T3> property3,
        [CallerArgumentExpression(nameof(property1))] string accessor1 = "",
        [CallerArgumentExpression(nameof(property2))] string accessor2 = "",
        [CallerArgumentExpression(nameof(property3))] string accessor3 = "") =>
        source.WhenAll(
            property1, property2, property3, static (first, second, third) => (first, second, third), accessor1, accessor2, accessor3);

    /// <summary>Returns the latest values after each change of any of the properties. It doesn't start with the current values.</summary>
    public static IObservable<TResult> WhenAny<T, T1, T2, TResult>(
        this IReactiveObject<T> source,
        Func<T, T1> property1,
        Func<T, T2> property2,
        Func<T1, T2, TResult> selector,
        [CallerArgumentExpression(nameof(property1))] string accessor1 = "",
        [CallerArgumentExpression(nameof(property2))] string accessor2 = "")
    {
        // The streams are requested before any getter runs, so with a ReactiveObject an accessor
        // that isn't a plain property access throws here, before anything is read.
        var (values1, values2) = (source.When(property1, accessor1), source.When(property2, accessor2));
        // The getters take a T, but the compiler only knows the source as IReactiveObject of T.
        // The cast relies on T being the object's class or one of its interfaces.
        var self = (T)source;
        // CombineLatest yields nothing until both sides have a value, so each side starts with the
        // current one, read when this method is called. That produces one combination without any
        // change, which Skip drops after the selector has run for it. With values 1 and 5, (1, 5)
        // is skipped, and changing the first to 2 yields (2, 5).
        return values1.StartWith(property1(self)).CombineLatest(values2.StartWith(property2(self)), selector).Skip(1);
    }

    /// <inheritdoc cref="WhenAny{T, T1, T2, TResult}"/>
    public static IObservable<TResult> WhenAny<T, T1, T2, T3, TResult>(
        this IReactiveObject<T> source,
        Func<T, T1> property1,
        Func<T, T2> property2,
        Func<T, T3> property3,
        Func<T1, T2, T3, TResult> selector,
        [CallerArgumentExpression(nameof(property1))] string accessor1 = "",
        [CallerArgumentExpression(nameof(property2))] string accessor2 = "",
        [CallerArgumentExpression(nameof(property3))] string accessor3 = "")
    {
        // Creating the streams subscribes to nothing yet. The source's notifications reach them
        // only once the combined stream has a subscriber.
        var values1 = source.When(property1, accessor1);
        var values2 = source.When(property2, accessor2);
        var values3 = source.When(property3, accessor3);
        var self = (T)source;
        // Three starting values still make only one complete combination, because the first two
        // alone yield nothing. Skipping one result is therefore enough, however many properties
        // are combined. Without the starting values, a change of one property would stay unseen
        // until the other two had changed as well.
        return values1.StartWith(property1(self))
            .CombineLatest(values2.StartWith(property2(self)), values3.StartWith(property3(self)), selector)
            .Skip(1);
    }

    /// <inheritdoc cref="WhenAny{T, T1, T2, TResult}"/>
    public static IObservable<(T1 First, T2 Second)> WhenAny<T, T1, T2>(
        this IReactiveObject<T> source,
        Func<T, T1> property1,
        Func<T, T2> property2,
        [CallerArgumentExpression(nameof(property1))] string accessor1 = "",
        [CallerArgumentExpression(nameof(property2))] string accessor2 = "") =>
        source.WhenAny(property1, property2, static (first, second) => (first, second), accessor1, accessor2);

    /// <inheritdoc cref="WhenAny{T, T1, T2, TResult}"/>
    public static IObservable<(T1 First, T2 Second, T3 Third)> WhenAny<T, T1, T2, T3>(
        this IReactiveObject<T> source,
        Func<T, T1> property1,
        Func<T, T2> property2,
        Func<T, T3> property3,
        [CallerArgumentExpression(nameof(property1))] string accessor1 = "",
        [CallerArgumentExpression(nameof(property2))] string accessor2 = "",
        [CallerArgumentExpression(nameof(property3))] string accessor3 = "") =>
        source.WhenAny(
            property1, property2, property3, static (first, second, third) => (first, second, third), accessor1, accessor2, accessor3);
}
