/*
 * Keeps open screens in a list whose last entry is the top one. OnNewView hides the screen it
 * covers, and Reveal refreshes and shows it once those above are gone. Screens leave the list
 * before they are closed, so that OnViewDisposed, which their disposal calls, finds nothing left
 * to do.
 */
namespace Core.Client.UI.Layers;

/// <summary>A layer that shows its last screen. Earlier ones come back when those above them close.</summary>
public sealed class StackLayer(LayerInfo info) : UILayer(info)
{
    private readonly List<IViewModel> _views = [];

    public override bool IsEmpty => _views.Count == 0;

    public override bool IsVisible => _views is [.., { IsShown: true }];

    public int Count => _views.Count;

    public bool IsMainOnTop => _views is [.., IMainScreen];

    /// <summary>Closes the topmost screen and shows the one below it again.</summary>
    public void Pop()
    {
        if (_views is not [.., var closed])
            return;
        _views.RemoveAt(_views.Count - 1);
        try
        {
            Close(closed);
        }
        finally
        {
            // The screen below is still hidden and would stay so if closing the top one threw.
            Reveal();
        }
    }

    public override void SetFocus(bool isFocused)
    {
        // An index loop tolerates screens that open or close others when their focus changes,
        // which alters the list meanwhile.
        for (var i = 0; i < _views.Count; i++)
            _views[i].IsFocused = isFocused && i == _views.Count - 1;
    }

    public override void Reset()
    {
        var closed = _views.ToArray();
        // Emptied first, so that no covered screen is revealed while all of them close.
        _views.Clear();
        foreach (var viewModel in closed.Reverse())
            Close(viewModel);
    }

    protected override void OnNewView(IViewModel viewModel)
    {
        var covered = _views.LastOrDefault();
        _views.Add(viewModel);
        if (covered is not null)
            covered.IsShown = false;
    }

    protected override void OnViewDisposed(IViewModel viewModel)
    {
        // Checked before the removal: if B closes in [A, B, C], C stays on top and A must stay
        // hidden.
        var isTop = _views.LastOrDefault() == viewModel;
        if (!_views.Remove(viewModel))
            return;
        Close(viewModel);
        if (isTop)
            Reveal();
    }

    private void Reveal()
    {
        if (_views is not [.., var revealed])
            return;
        // Refreshed while still hidden, so that it doesn't appear with outdated content.
        revealed.GetModel().Refresh();
        revealed.IsShown = true;
    }
}
