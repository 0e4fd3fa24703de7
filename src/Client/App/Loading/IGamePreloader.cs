namespace Client.App;

/// <summary>The picture that covers the game while it gets ready.</summary>
public interface IGamePreloader : IDisposable
{
    bool IsVisible { get; }

    /// <summary>True when it comes, false when it goes.</summary>
    IObservable<bool> PreloaderState { get; }

    void Enable();

    void Disable();

    /// <summary>Shows or hides the bar, which begins anew.</summary>
    void SetProgressView(bool isShown, string textKey);

    /// <param name="value">From 0 to 1.</param>
    /// <param name="force">Lets the bar go back.</param>
    void SetProgress(float value, bool force = false);
}
