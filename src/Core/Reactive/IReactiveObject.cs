using System.ComponentModel;
using System.Runtime.CompilerServices;

namespace Core.Reactive;

/// <summary>Tells when one of its properties changed.</summary>
public interface IReactiveObject : INotifyPropertyChanged;

/// <summary>Gives streams of its properties. <typeparamref name="T"/> is the class itself or an interface of it.</summary>
public interface IReactiveObject<T> : IReactiveObject
{
    /// <summary>The new values of a property: nothing on subscription, then its value after each notification.</summary>
    /// <example><code>model.When(model => model.Level).Subscribe(Show)</code></example>
    IObservable<TProperty> When<TProperty>(
        Func<T, TProperty> property, [CallerArgumentExpression(nameof(property))] string accessor = "");
}
