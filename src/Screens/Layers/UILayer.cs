using Core.Rx;

namespace Core.Client.UI.Layers;

/// <summary>The base of layers, which hold screens and lie above or below each other.</summary>
public abstract class UILayer(LayerInfo info)
{
    public string Code => info.Code;

    public int Order => info.Order;

    public bool IgnoreLayersLogic => info.IgnoreLayersLogic;

    public abstract bool IsEmpty { get; }

    public abstract bool IsVisible { get; }

    /// <summary>Initializes and shows a screen, whose model must not be initialized yet.</summary>
    public void NewView(IViewModel viewModel)
    {
        var model = viewModel.GetModel();
        model.Initialize();
        try
        {
            viewModel.Initialize();
        }
        finally
        {
            // A view-model that failed to initialize has to be disposed with its model as well.
            model.CompositeDisposable.Add(viewModel);
        }
        viewModel.DisposeCommand.Subscribe(OnViewDisposed);
        OnNewView(viewModel);
        viewModel.IsShown = true;
    }

    public abstract void SetFocus(bool isFocused);

    /// <summary>Closes all screens of the layer.</summary>
    public abstract void Reset();

    /// <summary>Adds a screen, and hides or closes the current one. The new screen is shown afterwards.</summary>
    protected abstract void OnNewView(IViewModel viewModel);

    /// <summary>Removes a screen that has closed, whatever closed it.</summary>
    protected abstract void OnViewDisposed(IViewModel viewModel);

    /// <summary>Disposes the model, and with it the view-model.</summary>
    protected static void Close(IViewModel? viewModel)
    {
        if (viewModel?.GetModel() is { IsInitialized: true } model)
            model.Dispose();
    }
}
