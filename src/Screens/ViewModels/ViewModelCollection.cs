/*
 * Mirrors a ModelCollection as an observable list of view-models. Bind, which the constructor also
 * calls, subscribes to the model list and copies its content; afterwards ModelCollectionChanged
 * applies additions, removals and resets. AddViewModel pairs each new view-model with a
 * ViewModelLink, which initializes and disposes it as the model's IsInitialized changes. These
 * updates run inside WithoutSync, whose flag makes ModelCollectionChanged drop, not queue, the
 * changes that arrive meanwhile.
 */
using System.Collections.ObjectModel;
using System.Collections.Specialized;
using Core.Reflection;
using Core.Rx;

namespace Core.Client.UI;

/// <summary>The view-models of a list of models, in the order in which the models were added. Each is initialized together with its model.</summary>
public class ViewModelCollection<TViewModel, TModel> : ObservableCollection<TViewModel>
    where TViewModel : class, IViewModel<TViewModel, TModel>
    where TModel : class, IModel<TModel>
{
    /// <summary>
    /// Filled by AddViewModel. Whatever takes a view-model out of the list must also dispose its
    /// link, or the link would go on reacting to the model.
    /// </summary>
    private readonly Dictionary<TViewModel, ViewModelLink> _links = [];
    private readonly IViewFactory _viewFactory;
    private ModelCollection<TModel>? _models;
    private bool _syncDisabled;

    public ViewModelCollection(ModelCollection<TModel>? models, IViewFactory viewFactory)
    {
        ArgumentNullException.ThrowIfNull(viewFactory);
        _viewFactory = viewFactory;
        Bind(models);
    }

    /// <summary>Follows this list of models instead of the previous one.</summary>
    public void Bind(ModelCollection<TModel>? models)
    {
        // Runs for null too, so Bind(null) leaves an empty list that follows nothing.
        Unbind();
        if (models is null)
            return;
        _models = models;
        WithoutSync(() =>
        {
            models.CollectionChanged += ModelCollectionChanged;
            FetchFromModels();
        });
    }

    public void Unbind() => WithoutSync(() =>
    {
        if (_models is not null)
            _models.CollectionChanged -= ModelCollectionChanged;
        _models = null;
        Clear();
    });

    protected override void ClearItems()
    {
        // No LINQ, for the same reason as in ModelCollection.
        var initialized = new List<TViewModel>(Count);
        // Collected before the base call empties the list. The links are disposed before the
        // view-models, so that none reacts to their disposal. With three view-models, two of them
        // initialized, three links but only two view-models are disposed.
        foreach (var viewModel in this)
        {
            if (viewModel.IsInitialized)
                initialized.Add(viewModel);
        }
        base.ClearItems();
        foreach (var link in _links.Values)
            link.Dispose();
        _links.Clear();
        foreach (var viewModel in initialized)
            viewModel.Dispose();
    }

    private void FetchFromModels()
    {
        Clear();
        foreach (var model in _models!)
            AddViewModel(model);
    }

    /// <summary>Updates the view-models, but ignores changes of the list that view-models make while they are created or disposed.</summary>
    private void ModelCollectionChanged(object? sender, NotifyCollectionChangedEventArgs args)
    {
        if (_syncDisabled)
            return;
        WithoutSync(() =>
        {
            switch (args.Action)
            {
                case NotifyCollectionChangedAction.Add:
                    foreach (TModel model in args.NewItems!)
                        AddViewModel(model);
                    break;
                case NotifyCollectionChangedAction.Remove:
                    foreach (TModel model in args.OldItems!)
                        RemoveViewModel(model);
                    break;
                case NotifyCollectionChangedAction.Reset:
                    FetchFromModels();
                    break;
            }
        });
    }

    private void AddViewModel(TModel model)
    {
        var viewModel = _viewFactory.CreateView<TViewModel, TModel>(model)
            ?? throw new InvalidOperationException($"Unable to create view model for {model.GetTypeName()}");
        // The link initializes the view-model at once if the model is initialized, so observers of
        // the list then receive an initialized view-model.
        _links.Add(viewModel, new ViewModelLink(model, viewModel));
        Add(viewModel);
    }

    private void RemoveViewModel(TModel model)
    {
        var viewModel = this.FirstOrDefault(viewModel => Equals(viewModel.Model, model))
            ?? throw new InvalidOperationException($"Unable to remove viewmodel for {model.GetTypeName()}");
        // The link goes first, so that it does not react to the disposal below.
        if (_links.Remove(viewModel, out var link))
            link.Dispose();
        if (viewModel.IsInitialized)
            viewModel.Dispose();
        Remove(viewModel);
    }

    private void WithoutSync(Action change)
    {
        // This is a flag, not a counter: a nested call would clear it while the outer change is
        // still running. Bind lets Unbind finish before it makes its own call.
        _syncDisabled = true;
        try
        {
            change();
        }
        finally
        {
            _syncDisabled = false;
        }
    }

    /// <summary>Initializes and disposes a view-model together with its model, until someone else disposes the view-model.</summary>
    private sealed class ViewModelLink : IDisposable
    {
        private readonly TViewModel _viewModel;
        private readonly IDisposable _modelLink;
        private IDisposable? _viewModelLink;

        public ViewModelLink(TModel model, TViewModel viewModel)
        {
            _viewModel = viewModel;
            _modelLink = model.When(model => model.IsInitialized).Subscribe(ModelInitChange);
            // The subscription reports only later changes, so a model that is already initialized
            // is handled here.
            if (model.IsInitialized)
                ModelInitChange(true);
        }

        public void Dispose()
        {
            _modelLink.Dispose();
            _viewModelLink?.Dispose();
        }

        private void ModelInitChange(bool isInitialized)
        {
            // Stops watching DisposeCommand before the view-model is disposed below. Otherwise
            // that disposal would end the whole link, and the view-model would not be initialized
            // again with its model.
            _viewModelLink?.Dispose();
            _viewModelLink = null;
            if (isInitialized)
            {
                _viewModel.Initialize();
                // Disposal by someone else ends both subscriptions, so a later initialization of
                // the model leaves this view-model alone.
                _viewModelLink = _viewModel.DisposeCommand.Subscribe(_ => Dispose());
            }
            else if (_viewModel.IsInitialized)
            {
                _viewModel.Dispose();
            }
        }
    }
}
