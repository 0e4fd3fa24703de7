/*
 * Turns properties of a reactive object into a stream of changes, puts their current values in
 * front and subscribes the handler. The subscription is added to the owner, whose disposal ends
 * it. With two or three properties, the handler gets all values together, whichever of them
 * changed.
 */
using System.Runtime.CompilerServices;
using Core.Reactive;
using Core.Rx;
using Core.Rx.IoC;

namespace Client.Hud;

/// <summary>Hands over what properties are now, and again after every change.</summary>
/// <example><code>
/// CompositeDisposable.Follow(player, player => player.IsDead, isDead => IsDie = isDead);
/// </code></example>
public static class FollowExtensions
{
    /// <summary>
    /// The compiler fills accessor with the source text of the lambda, such as "player =&gt;
    /// player.IsDead", so callers leave it out. A wrapper has to pass the text on itself, or its
    /// own parameter name arrives here. The source must also be a T, or the cast throws.
    /// </summary>
    public static void Follow<T, TProperty>(
        this ICompositeDisposable owner,
        IReactiveObject<T> source,
        Func<T, TProperty> property,
        Action<TProperty> handler,
        [CallerArgumentExpression(nameof(property))] string accessor = "") =>
        source.When(property, accessor).StartWith(property((T)source)).Subscribe(handler).AddTo(owner);

    /// <summary>
    /// Each property has its own accessor text, in the same order as the lambdas.
    /// </summary>
    public static void Follow<T, T1, T2>(
        this ICompositeDisposable owner,
        IReactiveObject<T> source,
        Func<T, T1> property1,
        Func<T, T2> property2,
        Action<T1, T2> handler,
        [CallerArgumentExpression(nameof(property1))] string accessor1 = "",
        [CallerArgumentExpression(nameof(property2))] string accessor2 = "") =>
        source.WhenAny(property1, property2, accessor1, accessor2)
            .StartWith((property1((T)source), property2((T)source)))
            .Subscribe(values => handler(values.Item1, values.Item2))
            .AddTo(owner);

    public static void Follow<T, T1, T2, T3>(
        this ICompositeDisposable owner,
        IReactiveObject<T> source,
        Func<T, T1> property1,
        Func<T, T2> property2,
        Func<T, T3> property3,
        Action<T1, T2, T3> handler,
        [CallerArgumentExpression(nameof(property1))] string accessor1 = "",
        [CallerArgumentExpression(nameof(property2))] string accessor2 = "",
        [CallerArgumentExpression(nameof(property3))] string accessor3 = "") =>
        source.WhenAny(property1, property2, property3, accessor1, accessor2, accessor3)
            .StartWith((property1((T)source), property2((T)source), property3((T)source)))
            .Subscribe(values => handler(values.Item1, values.Item2, values.Item3))
            .AddTo(owner);
}
