using Core.Client.UI.Layers;
using Core.Reactive;

namespace Core.Client.UI;

/// <summary>What a view shows of a model.</summary>
public interface IViewModel : IReactiveObject, IDisposable
{
    bool IsInitialized { get; }

    bool IsShown { get; set; }

    bool IsFocused { get; set; }

    /// <summary>None for those that are part of a screen.</summary>
    LayerInfo? Layer { get; }

    /// <summary>Tells that it ends. It is new after each initialization.</summary>
    IObservable<IViewModel> DisposeCommand { get; }

    void Initialize();

    IModel GetModel();

    /// <summary>Once, by whoever creates it.</summary>
    void SetLayer(LayerInfo layerInfo);
}

public interface IViewModel<TSelf> : IReactiveObject<TSelf>, IViewModel;

public interface IViewModel<TSelf, out TModel> : IViewModel<TSelf>
{
    TModel Model { get; }
}

/// <summary>Belongs to a part of a model.</summary>
public interface ISubViewModel : IViewModel;

public interface ISubViewModel<TSelf, out TSubModel> : IViewModel<TSelf, TSubModel>, ISubViewModel;

public interface ISubViewModelFactory
{
    TSubViewModel CreateSubViewModel<TSubViewModel>(ISubModel subModel)
        where TSubViewModel : ISubViewModel;

    /// <summary>The view-model that belongs to the class of the part.</summary>
    ISubViewModel CreateSubViewModel(ISubModel subModel);
}
