using System.ComponentModel;
using System.Runtime.CompilerServices;

namespace Core.Reactive;

/// <summary>
/// The base class of observable objects. Properties are declared with <see cref="ObservableAttribute"/>, or call <see cref="SetField"/> in
/// a setter of their own.
/// </summary>
public abstract class ReactiveObject : IReactiveObject
{
    // Created when a property is first observed, since most objects only have event handlers.
    private protected PropertyObservables? Observables;

    protected ReactiveObject()
    {
    }

    public event PropertyChangedEventHandler? PropertyChanged;

    /// <summary>Notifies the event handlers, then the observers of the property. Also called for computed properties whose inputs changed.</summary>
    protected void OnPropertyChanged([CallerMemberName] string propertyName = "")
    {
        PropertyChanged?.Invoke(this, new PropertyChangedEventArgs(propertyName));
        Observables?.Notify(propertyName);
    }

    /// <summary>For generated setters, which cache the event arguments.</summary>
    protected void OnPropertyChanged(PropertyChangedEventArgs args)
    {
        PropertyChanged?.Invoke(this, args);
        Observables?.Notify(args.PropertyName!);
    }

    /// <summary>Stores the value and notifies if it has changed. Returns whether it has.</summary>
    protected bool SetField<T>(ref T field, T value, [CallerMemberName] string propertyName = "")
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        field = value;
        OnPropertyChanged(propertyName);
        return true;
    }
}
