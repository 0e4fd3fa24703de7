/*
 * Checks when GamePreloader shows and hides the loading screen, and what the screen contains. The
 * test class is the UI manager, so it creates the loading model on request and keeps the latest
 * one for the assertions. Hiding depends on time, which passes only when a test updates the
 * coroutine manager.
 */
using Client.App;
using Core.Client.UI;
using Core.Coroutines;
using Game.Common.Definitions.Models.GameModes;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Events;

namespace Client.Tests.App;

public sealed class PreloaderTests : IUIManager
{
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly GamePreloader _preloader;
    private LoadingModel? _screen;

    public PreloaderTests()
    {
        // The event system is static, so each test points it to a bus on its own coroutine
        // manager.
        GameEventSystemExtensions.Initialize(() => new GameEventBus(_coroutines));
        _preloader = new GamePreloader(new Lazy<IUIManager>(this), _coroutines);
    }

    [Fact]
    public void TheLoadingScreenIsPlainUntilItIsEnabledForTheFirstTime()
    {
        _preloader.ShowAtLaunch();
        _preloader.SetProgressView(true, "LOADING_MESSAGE");
        Assert.True(_preloader.IsVisible);
        // Even an explicit request to show the progress has no visible effect before the first
        // Enable.
        Assert.Equal(PreloaderElementVisible.None, _screen!.ElementVisible);
        _preloader.Enable();
        // HasFlag with two combined flags is true only if both are set.
        Assert.True(_screen.ElementVisible.HasFlag(PreloaderElementVisible.LogoGame | PreloaderElementVisible.Progress));
    }

    [Fact]
    public void TheLoadingScreenStaysVisibleForAMinimumTime()
    {
        _preloader.Enable();
        _preloader.SetProgress(0.5f);
        _preloader.SetProgress(0.3f);
        // Progress never goes back while the screen is shown, so 0.3 after 0.5 is ignored.
        Assert.Equal(0.5f, _screen!.Progress);
        _preloader.Disable();
        Assert.True(_preloader.IsVisible);
        _coroutines.Update(0.1f);
        // Enabling the screen again resets the progress, and it stays visible.
        _preloader.SetProgressView(true, "LOADING_MESSAGE");
        _preloader.Enable();
        Assert.Equal((false, 0f), (_screen.IsProgressShown, _screen.Progress));
        // Long enough for the hiding begun by the first Disable, which the second Enable must have
        // cancelled.
        _coroutines.Update(2f);
        Assert.True(_screen.IsInitialized);
        _preloader.Disable();
        _coroutines.Update(1f);
        Assert.False(_preloader.IsVisible);
        Assert.False(_screen.IsInitialized);
    }

    [Fact]
    public void TheHintForNewPlayersStaysUntilTheirMatchStarts()
    {
        _preloader.Enable();
        var isEntered = false;
        // With this controller the callback runs during the call, and the hint stays at "2/5"
        // through one Disable.
        _preloader.PushPreloader(new PreloaderBattleNewbieController(GameModeCode.BattleNewbieLocation1), () => isEntered = true, updateViewOnError: false);
        Assert.True(isEntered);
        Assert.Equal("2/5", _screen!.Look.HintNumber);
        // Entering the queue hides the usual loading screen.
        Leave();
        Assert.True(_preloader.IsVisible);

        // All screens close when the next room is joined.
        _screen.Dispose();
        // Opens a new model, as the old one is disposed. The hint must be carried over to it.
        _preloader.Enable();
        Assert.Equal("2/5", _screen.Look.HintNumber);
        // The second departure ends the hint, so the next Enable shows a usual screen without a
        // number.
        Leave();
        Assert.False(_preloader.IsVisible);
        _preloader.Enable();
        Assert.Equal("", _screen.Look.HintNumber);
    }

    /// <summary>
    /// Replaces the field on each call, so assertions see the screen that is currently open.
    /// </summary>
    TModel? IUIManager.ShowView<TViewModel, TModel>()
        where TModel : class
    {
        _screen = new LoadingModel(NullLogger.Instance);
        _screen.Initialize();
        return _screen as TModel;
    }

    void IUIManager.ShowView<TViewModel>()
    {
    }

    void IUIManager.ToMainView()
    {
    }

    void IUIManager.CloseLastView()
    {
    }

    void IUIManager.ResetLayers()
    {
    }

    private void Leave()
    {
        _preloader.Disable();
        // Two seconds exceed the minimum time, so the screen has really closed unless something
        // keeps it open.
        _coroutines.Update(2f);
    }
}
