/*
 * Tests the lifetime of view-models: what they report while initialized, what disposal does and in
 * which order, and how sub view-models follow their owner and their model. The constructor pairs
 * _model with _viewModel but initializes neither. From then on _heard collects the names of
 * changed properties, so tests clear it before the part they check.
 */
using Core.Client.UI;
using Core.Client.UI.Layers;
using Core.Rx;

namespace Screens.Tests;

public class ViewModelTests
{
    private readonly List<string> _heard = [];
    private readonly TestLog _log = new();
    private readonly SampleModel _model;
    private readonly SampleViewModel _viewModel;

    public ViewModelTests()
    {
        _model = new SampleModel("a", [], _log);
        _viewModel = new SampleViewModel(_model, _log);
        _viewModel.PropertyChanged += (_, args) => _heard.Add(args.PropertyName!);
    }

    [Fact]
    public void ModelChangesAreReportedUntilTheViewModelIsDisposed()
    {
        _viewModel.Initialize();
        _model.Title = "Shop";
        // Initializing reports Heading before IsInitialized; the last Heading comes from the new
        // title.
        Assert.Equal(["Heading", "IsInitialized", "Heading"], _heard);

        _viewModel.Dispose();
        _heard.Clear();
        _model.Title = "Arsenal";
        Assert.Empty(_heard);

        // The title changed unheard while the view-model was disposed, so initializing again must
        // announce Heading afresh.
        _viewModel.Initialize();
        Assert.Equal(["Heading", "IsInitialized"], _heard);
    }

    [Fact]
    public void ComputedPropertiesNotifyOfIndirectDependencies()
    {
        var model = new LadderModel(_log);
        using var viewModel = new LadderViewModel(model, _log);
        viewModel.PropertyChanged += (_, args) => _heard.Add(args.PropertyName!);
        viewModel.Initialize();
        _heard.Clear();

        model.Step = 3;
        // Text contains the step, the unit and the word for IsHigh, but one new step must report
        // it only once, after IsHigh.
        Assert.Equal(["IsHigh", "Text"], _heard);
        _heard.Clear();

        viewModel.Unit = "m";
        Assert.Equal(["Unit", "Text"], _heard);
        Assert.Equal("3 m, high", viewModel.Text);
    }

    [Fact]
    public void DisposalIsReportedOnceAndInOrder()
    {
        _viewModel.Initialize();
        // The handler runs after the view-model was hidden and lost the focus, but while it still
        // counts as initialized. Its own Dispose call enters a disposal that is under way and must
        // neither repeat events nor log; only the call after the end logs a message.
        _viewModel.DisposeCommand.Subscribe(viewModel =>
        {
            _heard.Add($"end {viewModel == _viewModel} {viewModel.IsInitialized}");
            viewModel.Dispose();
        });
        _viewModel.IsShown = _viewModel.IsFocused = true;
        _heard.Clear();

        _viewModel.Dispose();
        Assert.Equal(["IsShown", "IsFocused", "end True True", "IsInitialized"], _heard);

        _viewModel.Dispose();
        Assert.Equal(["ViewModel: \"Screens.Tests.SampleViewModel\" is already disposed."], _log.Take());
    }

    [Fact]
    public void ClosingAScreenTwiceDoesNothing()
    {
        _model.Initialize();
        _viewModel.Close();
        _viewModel.Close();
        Assert.False(_model.IsInitialized);
    }

    [Fact]
    public void ViewModelThatFailsToInitializeCanBeDisposed()
    {
        _viewModel.Initializing = () => throw new InvalidDataException();
        Assert.Throws<InvalidDataException>(_viewModel.Initialize);
        // A failed start leaves the view-model marked as initialized, so it has to be disposed
        // like any other.
        Assert.True(_viewModel.IsInitialized);
        _viewModel.Dispose();
        Assert.False(_viewModel.IsInitialized);
    }

    [Fact]
    public void LayerCanOnlyBeSetOnce()
    {
        var layer = new LayerInfo("main_1", 1, false);
        _viewModel.SetLayer(layer);
        Assert.Throws<InvalidOperationException>(() => _viewModel.SetLayer(layer));
    }

    [Theory]
    [InlineData("owner")]
    [InlineData("part")]
    [InlineData("replaced")]
    [InlineData("changed while initializing")]
    public void SubViewModelIsDisposedWithItsOwnerOrSubModel(string end)
    {
        var part = NewPart();
        _model.Part = end == "changed while initializing" ? null : part;
        // The right side is evaluated first: the model gets the part made above, and the variable
        // gets a fresh one. The sub-model thus appears in the middle of initializing, and the
        // view-model must still pick it up.
        if (_model.Part is null)
            _viewModel.Initializing = () => (_model.Part, part) = (part, NewPart());
        _viewModel.Initialize();
        var first = _viewModel.Part!;
        Assert.True(first.IsInitialized);

        switch (end)
        {
            case "owner":
                _viewModel.Dispose();
                break;
            case "part":
                part.Dispose();
                break;
            default:
                _model.Part = part = NewPart();
                Assert.Same(part, _viewModel.Part!.Model);
                Assert.True(_viewModel.Part.IsInitialized);
                break;
        }

        Assert.False(first.IsInitialized);
        Assert.NotSame(first, _viewModel.Part);
        // In the "owner" case this is the second disposal, which does not throw.
        _viewModel.Dispose();
        Assert.Null(_viewModel.Part);
    }

    private SamplePart NewPart()
    {
        var part = new SamplePart(_log);
        part.Initialize();
        return part;
    }
}
