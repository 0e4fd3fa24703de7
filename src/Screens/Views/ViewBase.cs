/*
 * Ties a screen's scene object to the life of its view-model. Constructor receives the
 * dependencies and sets ViewModel, whose setter subscribes to IsInitialized. When that becomes
 * true, ViewModelInitializationHandler calls Initialize, which connects the bindings and follows
 * IsShown; when it becomes false, DisposeInternal undoes this and Dispose hides or destroys the
 * object. A hidden view can be injected again with another view-model.
 */
using Core.Client.UI;
using Core.Logging;
using Core.Reflection;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Ui;
using Microsoft.Extensions.Logging;

namespace Core.Client.Vellum.UI;

/// <summary>The root component of a screen, which is shown, hidden and closed together with its view-model.</summary>
public abstract class ViewBase<TViewModel> : UITankoBase, IViewFor<TViewModel>
    where TViewModel : class, IViewModel<TViewModel>
{
    private ViewData? _viewData;
    private IDisposable? _initializeSubscription;
    private TViewModel? _viewModel;

    public TViewModel? ViewModel
    {
        get => _viewModel;
        private set
        {
            if (_viewModel == value)
                return;
            // The handler below compares the view-model's state with this flag, so it must be
            // false for an initialized view-model to start the view.
            IsInitialized = false;
            _initializeSubscription?.Dispose();
            _initializeSubscription = null;
            _viewModel = value;
            if (value is null)
                return;
            _initializeSubscription = value.When(viewModel => viewModel.IsInitialized).Subscribe(ViewModelInitializationHandler);
            ViewModelInitializationHandler(value.IsInitialized);
        }
    }

    /// <summary>Cleared when the view-model is disposed.</summary>
    protected ICompositeDisposable CompositeDisposable { get; private set; } = null!;

    protected IRxFacade RxFacade { get; private set; } = null!;

    protected ILogger Log { get; private set; } = null!;

    protected bool IsInitialized { get; private set; }

    [TankoInject]
    public void Constructor(ViewData data, IRxFacade rxFacade, TViewModel viewModel, ILogger logger)
    {
        // A view that is injected again keeps its first facade, composite and log.
        if (RxFacade is null)
        {
            RxFacade = rxFacade;
            CompositeDisposable = rxFacade.CreateCompositeDisposable();
            Log = logger;
        }
        // Must be set before ViewModel, whose setter may run Initialize at once and then needs
        // ConnectBindings.
        _viewData = data;
        ViewModel = viewModel;
        Log.Info($"Type: {this.GetTypeName()} is injected.");
    }

    public void Initialize()
    {
        if (IsInitialized)
            return;
        // Set before the steps below, so that a nested call returns at the check above.
        IsInitialized = true;
        OnInitialize();
        _viewData?.ConnectBindings?.Invoke(this);
        ViewModel!.GetModel().Closing += Hide;
        ViewModel!.When(viewModel => viewModel.IsShown).Subscribe(SetActive).AddTo(CompositeDisposable);
        // The subscription only reports changes, but the view-model may have been shown while it was initializing.
        if (ViewModel!.IsShown)
            SetActive(true);
    }

    public void SetActive(bool isActive)
    {
        // Only a change from active to inactive leaves an afterimage. If Closing has already
        // hidden the view, the SetActive(false) in Dispose finds it inactive and adds no second
        // one.
        if (!isActive && SceneObject is { IsActive: true } closing)
            Afterimage.LeaveBehind(closing);
        SceneObject?.SetActive(isActive);
    }

    public object? GetViewModel() => ViewModel;

    public string GetViewModelTypeName() => typeof(TViewModel).FullName!;

    /// <summary>Hides the view for reuse, or destroys it.</summary>
    public void Dispose()
    {
        if (_viewData is { HideOnDispose: true })
            SetActive(false);
        else
            SceneObject?.Destroy();
        GC.SuppressFinalize(this);
    }

    protected virtual void OnInitialize()
    {
    }

    protected virtual void OnDispose()
    {
    }

    protected override void OnDestroy()
    {
        // Comes first because it still needs the view data and the view-model. It does nothing if
        // the handler has already run it before destroying the object. Setting ViewModel to null
        // then ends the subscription to IsInitialized.
        DisposeInternal();
        _viewData = null;
        ViewModel = null;
        CompositeDisposable?.Dispose();
    }

    private void Hide() => SetActive(false);

    private void ViewModelInitializationHandler(bool isInitialized)
    {
        if (isInitialized == IsInitialized)
            return;
        if (isInitialized)
        {
            Initialize();
            return;
        }
        // Dispose alone does not disconnect a view that is only hidden, so the cleanup has to run
        // here.
        DisposeInternal();
        Dispose();
    }

    private void DisposeInternal()
    {
        if (!IsInitialized)
            return;
        IsInitialized = false;
        if (ViewModel?.GetModel() is { } model)
            model.Closing -= Hide;
        _viewData?.DisconnectBindings?.Invoke(this);
        // Cleared, not disposed, so that the next Initialize can add subscriptions again.
        // OnDispose runs after the bindings and subscriptions are gone.
        CompositeDisposable.Clear();
        OnDispose();
    }
}

/// <summary>The view of a screen that needs no code besides its view file.</summary>
public sealed class View<TViewModel> : ViewBase<TViewModel>
    where TViewModel : class, IViewModel<TViewModel>;
