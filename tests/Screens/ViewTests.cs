/*
 * Tests how a view follows its view-model through being initialized, connected, shown,
 * disconnected and disposed, more than once if it is reused. NewView puts a SampleView on an
 * inactive object; the view and the two ViewData callbacks write into the same _story, which makes
 * the order of events visible.
 */
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Client.Vellum.UI.Binding;
using Core.Rx;
using Engine;
using Engine.Ui;

namespace Screens.Tests;

public class ViewTests
{
    private readonly List<string> _story = [];
    private readonly TestLog _log = new();
    private readonly SampleViewModel _viewModel;

    public ViewTests() => _viewModel = new SampleViewModel(new SampleModel("a", [], _log), _log);

    [Fact]
    public void ViewFollowsEachInitializationOfItsViewModel()
    {
        using var stage = new Stage();
        var view = NewView(stage, hideOnDispose: true);
        Assert.Empty(_story);
        // Two rounds show that a hidden view can be used again. "disconnected inactive" means that
        // the object is switched off before the second callback runs.
        for (var i = 0; i < 2; i++)
        {
            _viewModel.Initialize();
            Assert.False(view.SceneObject.IsActiveSelf);
            _viewModel.IsShown = true;
            Assert.True(view.SceneObject.IsActiveSelf);
            _viewModel.Dispose();
            Assert.Equal(["initialized", "connected", "disconnected inactive", "disposed"], _story);
            _story.Clear();
        }
        Assert.Same(view.SceneObject.GetComponent<RectTransform>(), view.RectTransform);
        // Once its object is destroyed, the view must no longer react to the view-model, so _story
        // stays empty.
        view.SceneObject.DestroyNow();
        Assert.Null(view.RectTransform);
        _viewModel.Initialize();
        Assert.Empty(_story);
    }

    [Fact]
    public void ViewShownDuringInitializationIsVisible()
    {
        using var stage = new Stage();
        var view = NewView(stage, hideOnDispose: true);
        // IsShown becomes true before initialization is over, so the view must also respect a
        // value set that early.
        _viewModel.Initializing = () => _viewModel.IsShown = true;
        _viewModel.Initialize();
        Assert.True(view.SceneObject.IsActiveSelf);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnlyReusedViewsSurviveTheirScreen(bool isReused)
    {
        using var stage = new Stage();
        var view = NewView(stage, isReused).SceneObject;
        _viewModel.Initialize();
        _viewModel.IsShown = true;
        _viewModel.Dispose();
        // The check follows a frame, so that a destruction carried out during it counts.
        stage.Step();
        Assert.Equal(isReused, view.IsAlive());
    }

    [Fact]
    public void BindingAdaptersAreFoundByTheirAttribute()
    {
        var adapters = BindingAdapterAttribute.GetAllAdapters(assembly => assembly == typeof(BindingAdapters).Assembly);
        var format = adapters.Single(method => method.Name == "FromFloatToStringWithFormat");
        // The adapter is static, hence the null target; 2.5 with two fixed decimals gives "2.50".
        Assert.Equal("2.50", format.Invoke(null, [2.5f, "0.00"]));
    }

    private SampleView NewView(Stage stage, bool hideOnDispose)
    {
        var sceneObject = new SceneObject("View");
        sceneObject.Transform.SetParent(stage.Root.Transform);
        sceneObject.AddComponent<RectTransform>();
        sceneObject.SetActive(false);
        var view = sceneObject.AddComponent<SampleView>();
        // Set before Constructor, so that whatever the view reports from then on lands in the list
        // the test reads.
        view.Story = _story;
        var data = new ViewData(
            _ => _story.Add("connected"),
            _ => _story.Add(view.SceneObject.IsActiveSelf ? "disconnected active" : "disconnected inactive"),
            hideOnDispose);
        view.Constructor(data, new RxFacade(), _viewModel, _log);
        return view;
    }

    private sealed class SampleView : ViewBase<SampleViewModel>
    {
        public List<string> Story { get; set; } = [];

        protected override void OnInitialize() => Story.Add("initialized");

        protected override void OnDispose() => Story.Add("disposed");
    }
}
