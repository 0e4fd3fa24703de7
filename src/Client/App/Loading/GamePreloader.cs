using Core.Client.UI;
using Core.Coroutines;
using Core.Rx;
using Core.Rx.IoC;
using Core.Time;
using Engine.Hosting;

namespace Client.App;

/// <inheritdoc cref="IGamePreloader"/>
public sealed class GamePreloader : IGamePreloader
{
    // Enough for it not to flicker.
    private static readonly TimeSpan MinTime = TimeSpan.FromSeconds(1);

    private readonly Lazy<IUIManager> _uiManager;
    private readonly ICoroutineManager _coroutineManager;
    private readonly ulong _coroutineTag;
    private readonly ISubject<bool> _states = RxExtensions.CreateSubject<bool>();
    private readonly Stack<IPreloaderController> _preloaders = [];
    private LoadingModel? _screen;
    private float _progress;
    private (bool IsShown, string TextKey) _bar = (false, "");
    private DateTime _enableTime;

    public GamePreloader(Lazy<IUIManager> uiManager, ICoroutineManager coroutineManager)
    {
        (_uiManager, _coroutineManager, _coroutineTag) = (uiManager, coroutineManager, coroutineManager.NewCoroutineTag());
        PushPreloader(new PreloaderDefaultController(), static () => { }, updateViewOnError: false);
        PushPreloader(new PreloaderStaticController(), static () => { }, updateViewOnError: false);
    }

    public bool IsVisible { get; private set; }

    public IObservable<bool> PreloaderState => _states;

    /// <summary>It is there when the program starts, and has nothing to tell until it is wanted for the first time.</summary>
    public void ShowAtLaunch()
    {
        Open();
        Show();
    }

    public void Enable()
    {
        _coroutineManager.KillCoroutines(_coroutineTag);
        // One that is seen keeps its look, which has been wanted once more. Only the bare picture of the launch goes.
        if (Open() && _preloaders.Peek() is not PreloaderStaticController)
            _preloaders.Peek().OnEnable();
        else
            UpdateLook();
        _enableTime = PreciseDateTime.Now;
        SetProgressView(false, "LOADING_GENERAL_TXT");
        _states.OnNext(true);
    }

    public void Disable()
    {
        if (_preloaders.Peek().IgnoreDisable)
            return;
        _coroutineManager.KillCoroutines(_coroutineTag);
        var rest = _enableTime + MinTime - PreciseDateTime.Now;
        if (IsVisible && rest > TimeSpan.Zero)
            _coroutineManager.ExecuteWithDelay(Hide, (float)rest.TotalSeconds, _coroutineTag);
        else
            Hide();
    }

    public void PushPreloader(IPreloaderController preloader, Action onReady, bool updateViewOnError)
    {
        ArgumentNullException.ThrowIfNull(preloader);
        ArgumentNullException.ThrowIfNull(onReady);
        preloader.LoadAsync(
            () =>
            {
                _preloaders.Push(preloader);
                UpdateLook();
                onReady();
            },
            () =>
            {
                preloader.Dispose();
                if (updateViewOnError)
                    UpdateLook();
                onReady();
            });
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

    /// <summary>It covers the start that follows, in its usual look.</summary>
    public void Dispose()
    {
        while (_preloaders.Count > 1)
            _preloaders.Pop().Dispose();
        _progress = 0f;
        UpdateLook();
    }

    /// <returns>Whether it was visible already.</returns>
    private bool Open()
    {
        // It closes with the other screens of a room, and comes back as it was.
        if (_screen is not { IsInitialized: true })
            _screen = _uiManager.Value.ShowView<LoadingViewModel, LoadingModel>();
        var wasVisible = IsVisible;
        IsVisible = GameWindow.IsLoading = true;
        return wasVisible;
    }

    private void Hide()
    {
        IsVisible = false;
        GameWindow.IsLoading = false;
        if (_screen is { IsInitialized: true })
            _screen.Dispose();
        _screen = null;
        _states.OnNext(false);
    }

    private void UpdateLook()
    {
        while (_preloaders.Count > 1 && !_preloaders.Peek().Enable)
            _preloaders.Pop().Dispose();
        _preloaders.Peek().OnEnable();
        Show();
    }

    private void Show()
    {
        if (_screen is not { } screen)
            return;
        var preloader = _preloaders.Peek();
        (screen.Look, screen.ElementVisible) = (preloader.Look, preloader.ElementVisible);
        (screen.IsProgressShown, screen.Text, screen.Progress) = (_bar.IsShown, _bar.TextKey, _progress);
    }
}
