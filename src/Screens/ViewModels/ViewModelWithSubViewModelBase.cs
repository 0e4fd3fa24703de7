/*
 * Keeps properties of a view-model filled with sub-view-models that follow the sub-models of its
 * model. BindSubViewModel creates one SubViewModelLink per property and a model listener that
 * hands the current sub-model to the link. Links that get a sub-model before
 * InitializeSubViewModels only create the sub-view-model; from then on, Follow also initializes it
 * and sets the property. DisposeSubViewModels disposes and forgets the links, so the properties
 * must be bound again at the next initialization.
 */
using System.ComponentModel;
using System.Reflection;
using System.Runtime.CompilerServices;
using Core.Client.UI;
using Core.Logging;
using Core.Reactive;
using Core.Reflection;
using Microsoft.Extensions.Logging;

namespace Core.Client.Vellum.UI;

/// <summary>The base of view-models that show parts of their model through sub-view-models.</summary>
/// <example><code>
/// [Observable] public partial BuyButtonViewModel? BuyButton { get; private set; }
///
/// protected override void OnInitialize() => BindSubViewModel(model => model.BuyButton, viewModel => viewModel.BuyButton);
/// </code></example>
public abstract class ViewModelWithSubViewModelBase<TModel, TSelf>(
    TModel model, ISubViewModelFactory subViewModelFactory, ILogger log) : ViewModelBase<TModel, TSelf>(model, log)
    where TModel : class, IModel
    where TSelf : class, IViewModel<TSelf, TModel>
{
    private readonly List<SubViewModelLink> _links = [];
    private bool _isFollowing;

    protected override void InitializeSubViewModels()
    {
        _isFollowing = true;
        foreach (var link in _links)
            link.Initialize();
    }

    protected override void DisposeSubViewModels()
    {
        _isFollowing = false;
        foreach (var link in _links)
            link.Dispose();
        _links.Clear();
    }

    /// <summary>Binds a property to the view-model of a sub-model. To be called during initialization.</summary>
    protected void BindSubViewModel<TSubModel, TSubViewModel>(
        Func<TModel, TSubModel?> modelProperty,
        Func<TSelf, TSubViewModel?> viewModelProperty,
        [CallerArgumentExpression(nameof(modelProperty))] string modelAccessor = "",
        [CallerArgumentExpression(nameof(viewModelProperty))] string viewModelAccessor = "")
        where TSubModel : class, ISubModel
        where TSubViewModel : class, ISubViewModel
    {
        // Only the source text of viewModelProperty is used; the delegate is not called. Both
        // arguments must therefore be written in place as lambdas, because a variable would pass
        // its own name instead of the property access. The property is looked up on TSelf but set
        // on this object, so TSelf must be the class itself.
        var target = typeof(TSelf).GetPublicProperty(PropertyAccessor<TSelf>.NameOf(viewModelAccessor))!;
        var link = new SubViewModelLink(this, target);
        _links.Add(link);
        AddModelListener(PropertyAccessor<TModel>.NameOf(modelAccessor), () =>
        {
            // Null does not reach the link, which then keeps its sub-view-model until one of its
            // other reasons to dispose it occurs.
            if (modelProperty(Model) is { } subModel)
                link.Follow(subModel);
        });
    }

    /// <summary>
    /// The nested link class needs this method, because a primary constructor parameter is not a
    /// member that it could reach through its owner.
    /// </summary>
    private ISubViewModel CreateSubViewModel(ISubModel subModel) => subViewModelFactory.CreateSubViewModel(subModel);

    /// <summary>Holds the sub-view-model of one property. It is disposed with its sub-model, with its owner, or when it is replaced.</summary>
    private sealed class SubViewModelLink(ViewModelWithSubViewModelBase<TModel, TSelf> owner, PropertyInfo target) : IDisposable
    {
        private ISubModel? _subModel;
        private ISubViewModel? _subViewModel;

        public void Follow(ISubModel subModel)
        {
            // The previous sub-view-model goes first, so the property stays null if the new one
            // can't be created.
            Dispose();
            try
            {
                _subViewModel = owner.CreateSubViewModel(subModel);
            }
            catch (Exception error)
            {
                owner.Log.Error($"Unable to show {subModel.GetTypeName()}!", error);
                return;
            }
            _subModel = subModel;
            _subModel.PropertyChanged += SubModelOnPropertyChanged;
            if (owner._isFollowing)
                Initialize();
        }

        public void Initialize()
        {
            // Returns if there is no sub-view-model or if it is already initialized, so a repeated
            // call changes nothing.
            if (_subViewModel is not { IsInitialized: false } subViewModel)
                return;
            try
            {
                // Initialized before the property is set, so that whoever reads the property finds
                // it initialized.
                subViewModel.Initialize();
                target.SetValue(owner, subViewModel);
            }
            catch (Exception error)
            {
                // Only this part is left out; the rest of the screen stays.
                owner.Log.Error($"Unable to initialize {subViewModel.GetTypeName()}!", error);
                Dispose();
            }
        }

        public void Dispose()
        {
            if (_subModel is null || _subViewModel is not { } subViewModel)
                return;
            // The handler and both fields are cleared before anything else is told, so a nested
            // call returns at the first check.
            _subModel.PropertyChanged -= SubModelOnPropertyChanged;
            (_subModel, _subViewModel) = (null, null);
            if (!subViewModel.IsInitialized)
                return;
            // Emptied before the disposal, so that the property does not expose a disposed
            // sub-view-model.
            target.SetValue(owner, null);
            subViewModel.Dispose();
        }

        private void SubModelOnPropertyChanged(object? sender, PropertyChangedEventArgs args)
        {
            if (args.PropertyName == nameof(IModel.IsInitialized) && _subModel is { IsInitialized: false })
                Dispose();
        }
    }
}
