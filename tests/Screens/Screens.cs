using Core.Client.UI;
using Core.Client.UI.Layers;

namespace Screens.Tests;

/// <summary>A screen manager for tests, whose screens have names and can open on any layer.</summary>
internal sealed class Screens : IViewFactory
{
    private readonly Dictionary<string, SampleViewModel> _screens = [];
    private SampleViewModel? _next;

    public Screens() => Manager = new UIManager(this, Log);

    public UIManager Manager { get; }

    public TestLog Log { get; } = new();

    public List<string> Story { get; } = [];

    public SampleViewModel this[string name] => _screens[name];

    /// <summary>The names of all visible screens, with a star for the focused one.</summary>
    public string Shown => string.Join(' ', _screens
        .Where(static screen => screen.Value.IsShown || screen.Value.IsFocused)
        .Select(static screen => (screen.Value.IsShown ? "" : "hidden ") + screen.Key + (screen.Value.IsFocused ? "*" : "")));

    /// <summary>Creates a screen without opening it.</summary>
    /// <param name="layer">The code of the layer. It ends with the order; one that begins with '!' ignores the layer logic.</param>
    public SampleViewModel Prepare(string name, string layer)
    {
        var viewModel = _screens[name] = new SampleViewModel(new SampleModel(name, Story, Log), Log);
        viewModel.SetLayer(new LayerInfo(layer, layer[^1] - '0', layer.StartsWith('!')));
        return viewModel;
    }

    public SampleModel? Open(string name, string layer)
    {
        Prepare(name, layer);
        return Open(name);
    }

    public SampleModel? Open(string name)
    {
        _next = _screens[name];
        return Manager.ShowView<SampleViewModel, SampleModel>();
    }

    TViewModel? IViewFactory.CreateView<TViewModel>()
        where TViewModel : class => _next as TViewModel;

    TViewModel? IViewFactory.CreateView<TViewModel, TModel>(TModel model)
        where TViewModel : class => throw new NotSupportedException();
}
