using Core.Reactive;
using Core.Rx.IoC;

namespace Core.Client.UI;

/// <summary>The state of a screen, or of a part of one. It lives while the screen is open.</summary>
public interface IModel : IReactiveObject, IDisposable
{
    bool IsInitialized { get; }

    /// <summary>The screen is about to close. Everything on it is still there.</summary>
    event Action? Closing
    {
        add { }
        remove { }
    }

    /// <summary>What ends with the model. It is new after each initialization.</summary>
    ICompositeDisposable CompositeDisposable { get; }

    void Initialize();

    /// <summary>The screen is on top again.</summary>
    void Refresh();
}

public interface IModel<T> : IModel, IReactiveObject<T>;

/// <summary>A part of another model, with a view-model of its own.</summary>
public interface ISubModel : IModel;

public interface ISubModel<T> : IModel<T>, ISubModel;

public interface IModelFactory<out TModel>
{
    /// <summary>A new model that is not initialized.</summary>
    TModel Create();
}

public interface ISubModelFactory
{
    /// <summary>A new model that is not initialized.</summary>
    TSubModel CreateSubModel<TSubModel>()
        where TSubModel : ISubModel;
}
