/*
 * Checks the life cycle of UI models and of the collections that own them. Sample models write
 * each stage to a shared story, so the tests can compare the order of events, while a separate log
 * receives the reported errors. A model may go through Initialize and Dispose repeatedly, but the
 * two must alternate.
 */
using System.Collections.Specialized;
using Core.Client.UI;

namespace Screens.Tests;

public class ModelTests
{
    private readonly List<string> _story = [];
    private readonly TestLog _log = new();

    [Fact]
    public void ModelCanBeInitializedAgainAfterItWasDisposed()
    {
        var model = NewModel("a");
        // Disposing a model that was never initialized throws, whereas a second Initialize below
        // is only logged and has no other effect.
        var error = Assert.Throws<InvalidOperationException>(model.Dispose);
        Assert.Equal("Model: \"Screens.Tests.SampleModel\" is already disposed.", error.Message);

        model.Initialize();
        // Kept to show that a new life gets a new container: the old one stays disposed while the
        // current one is usable.
        var first = model.CompositeDisposable;
        model.Initialize();
        Assert.Equal(["Model: \"Screens.Tests.SampleModel\" is already initialized."], _log.Take());
        model.Dispose();
        model.Initialize();

        Assert.True(first.IsDisposed);
        Assert.False(model.CompositeDisposable.IsDisposed);
        Assert.Equal(["a initialized", "a disposed", "a released", "a initialized"], _story);
    }

    [Fact]
    public void ModelThatFailsToInitializeIsLoggedAndCanBeDisposed()
    {
        var model = NewModel("a");
        model.Initializing = () => throw new InvalidDataException("no profile");
        model.Disposing = () => throw new InvalidDataException("no end");
        model.Initialize();

        // A failed start still counts as initialized, as otherwise Dispose would refuse to clean
        // up what was already set up.
        Assert.True(model.IsInitialized);
        Assert.Equal(["Unable to initialize model! no profile"], _log.Take());

        // The error reaches the caller, but only after the model has been released and marked as
        // not initialized.
        Assert.Throws<InvalidDataException>(model.Dispose);
        Assert.False(model.IsInitialized);
        Assert.Equal(["a initialized", "a disposed", "a released"], _story);
    }

    [Fact]
    public void ModelThatIsDisposedDuringItsDisposalIsDisposedOnce()
    {
        var model = NewModel("a");
        // The nested call must return quietly, neither throwing nor running the stages again.
        model.Disposing = model.Dispose;
        model.Initialize();
        model.Dispose();
        Assert.Equal(["a initialized", "a disposed", "a released"], _story);
    }

    [Fact]
    public void ClearedCollectionDisposesItsInitializedModels()
    {
        var models = new ModelCollection<SampleModel>(new Factory(() => NewModel("?")));
        models.AddRange(["a", "b", "c"], (title, model) => model.Title = title);
        // The middle model stays uninitialized. Clear must skip it, since disposing it would
        // throw.
        models[0].Initialize();
        models[2].Initialize();
        foreach (var model in models)
            model.Disposing = () => _story.Add($"{model.Title} of {models.Count}");
        models.CollectionChanged += (_, args) => _story.Add(args.Action.ToString());
        _story.Clear();

        models.Clear();

        // Listeners hear of the reset first, and the count is already 0 when the models are
        // disposed. The question mark is the constructor's name, and the letters are titles set
        // later.
        Assert.Equal(["Reset", "? disposed", "a of 0", "? released", "? disposed", "c of 0", "? released"], _story);
    }

    [Fact]
    public void ResizedCollectionAddsAndRemovesModelsAtItsEnd()
    {
        var models = new ModelCollection<SampleModel>(new Factory(() => NewModel("?")));
        models.Initialize(2);
        // A copy, to prove later that resizing keeps the same two instances.
        SampleModel[] first = [.. models];
        models.Initialize(3);
        var last = models[2];
        Assert.All(models, model => Assert.True(model.IsInitialized));

        models.CollectionChanged += (_, args) => Assert.Equal(NotifyCollectionChangedAction.Remove, args.Action);
        models.Initialize(2);

        Assert.Equal(first, models);
        // Shrinking only takes the model out of the collection. It isn't disposed, so whoever
        // still holds it has to do that.
        Assert.True(last.IsInitialized);
    }

    private SampleModel NewModel(string name) => new(name, _story, _log);

    private sealed class Factory(Func<SampleModel> create) : IModelFactory<SampleModel>
    {
        public SampleModel Create() => create();
    }
}
