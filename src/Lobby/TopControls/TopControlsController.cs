using Client.Widgets.Scoring;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;

namespace Lobby.TopControls;

public sealed class TopControlsController(IUIManager uiManager, IVisualUserProfile visualProfile) : ITopControlsController, IDisposable
{
    private readonly ICompositeDisposable _compositeDisposable = RxExtensions.CreateCompositeDisposable();
    private TopControlsContainerModel? _topControls;

    public TopControlsState State { get; private set; }

    public void SetState(TopControlsState state)
    {
        State = state;
        if (GetTopControls() is not { } bar)
            return;
        bar.ShowBackButton = Has(TopControlsState.BackButton);
        bar.ShowSoftCurrenciesPanel = Has(TopControlsState.SoftCurrencyPanel);
        bar.ShowHardCurrenciesPanel = Has(TopControlsState.HardCurrencyPanel);
        bar.ShowSettingsButton = Has(TopControlsState.SettingsButton);
        // New krobles only fly to the counter in the lobby. Other screens must show the full amount, which players compare with prices.
        if (Has(TopControlsState.BackButton | TopControlsState.SoftCurrencyPanel))
            visualProfile.UpdateResourceNow(ResourceType.Krobles);
        // Set last, since it moves the focus, and the screen that gets it may set another state.
        bar.IsVisible = Has(TopControlsState.Visible);

        bool Has(TopControlsState flag) => (state & flag) == flag;
    }

    public void Dispose()
    {
        var bar = _topControls;
        ResetTopControls();
        _compositeDisposable.Dispose();
        if (bar is { IsInitialized: true })
            bar.Dispose();
    }

    /// <summary>Opens the bar if necessary. Rooms close it together with all other screens when they end.</summary>
    private TopControlsContainerModel? GetTopControls()
    {
        if (_topControls is not null || uiManager.ShowView<TopControlsContainerViewModel, TopControlsContainerModel>() is not { } opened)
            return _topControls;
        _topControls = opened;
        opened.When(bar => bar.IsInitialized).Where(static isInitialized => !isInitialized).Subscribe(_ => ResetTopControls())
            .AddTo(_compositeDisposable);
        return opened;
    }

    private void ResetTopControls()
    {
        State = TopControlsState.None;
        _compositeDisposable.Clear();
        _topControls = null;
    }
}
