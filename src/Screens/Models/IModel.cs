using Core.Reactive;
using Core.Rx.IoC;

namespace Core.Client.UI;

/// <summary>The state of a screen or a part of it, which is initialized while the screen is open.</summary>
public interface IModel : IReactiveObject, IDisposable
{
    bool IsInitialized { get; }

    /// <summary>Raised before the screen closes, while everything on it still exists.</summary>
    event Action? Closing
    {
        add { }
        remove { }
    }

    /// <summary>Disposed with the model. Each initialization creates a new one.</summary>
    ICompositeDisposable CompositeDisposable { get; }

    void Initialize();

    /// <summary>Called when the screen is on top again.</summary>
    void Refresh();
}

public interface IModel<T> : IModel, IReactiveObject<T>;

/// <summary>A part of another model, with a view-model of its own.</summary>
public interface ISubModel : IModel;

public interface ISubModel<T> : IModel<T>, ISubModel;

public interface IModelFactory<out TModel>
{
    /// <summary>Returns a new model, which isn't initialized yet.</summary>
    TModel Create();
}

public interface ISubModelFactory
{
    /// <summary>Returns a new model, which isn't initialized yet.</summary>
    TSubModel CreateSubModel<TSubModel>()
        where TSubModel : ISubModel;
}
