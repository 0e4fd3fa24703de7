namespace Core.Client.UI;

/// <summary>Provides the view-model for the bindings of its child objects.</summary>
public interface IViewModelProvider
{
    object? GetViewModel();

    string GetViewModelTypeName();
}

public interface IView : IViewModelProvider, IDisposable
{
    void Initialize();

    void SetActive(bool isActive);
}

public interface IViewFor<out TViewModel> : IView
{
    TViewModel? ViewModel { get; }
}

/// <summary>Holds the screens that are hidden instead of destroyed when they close.</summary>
public interface IViewCache
{
    /// <summary>Destroys these screens, so that they are created anew when they are next shown.</summary>
    void Clear();
}

/// <summary>Creates screens, and view-models for list items.</summary>
public interface IViewFactory
{
    /// <summary>
    /// Creates a screen, or reuses a hidden one, and returns its view-model without initializing it. Returns null if no view file shows this
    /// view-model.
    /// </summary>
    TViewModel? CreateView<TViewModel>()
        where TViewModel : class, IViewModel;

    /// <summary>Returns a new view-model for a model, without initializing it.</summary>
    TViewModel? CreateView<TViewModel, TModel>(TModel model)
        where TViewModel : class, IViewModel
        where TModel : class, IModel;
}

/// <summary>What a view gets from its factory.</summary>
/// <param name="ConnectBindings">Connects the bindings of the view to its view-model.</param>
/// <param name="DisconnectBindings">Disconnects them.</param>
/// <param name="HideOnDispose">Whether the view is hidden for reuse instead of destroyed.</param>
public sealed record ViewData(Action<IView>? ConnectBindings, Action<IView>? DisconnectBindings, bool HideOnDispose);
