using System.ComponentModel;
using System.Runtime.CompilerServices;

namespace Core.Reactive;

/// <summary>An object that reports changes of its properties.</summary>
public interface IReactiveObject : INotifyPropertyChanged;

/// <summary>A reactive object with a stream for each property. <typeparamref name="T"/> is the class itself or one of its interfaces.</summary>
public interface IReactiveObject<T> : IReactiveObject
{
    /// <summary>Returns a stream of a property's new values. It doesn't start with the current value.</summary>
    /// <example><code>model.When(model => model.Level).Subscribe(Show)</code></example>
    IObservable<TProperty> When<TProperty>(
        Func<T, TProperty> property, [CallerArgumentExpression(nameof(property))] string accessor = "");
}
