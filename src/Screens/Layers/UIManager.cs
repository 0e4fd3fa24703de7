/*
 * Opens screens through the view factory, places each on the layer that its LayerInfo names, and
 * gives the focus to the topmost visible layer that takes part in the layer logic. Public calls
 * run inside Change, which lets UpdateCurrentFocus work only when the outermost change has ended.
 * Between such calls, FollowVisibility starts the same update when a screen hides, reappears or
 * closes. An opening that fails is logged and rolled back, and ShowView then returns null instead
 * of throwing. Layers and counters are shared without locks, so calls must not run concurrently.
 */
using System.ComponentModel;
using Core.Client.UI.Layers;
using Core.Logging;
using Core.Rx;
using Microsoft.Extensions.Logging;

namespace Core.Client.UI;

public sealed class UIManager(IViewFactory viewFactory, ILogger log) : IUIManager
{
    private readonly Dictionary<string, UILayer> _layers = [];

    // From top to bottom.
    private List<UILayer> _orderedLayers = [];
    /// <summary>
    /// The number of changes in progress, which can be nested; above zero, focus updates are put
    /// off.
    /// </summary>
    private int _changes;
    /// <summary>
    /// Numbers the focus updates, so that a running one notices when a nested one has overtaken it.
    /// </summary>
    private int _focusUpdates;

    private IEnumerable<UILayer> Used => _orderedLayers.Where(static layer => layer is { IgnoreLayersLogic: false, IsEmpty: false });

    public TModel? ShowView<TViewModel, TModel>()
        where TViewModel : class, IViewModel<TViewModel, TModel>
        where TModel : class, IModel => ShowViewInternal<TViewModel>()?.Model;

    public void ShowView<TViewModel>()
        where TViewModel : class, IViewModel => ShowViewInternal<TViewModel>();

    public void ToMainView() => Change(() =>
    {
        // A snapshot, because closing screens empties layers and would change which one counts as
        // the lowest.
        var layers = Used.ToArray();
        foreach (var layer in layers)
        {
            // Only the lowest used layer keeps a screen: without a main screen, its stack [A, B,
            // C] shrinks to [A], and a single-view layer there is left alone.
            var kept = layer == layers[^1] ? 1 : 0;
            if (layer is StackLayer stack)
            {
                while (stack.Count > kept && !stack.IsMainOnTop)
                    stack.Pop();
            }
            else if (kept == 0)
            {
                layer.Reset();
            }
        }
    });

    public void CloseLastView() => Change(() =>
    {
        var layer = Used.FirstOrDefault();
        if (layer is StackLayer stack)
            stack.Pop();
        else
            layer?.Reset();
    });

    public void ResetLayers() => Change(() =>
    {
        foreach (var layer in _layers.Values.OrderByDescending(static layer => layer.IsVisible).ToArray())
            layer.Reset();
    });

    private TViewModel? ShowViewInternal<TViewModel>()
        where TViewModel : class, IViewModel
    {
        IModel? opened = null;
        try
        {
            var viewModel = viewFactory.CreateView<TViewModel>() ?? throw new InvalidOperationException("Trying to show disposed view!");
            if (viewModel.GetModel().IsInitialized)
                throw new InvalidOperationException("UI Model is not supposed to be initialized!");
            // Set only after the check, so that RollBack can't close a screen that was already
            // open before this call.
            opened = viewModel.GetModel();
            Change(() =>
            {
                GetLayer(viewModel.Layer!).NewView(viewModel);
                FollowVisibility(viewModel);
            });
            return viewModel;
        }
        catch (Exception error)
        {
            log.Error("Unable to show view!", error);
            RollBack(opened);
            return null;
        }
    }

    /// <summary>Updates the focus when a screen closes, hides itself or shows itself again.</summary>
    private void FollowVisibility(IViewModel viewModel)
    {
        var (model, isClosing) = (viewModel.GetModel(), false);
        model.Closing += OnClosing;
        viewModel.PropertyChanged += OnChanged;
        // View-models may be reused, so the handlers are removed on closing; otherwise each
        // opening would add another pair.
        viewModel.DisposeCommand.Subscribe(_ =>
        {
            model.Closing -= OnClosing;
            viewModel.PropertyChanged -= OnChanged;
            UpdateCurrentFocus();
        });

        // A closing screen is hidden before it leaves its layer: the focus must not pass through the screens below it meanwhile.
        void OnClosing() => isClosing = true;

        void OnChanged(object? sender, PropertyChangedEventArgs change)
        {
            if (change.PropertyName == nameof(IViewModel.IsShown) && !isClosing)
                UpdateCurrentFocus();
        }
    }

    /// <summary>Closes a screen that failed to open. Its model would stay initialized, and a reused screen could never open again.</summary>
    private void RollBack(IModel? opened)
    {
        if (opened is not { IsInitialized: true })
            return;
        try
        {
            // Runs as a change, so that the focus is settled even if the failure came before
            // FollowVisibility had subscribed.
            Change(opened.Dispose);
        }
        catch (Exception error)
        {
            log.Error("Unable to close a view that was not shown!", error);
        }
    }

    private UILayer GetLayer(LayerInfo info)
    {
        if (_layers.TryGetValue(info.Code, out var layer))
            return layer;
        // The first screen with a code fixes the order and the focus behaviour of its layer; a
        // later LayerInfo with the same code has no effect on them.
        layer = info.Code.StartsWith("stack", StringComparison.OrdinalIgnoreCase) ? new StackLayer(info) : new SingleViewLayer(info);
        _layers.Add(info.Code, layer);
        // Builds a new list instead of sorting in place, so that an enumeration of the old one can
        // go on.
        _orderedLayers = [.. _layers.Values.OrderByDescending(static layer => layer.Order)];
        return layer;
    }

    /// <summary>Updates the focus only once, after the whole change: screens that get the focus may open further ones.</summary>
    private void Change(Action change)
    {
        _changes++;
        try
        {
            change();
        }
        finally
        {
            // Lowered before the update, which would otherwise return at once. If opening a screen
            // opens a second one, the count goes 1, 2, 1, 0, and only the last step updates the
            // focus.
            _changes--;
            UpdateCurrentFocus();
        }
    }

    private void UpdateCurrentFocus()
    {
        if (_changes > 0)
            return;
        // If this is update 5 and a screen opens another while losing the focus, update 6 runs
        // inside it. Update 5 then stops, because its choice of layer is outdated.
        var update = ++_focusUpdates;
        var layers = _orderedLayers.Where(static layer => !layer.IgnoreLayersLogic).ToArray();
        var focused = layers.FirstOrDefault(static layer => layer.IsVisible);
        foreach (var layer in layers)
        {
            if (layer != focused)
                layer.SetFocus(false);
            // A screen has opened or closed another one when it lost the focus, which has already updated the focus.
            if (update != _focusUpdates)
                return;
        }
        // Comes after the loop, so that the other layers have lost the focus before this one gets
        // it. Null if no screen is visible.
        focused?.SetFocus(true);
    }
}
