using System.ComponentModel;
using System.Runtime.CompilerServices;

namespace Core.Reactive;

/// <summary>
/// The base of all that others watch. Its properties are declared with <see cref="ObservableAttribute"/>, or go through
/// <see cref="SetField"/> where the value is kept elsewhere.
/// </summary>
public abstract class ReactiveObject : IReactiveObject
{
    // Made when a property is first observed: most objects have only handlers.
    private protected PropertyObservables? Observables;

    protected ReactiveObject()
    {
    }

    public event PropertyChangedEventHandler? PropertyChanged;

    /// <summary>Runs the handlers and then the observers of the property; also for a computed one whose inputs changed.</summary>
    protected void OnPropertyChanged([CallerMemberName] string propertyName = "")
    {
        PropertyChanged?.Invoke(this, new PropertyChangedEventArgs(propertyName));
        Observables?.Notify(propertyName);
    }

    /// <summary>For generated setters, which keep the arguments.</summary>
    protected void OnPropertyChanged(PropertyChangedEventArgs args)
    {
        PropertyChanged?.Invoke(this, args);
        Observables?.Notify(args.PropertyName!);
    }

    /// <summary>Stores a value that differs and notifies of it. Returns whether it did, after all have heard of it.</summary>
    protected bool SetField<T>(ref T field, T value, [CallerMemberName] string propertyName = "")
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        field = value;
        OnPropertyChanged(propertyName);
        return true;
    }
}
