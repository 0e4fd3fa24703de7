using System.Runtime.CompilerServices;
using Core.Rx;
using Core.Rx.IoC;

namespace Core.Reactive;

/// <summary>Calls a handler with the current values of some properties, and again after every change.</summary>
/// <remarks>
/// Implemented without operators such as CombineLatest: for each new type of value the runtime would have to compile a hundred methods,
/// which delays a frame of the match.
/// </remarks>
/// <example><code>
/// CompositeDisposable.Follow(player, player => player.IsDead, isDead => IsDie = isDead);
/// </code></example>
public static class FollowExtensions
{
    public static void Follow<T, TProperty>(
        this ICompositeDisposable owner,
        IReactiveObject<T> source,
        Func<T, TProperty> property,
        Action<TProperty> handler,
        [CallerArgumentExpression(nameof(property))] string accessor = "")
    {
        var values = source.When(property, accessor);
        handler(property((T)source));
        RxExtensions.Subscribe(values, handler).AddTo(owner);
    }

    public static void Follow<T, T1, T2>(
        this ICompositeDisposable owner,
        IReactiveObject<T> source,
        Func<T, T1> property1,
        Func<T, T2> property2,
        Action<T1, T2> handler,
        [CallerArgumentExpression(nameof(property1))] string accessor1 = "",
        [CallerArgumentExpression(nameof(property2))] string accessor2 = "")
    {
        var (values1, values2) = (source.When(property1, accessor1), source.When(property2, accessor2));
        HandOver();
        RxExtensions.Subscribe(values1, _ => HandOver()).AddTo(owner);
        RxExtensions.Subscribe(values2, _ => HandOver()).AddTo(owner);

        void HandOver() => handler(property1((T)source), property2((T)source));
    }

    public static void Follow<T, T1, T2, T3>(
        this ICompositeDisposable owner,
        IReactiveObject<T> source,
        Func<T, T1> property1,
        Func<T, T2> property2,
        Func<T, T3> property3,
        Action<T1, T2, T3> handler,
        [CallerArgumentExpression(nameof(property1))] string accessor1 = "",
        [CallerArgumentExpression(nameof(property2))] string accessor2 = "",
        [CallerArgumentExpression(nameof(property3))] string accessor3 = "")
    {
        var values1 = source.When(property1, accessor1);
        var values2 = source.When(property2, accessor2);
        var values3 = source.When(property3, accessor3);
        HandOver();
        RxExtensions.Subscribe(values1, _ => HandOver()).AddTo(owner);
        RxExtensions.Subscribe(values2, _ => HandOver()).AddTo(owner);
        RxExtensions.Subscribe(values3, _ => HandOver()).AddTo(owner);

        void HandOver() => handler(property1((T)source), property2((T)source), property3((T)source));
    }
}
