/*
 * Drives the loading screen from a stack of looks, of which the top one is shown. Enable opens the
 * screen and Disable closes it, if need be with a delayed coroutine that the next Enable cancels.
 * UpdateLook drops looks that are used up and counts a use of the next one, while Show copies the
 * look, text and progress into the screen's model. This state is kept here, so it can change while
 * no screen is open.
 */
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
    // Prevents flickering.
    private static readonly TimeSpan MinTime = TimeSpan.FromSeconds(1);

    private readonly Lazy<IUIManager> _uiManager;
    private readonly ICoroutineManager _coroutineManager;
    /// <summary>
    /// Limits KillCoroutines to the pending Hide of this class.
    /// </summary>
    private readonly ulong _coroutineTag;
    private readonly ISubject<bool> _states = RxExtensions.CreateSubject<bool>();
    private readonly Stack<IPreloaderController> _preloaders = [];
    private LoadingModel? _screen;
    private float _progress;
    private (bool IsShown, string TextKey) _bar = (false, "");
    private DateTime _enableTime;

    public GamePreloader(Lazy<IUIManager> uiManager, ICoroutineManager coroutineManager)
    {
        _uiManager = uiManager;
        _coroutineManager = coroutineManager;
        _coroutineTag = coroutineManager.NewCoroutineTag();
        // The order matters: the default look lies at the bottom and is never popped, so Peek
        // always finds one. Both load at once, and pushing the static look already counts its only
        // use, so the first Enable removes it.
        PushPreloader(new PreloaderDefaultController(), static () => { }, updateViewOnError: false);
        PushPreloader(new PreloaderStaticController(), static () => { }, updateViewOnError: false);
    }

    /// <summary>
    /// Stays true if the view is closed from elsewhere; only Hide clears it.
    /// </summary>
    public bool IsVisible { get; private set; }

    public IObservable<bool> PreloaderState => _states;

    /// <summary>Shows the plain picture when the program starts, before <see cref="Enable"/> is called for the first time.</summary>
    public void ShowAtLaunch()
    {
        Open();
        Show();
    }

    public void Enable()
    {
        // A Hide still pending from an earlier Disable would close the screen that is enabled now.
        _coroutineManager.KillCoroutines(_coroutineTag);
        // If the screen is already visible, its look stays and counts one more use. Only the plain picture of the launch is replaced.
        if (Open() && _preloaders.Peek() is not PreloaderStaticController)
            _preloaders.Peek().OnEnable();
        else
            UpdateLook();
        _enableTime = PreciseDateTime.Now;
        // Also fills a model that Open has just recreated, since the branch with OnEnable alone
        // doesn't call Show.
        SetProgressView(false, "LOADING_GENERAL_TXT");
        _states.OnNext(true);
    }

    public void Disable()
    {
        // A newbie look starts with 2 uses: pushing it leaves 1, so Disable is ignored; the next
        // Enable leaves 0, and Disable works again.
        if (_preloaders.Peek().IgnoreDisable)
            return;
        _coroutineManager.KillCoroutines(_coroutineTag);
        // Disabled 0.4 s after Enable, the screen stays for another 0.6 s; after 1.2 s the rest is
        // negative and it closes at once.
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
                // The previous look stays until loading is done, and onReady runs when the new one
                // is in place.
                _preloaders.Push(preloader);
                UpdateLook();
                onReady();
            },
            () =>
            {
                // A look that failed never enters the stack, so nothing else here would dispose
                // it.
                preloader.Dispose();
                if (updateViewOnError)
                    UpdateLook();
                onReady();
            });
    }

    /// <summary>
    /// Sets the progress directly, because SetProgress ignores a step back without force.
    /// </summary>
    public void SetProgressView(bool isShown, string textKey)
    {
        (_bar, _progress) = ((isShown, textKey), 0f);
        Show();
    }

    public void SetProgress(float value, bool force = false)
    {
        value = Math.Clamp(value, 0f, 1f);
        // At 0.6, a report of 0.4 or 0.6 is dropped unless forced.
        if (!force && value <= _progress)
            return;
        _progress = value;
        Show();
    }

    /// <summary>Restores the default look; the screen stays open and covers the next start-up.</summary>
    public void Dispose()
    {
        // The object stays in use after this: GameReset calls it on every hard reset.
        while (_preloaders.Count > 1)
            _preloaders.Pop().Dispose();
        _progress = 0f;
        UpdateLook();
    }

    /// <returns>Whether the screen was already visible.</returns>
    private bool Open()
    {
        // The screen closes together with all others when a room is left, so it may have to be opened again.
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
        // The view may have been closed along with the others already.
        if (_screen is { IsInitialized: true })
            _screen.Dispose();
        _screen = null;
        _states.OnNext(false);
    }

    private void UpdateLook()
    {
        // Checked before the use is counted, so a look that spends its last use below is still
        // shown until the next update.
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
        screen.Look = preloader.Look;
        screen.ElementVisible = preloader.ElementVisible;
        screen.IsProgressShown = _bar.IsShown;
        screen.Text = _bar.TextKey;
        screen.Progress = _progress;
    }
}
