/*
 * Adds typed property streams to the base class, for subclasses that pass themselves or one of
 * their interfaces as TSelf.
 */
using System.Runtime.CompilerServices;

namespace Core.Reactive;

/// <inheritdoc cref="ReactiveObject"/>
public abstract class ReactiveObject<TSelf> : ReactiveObject, IReactiveObject<TSelf>
    where TSelf : class, IReactiveObject<TSelf>
{
    public IObservable<TProperty> When<TProperty>(
        Func<TSelf, TProperty> property, [CallerArgumentExpression(nameof(property))] string accessor = "")
    {
        var name = PropertyAccessor<TSelf>.NameOf(accessor);
        // The stream isn't registered here, but when its first observer subscribes.
        return new PropertyObservable<TSelf, TProperty>(name, property, (TSelf)(object)this, Observables ??= new());
    }
}
