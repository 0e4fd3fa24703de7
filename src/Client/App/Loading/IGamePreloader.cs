namespace Client.App;

/// <summary>The loading screen.</summary>
public interface IGamePreloader : IDisposable
{
    bool IsVisible { get; }

    /// <summary>Emits true each time the screen is enabled, even if it is already visible, and false when it disappears.</summary>
    IObservable<bool> PreloaderState { get; }

    /// <summary>Shows or hides the progress bar and resets it to 0.</summary>
    void SetProgressView(bool isShown, string textKey);

    /// <param name="value">The progress from 0 to 1.</param>
    /// <param name="force">Whether the bar may also go backwards.</param>
    void SetProgress(float value, bool force = false);

    void Enable();

    /// <summary>Hides the screen, after a minimum time that prevents flickering.</summary>
    void Disable();

    /// <summary>Adds a look for the loading screen, which replaces the current one.</summary>
    /// <param name="preloader">The look. The loading screen disposes it.</param>
    /// <param name="onReady">Called after loading, even if it has failed.</param>
    /// <param name="updateViewOnError">Whether to update the screen even if the look can't be loaded.</param>
    void PushPreloader(IPreloaderController preloader, Action onReady, bool updateViewOnError);
}
