namespace Core.Client.UI;

/// <summary>Opens screens by their view-model and closes them. The uppermost one that is visible has the focus.</summary>
/// <example><code>
/// var settings = manager.ShowView&lt;SettingsViewModel, SettingsModel&gt;();
/// settings?.Dispose();      // closes it
/// </code></example>
public interface IUIManager
{
    /// <returns>The model of the screen, to be set up; none when it can't be shown.</returns>
    TModel? ShowView<TViewModel, TModel>()
        where TViewModel : class, IViewModel<TViewModel, TModel>
        where TModel : class, IModel;

    void ShowView<TViewModel>()
        where TViewModel : class, IViewModel;

    /// <summary>Closes what lies over the lowest screen, or over an <see cref="IMainScreen"/>.</summary>
    void ToMainView();

    /// <summary>Closes the uppermost screen, even if it is the last one.</summary>
    void CloseLastView();

    /// <summary>Closes everything, also on layers that otherwise keep out of this.</summary>
    void ResetLayers();
}
