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
        // Gains fly to the counter of the lobby only; prices elsewhere are compared with all that one has.
        if (Has(TopControlsState.BackButton | TopControlsState.SoftCurrencyPanel))
            visualProfile.UpdateResourceNow(ResourceType.Krobles);
        // The focus moves with it, and whoever gets it may want another state.
        bar.IsVisible = Has(TopControlsState.Visible);

        bool Has(TopControlsState part) => (state & part) == part;
    }

    public void Dispose()
    {
        var bar = _topControls;
        ResetTopControls();
        _compositeDisposable.Dispose();
        if (bar is { IsInitialized: true })
            bar.Dispose();
    }

    /// <summary>Rooms close all screens when they end, this one as well.</summary>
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
