namespace Client.App;

/// <summary>The picture that covers the game while it gets ready.</summary>
public interface IGamePreloader : IDisposable
{
    bool IsVisible { get; }

    /// <summary>True when it comes, false when it goes.</summary>
    IObservable<bool> PreloaderState { get; }

    /// <summary>Shows or hides the bar, which begins anew.</summary>
    void SetProgressView(bool isShown, string textKey);

    /// <param name="value">From 0 to 1.</param>
    /// <param name="force">Lets the bar go back.</param>
    void SetProgress(float value, bool force = false);

    void Enable();

    /// <summary>It stays for a moment at least, so that it doesn't flicker.</summary>
    void Disable();

    /// <summary>Lets the screen look another way.</summary>
    /// <param name="preloader">Belongs to the screen from now on.</param>
    /// <param name="onReady">Called in any case.</param>
    /// <param name="updateViewOnError">Looks anew which look is wanted, even if this one can't be had.</param>
    void PushPreloader(IPreloaderController preloader, Action onReady, bool updateViewOnError);
}
