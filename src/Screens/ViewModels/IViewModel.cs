using Core.Client.UI.Layers;
using Core.Reactive;

namespace Core.Client.UI;

/// <summary>The data that a view shows of a model.</summary>
public interface IViewModel : IReactiveObject, IDisposable
{
    bool IsInitialized { get; }

    bool IsShown { get; set; }

    bool IsFocused { get; set; }

    /// <summary>The layer of a screen; null for view-models of a part of a screen.</summary>
    LayerInfo? Layer { get; }

    /// <summary>Sends the view-model when it is disposed. Each initialization creates a new stream.</summary>
    IObservable<IViewModel> DisposeCommand { get; }

    void Initialize();

    IModel GetModel();

    /// <summary>Sets the layer. Called once, by the factory.</summary>
    void SetLayer(LayerInfo layerInfo);
}

public interface IViewModel<TSelf> : IReactiveObject<TSelf>, IViewModel;

public interface IViewModel<TSelf, out TModel> : IViewModel<TSelf>
{
    TModel Model { get; }
}

/// <summary>The view-model of an <see cref="ISubModel"/>.</summary>
public interface ISubViewModel : IViewModel;

public interface ISubViewModel<TSelf, out TSubModel> : IViewModel<TSelf, TSubModel>, ISubViewModel;

public interface ISubViewModelFactory
{
    TSubViewModel CreateSubViewModel<TSubViewModel>(ISubModel subModel)
        where TSubViewModel : ISubViewModel;

    /// <summary>Creates the view-model that belongs to the class of the sub-model.</summary>
    ISubViewModel CreateSubViewModel(ISubModel subModel);
}
