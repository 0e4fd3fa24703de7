/*
 * Holds at most one screen in _currentView, which UILayer.NewView sets through OnNewView and the
 * closing of that screen clears through OnViewDisposed.
 */
namespace Core.Client.UI.Layers;

/// <summary>A layer with one screen, which the next one replaces.</summary>
public sealed class SingleViewLayer(LayerInfo info) : UILayer(info)
{
    private IViewModel? _currentView;

    public override bool IsEmpty => _currentView is null;

    public override bool IsVisible => _currentView is { IsShown: true };

    public override void SetFocus(bool isFocused)
    {
        if (_currentView is not null)
            _currentView.IsFocused = isFocused;
    }

    public override void Reset()
    {
        var closed = _currentView;
        // Cleared before closing: the disposal calls OnViewDisposed, which must not find the
        // screen here and reset the layer again.
        _currentView = null;
        Close(closed);
    }

    protected override void OnNewView(IViewModel viewModel)
    {
        Reset();
        _currentView = viewModel;
    }

    protected override void OnViewDisposed(IViewModel viewModel)
    {
        if (_currentView == viewModel)
            Reset();
    }
}
