/*
 * Builds a screen in a fixed order: view-model, layer, object tree from the view file, view
 * component, injection. The settings, keyed by view-model class, say which template and layer to
 * use. Views of singletons are remembered and returned again while they are alive. The overload
 * with a model makes only a view-model, without any view.
 */
using Autofac;
using Core.Client.UI;
using Core.Client.UI.Layers;
using Core.Client.Vellum.UI.Layers;
using Core.Logging;
using Core.Reflection;
using Engine;
using Engine.Views;
using Microsoft.Extensions.Logging;

namespace Core.Client.Vellum.UI;

/// <summary>Creates screens from their view files, and view-models for list items.</summary>
public sealed class ViewFactory(
    IComponentContext container, ViewLibrary views, IEnumerable<ViewSettings> settings, TankoInjector injector, ILogger log)
    : IViewFactory, IViewCache
{
    /// <summary>
    /// Throws if two settings name the same view-model class.
    /// </summary>
    private readonly Dictionary<Type, ViewSettings> _settings = settings.ToDictionary(static view => view.ViewModel);
    private readonly Dictionary<Type, IView> _singletons = [];
    private readonly Dictionary<Transform, LayerInfo> _layers = [];

    public TViewModel? CreateView<TViewModel>()
        where TViewModel : class, IViewModel
    {
        // The entry of a destroyed view stays in the dictionary. The check for life lets such a
        // screen be created anew, and its entry is then overwritten.
        if (_singletons.TryGetValue(typeof(TViewModel), out var existing) && ((Component)existing).IsAlive())
            return (TViewModel?)existing.GetViewModel();
        if (!_settings.TryGetValue(typeof(TViewModel), out var view))
        {
            log.Error("Unable to resolve View!");
            return null;
        }

        var viewModel = container.Resolve<TViewModel>();
        viewModel.SetLayer(GetLayer(view.Layer));
        var root = views.Instantiate(view.Template, view.Layer);
        var component = (IView)root.AddComponent(FindViewClass(typeof(TViewModel)));
        // Needs the view component to be in place, since only components that are already in the
        // tree are visited. The extras hand them this very view-model instead of a new one from
        // the container.
        injector.Inject(root, new ViewData(Connect, Disconnect, view.IsSingleton), viewModel);
        if (view.IsSingleton)
            _singletons[typeof(TViewModel)] = component;
        return viewModel;
    }

    /// <summary>
    /// The parameter has the static type TModel, so the view-model's constructor must declare
    /// exactly that type.
    /// </summary>
    public TViewModel CreateView<TViewModel, TModel>(TModel model)
        where TViewModel : class, IViewModel
        where TModel : class, IModel => container.Resolve<TViewModel>(TypedParameter.From(model));

    public void Clear()
    {
        foreach (var view in _singletons.Values.Cast<Component>().Where(static view => view.IsAlive()))
            view.SceneObject.Destroy();
        _singletons.Clear();
    }

    private static void Connect(IView view) => Binder.Connect(((Component)view).SceneObject, view.GetViewModel()!);

    private static void Disconnect(IView view) => Binder.Disconnect(((Component)view).SceneObject);

    /// <summary>
    /// A view-model without a view class of its own gets the generic View; two or more candidates
    /// are an error.
    /// </summary>
    private static Type FindViewClass(Type viewModel)
    {
        var contract = typeof(IViewFor<>).MakeGenericType(viewModel);
        var classes = viewModel.Assembly.TypesOf().Where(type => !type.IsAbstract && type.IsAssignableTo(contract)).ToArray();
        return classes switch
        {
            [] => typeof(View<>).MakeGenericType(viewModel),
            [var only] => only,
            _ => throw new InvalidOperationException(
                "Only one-to-one relation between model and viewmodel is supported.\r\nToTypes: "
                + string.Join("\r\n", classes.Select(static type => type.GetTypeName())) + "Contracts: " + contract.GetTypeName()),
        };
    }

    /// <summary>Describes a layer. Its order follows from its position in the scene tree.</summary>
    private LayerInfo GetLayer(Transform layer)
    {
        // The order is computed once per layer, so moving the layer later doesn't change its
        // description.
        if (_layers.TryGetValue(layer, out var existing))
            return existing;
        // The root isn't counted. A layer at index 2 whose parent has index 3 below the root gets
        // 2 + 100 * 3 = 302; directly below the root it would be just 2.
        var order = layer.SiblingIndex;
        for (var ancestor = layer.Parent; ancestor?.Parent is not null; ancestor = ancestor.Parent)
            order += 100 * ancestor.SiblingIndex;
        var ignoresLogic = layer.SceneObject.GetComponentInParent<LayerSettings>()?.IgnoreLayersLogic ?? false;
        return _layers[layer] = new LayerInfo($"{layer.SceneObject.Name.Trim().ToLowerInvariant()}_{order}", order, ignoresLogic);
    }
}
