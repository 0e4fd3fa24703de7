using Core.Rx;

namespace Core.Client.UI.Layers;

/// <summary>A place for screens, above or below others.</summary>
public abstract class UILayer(LayerInfo info)
{
    public string Code => info.Code;

    public int Order => info.Order;

    public bool IgnoreLayersLogic => info.IgnoreLayersLogic;

    public abstract bool IsEmpty { get; }

    public abstract bool IsVisible { get; }

    /// <summary>Opens a screen whose model isn't initialized.</summary>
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
            // One that has failed is to end with its model as well.
            model.CompositeDisposable.Add(viewModel);
        }
        viewModel.DisposeCommand.Subscribe(OnViewDisposed);
        OnNewView(viewModel);
        viewModel.IsShown = true;
    }

    public abstract void SetFocus(bool isFocused);

    /// <summary>Closes everything.</summary>
    public abstract void Reset();

    /// <summary>Makes room for a screen, which is shown afterwards.</summary>
    protected abstract void OnNewView(IViewModel viewModel);

    /// <summary>A screen closes, whoever wanted it.</summary>
    protected abstract void OnViewDisposed(IViewModel viewModel);

    /// <summary>Disposes the model, and with it the view-model.</summary>
    protected static void Close(IViewModel? viewModel)
    {
        if (viewModel?.GetModel() is { IsInitialized: true } model)
            model.Dispose();
    }
}
