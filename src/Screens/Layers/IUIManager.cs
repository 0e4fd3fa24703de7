namespace Core.Client.UI;

/// <summary>Opens and closes screens by their view-model. The topmost visible screen has the focus.</summary>
/// <example><code>
/// var settings = manager.ShowView&lt;SettingsViewModel, SettingsModel&gt;();
/// settings?.Dispose();      // closes it
/// </code></example>
public interface IUIManager
{
    /// <returns>The model of the screen, for further setup, or null if the screen can't be shown.</returns>
    TModel? ShowView<TViewModel, TModel>()
        where TViewModel : class, IViewModel<TViewModel, TModel>
        where TModel : class, IModel;

    void ShowView<TViewModel>()
        where TViewModel : class, IViewModel;

    /// <summary>Closes the topmost screens, down to the lowest one or an <see cref="IMainScreen"/>.</summary>
    void ToMainView();

    /// <summary>Closes the topmost screen, even if it is the only one.</summary>
    void CloseLastView();

    /// <summary>Closes all screens, including those on layers that ignore the layer logic.</summary>
    void ResetLayers();
}
