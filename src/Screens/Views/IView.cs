namespace Core.Client.UI;

/// <summary>Names what the bindings below it read from.</summary>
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

/// <summary>Screens that are hidden rather than destroyed when they close.</summary>
public interface IViewCache
{
    /// <summary>Destroys them. The next ones are as good as new.</summary>
    void Clear();
}

/// <summary>Makes screens and elements of lists with their views.</summary>
public interface IViewFactory
{
    /// <summary>The view-model of a screen, which is not initialized. One that is kept for reuse comes back.</summary>
    TViewModel? CreateView<TViewModel>()
        where TViewModel : class, IViewModel;

    /// <summary>A new view-model for a model, which is not initialized.</summary>
    TViewModel? CreateView<TViewModel, TModel>(TModel model)
        where TViewModel : class, IViewModel
        where TModel : class, IModel;
}

/// <summary>What a view needs from those who make it.</summary>
/// <param name="ConnectBindings">Lets everything in the view show its view-model.</param>
/// <param name="DisconnectBindings">Ends that.</param>
/// <param name="HideOnDispose">The view is kept for the next time.</param>
public sealed record ViewData(Action<IView>? ConnectBindings, Action<IView>? DisconnectBindings, bool HideOnDispose);
