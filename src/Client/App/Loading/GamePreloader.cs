using Core.Client.UI;
using Core.Rx;
using Core.Rx.IoC;

namespace Client.App;

public sealed class GamePreloader(Lazy<IUIManager> uiManager) : IGamePreloader
{
    private readonly ISubject<bool> _states = RxExtensions.CreateSubject<bool>();
    private LoadingModel? _screen;
    private float _progress;
    private (bool IsShown, string TextKey) _bar = (true, "LOADING_MESSAGE");

    public bool IsVisible => _screen is { IsInitialized: true };

    public IObservable<bool> PreloaderState => _states;

    public void Enable()
    {
        if (_screen is not { IsInitialized: true })
        {
            _screen = uiManager.Value.ShowView<LoadingViewModel, LoadingModel>();
            _states.OnNext(true);
        }
        Show();
    }

    public void Disable()
    {
        if (_screen is { IsInitialized: true })
            _screen.Dispose();
        _screen = null;
        _states.OnNext(false);
    }

    public void SetProgressView(bool isShown, string textKey)
    {
        (_bar, _progress) = ((isShown, textKey), 0f);
        Show();
    }

    public void SetProgress(float value, bool force = false)
    {
        value = Math.Clamp(value, 0f, 1f);
        if (!force && value <= _progress)
            return;
        _progress = value;
        Show();
    }

    /// <summary>It covers the start that follows.</summary>
    public void Dispose() => _progress = 0f;

    private void Show()
    {
        if (_screen is { } screen)
            (screen.IsProgressShown, screen.Text, screen.Progress) = (_bar.IsShown, _bar.TextKey, _progress);
    }
}
