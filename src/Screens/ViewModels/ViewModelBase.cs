using System.ComponentModel;
using System.Runtime.CompilerServices;
using Core.Client.UI;
using Core.Client.UI.Layers;
using Core.Logging;
using Core.Reactive;
using Core.Reflection;
using Core.Rx;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging;

namespace Core.Client.Vellum.UI;

/// <summary>The base of view-models.</summary>
/// <example><code>
/// public sealed partial class ProfileViewModel(ProfileModel model, ILocalizer localizer, ILogger log)
///     : ViewModelBase&lt;ProfileModel, ProfileViewModel&gt;(model, log)
/// {
///     public string Greeting => localizer.Localize("HELLO") + Model.Name;
/// }
/// </code>
/// A change of the name also notifies of the greeting, because the build finds out what getters read.</example>
public abstract partial class ViewModelBase<TModel, TSelf>(TModel model, ILogger log) : ReactiveObject<TSelf>, IViewModel<TSelf, TModel>
    where TModel : class, IModel
    where TSelf : class, IViewModel<TSelf, TModel>
{
    // Listeners by model property, in the order in which they were added.
    private readonly Dictionary<string, List<Action>> _listeners = [];
    private Dictionary<string, List<PropertyChangedEventArgs>>? _ownReads;
    private ISubject<IViewModel> _disposeCommand = null!;
    private bool _isDisposing;

    public TModel Model { get; } = model;

    [Observable] public partial bool IsInitialized { get; private set; }

    [Observable] public partial bool IsShown { get; set; }

    [Observable] public partial bool IsFocused { get; set; }

    public LayerInfo? Layer { get; private set; }

    public IObservable<IViewModel> DisposeCommand => _disposeCommand;

    protected ILogger Log { get; } = log;

    public IModel GetModel() => Model;

    public void SetLayer(LayerInfo layerInfo) =>
        Layer = Layer is null ? layerInfo : throw new InvalidOperationException();

    /// <summary>Initializes the view-model. It counts as initialized even if this throws, so that it can be disposed.</summary>
    public void Initialize()
    {
        if (IsInitialized)
        {
            Log.Warn(Describe("is already initialized."));
            return;
        }

        Log.Trace(Describe("is initializing..."));
        try
        {
            _disposeCommand = RxExtensions.CreateSubject<IViewModel>();
            Model.PropertyChanged += ModelOnPropertyChanged;
            FollowReads();
            OnInitialize();
            InitializeSubViewModels();
        }
        finally
        {
            IsInitialized = true;
            Log.Trace(Describe("is initialized."));
        }
    }

    public void Dispose()
    {
        if (!IsInitialized)
        {
            Log.Warn(Describe("is already disposed."));
            return;
        }
        // Those who are notified of the disposal may close the whole screen, which disposes this view-model again.
        if (_isDisposing)
            return;

        _isDisposing = true;
        Log.Trace(Describe("is disposing..."));
        try
        {
            IsShown = false;
            IsFocused = false;
            _listeners.Clear();
            if (_ownReads is not null)
                PropertyChanged -= SelfOnPropertyChanged;
            _ownReads = null;
            Model.PropertyChanged -= ModelOnPropertyChanged;
            DisposeSubViewModels();
            OnDispose();
        }
        finally
        {
            AnnounceEnd();
        }
        GC.SuppressFinalize(this);
    }

    protected virtual void OnInitialize()
    {
    }

    protected virtual void OnVisibilityChanged(bool isShown)
    {
    }

    protected virtual void OnFocusedChanged(bool isFocused)
    {
    }

    protected virtual void OnDispose()
    {
    }

    protected virtual void InitializeSubViewModels()
    {
    }

    protected virtual void DisposeSubViewModels()
    {
    }

    /// <summary>Subscribes to the properties that computed properties read. The override is generated.</summary>
    protected virtual void FollowReads()
    {
    }

    /// <summary>Closes the screen by disposing its model. Does nothing if it is already closed, for example after a second click.</summary>
    protected void CloseScreen()
    {
        if (Model.IsInitialized)
            Model.Dispose();
    }

    protected void FollowModel(string modelProperty, string property) => GetListeners(modelProperty).Add(CreateNotification(property));

    protected void FollowSelf(string read, string property)
    {
        if (_ownReads is null)
        {
            _ownReads = [];
            PropertyChanged += SelfOnPropertyChanged;
        }
        if (!_ownReads.TryGetValue(read, out var readers))
            _ownReads.Add(read, readers = []);
        readers.Add(new PropertyChangedEventArgs(property));
    }

    /// <summary>Notifies of a view-model property now and whenever a model property changes. To be called during initialization.</summary>
    protected void WatchModelProperty<TModelProperty, TViewModelProperty>(
        Func<TModel, TModelProperty> modelProperty,
        Func<TSelf, TViewModelProperty> viewModelProperty,
        [CallerArgumentExpression(nameof(modelProperty))] string modelAccessor = "",
        [CallerArgumentExpression(nameof(viewModelProperty))] string viewModelAccessor = "")
    {
        AddModelListener(PropertyAccessor<TModel>.NameOf(modelAccessor), CreateNotification(PropertyAccessor<TSelf>.NameOf(viewModelAccessor)));
    }

    private protected void AddModelListener(string modelProperty, Action listener)
    {
        GetListeners(modelProperty).Add(listener);
        listener();
    }

    /// <summary>Creates the event arguments only once, because some properties change in every tick of a match.</summary>
    private Action CreateNotification(string property)
    {
        var args = new PropertyChangedEventArgs(property);
        return () => OnPropertyChanged(args);
    }

    private List<Action> GetListeners(string modelProperty)
    {
        if (!_listeners.TryGetValue(modelProperty, out var listeners))
            _listeners.Add(modelProperty, listeners = []);
        return listeners;
    }

    partial void OnIsShownChanged(bool oldValue, bool newValue) => OnVisibilityChanged(newValue);

    partial void OnIsFocusedChanged(bool oldValue, bool newValue) => OnFocusedChanged(newValue);

    private void ModelOnPropertyChanged(object? sender, PropertyChangedEventArgs args)
    {
        if (!_listeners.TryGetValue(args.PropertyName!, out var listeners))
            return;
        for (var i = 0; i < listeners.Count; i++)
            listeners[i]();
    }

    private void SelfOnPropertyChanged(object? sender, PropertyChangedEventArgs args)
    {
        if (_ownReads?.TryGetValue(args.PropertyName!, out var readers) is not true)
            return;
        foreach (var reader in readers)
            OnPropertyChanged(reader);
    }

    /// <summary>Reports the end to subscribers, even if the disposal has failed: otherwise the layer would keep a dead screen on top.</summary>
    private void AnnounceEnd()
    {
        try
        {
            _disposeCommand.OnNext(this);
            _disposeCommand.Dispose();
        }
        finally
        {
            _isDisposing = false;
            IsInitialized = false;
            Log.Trace(Describe("is disposed."));
        }
    }

    private string Describe(string state) => $"ViewModel: \"{this.GetTypeName()}\" {state}";
}
