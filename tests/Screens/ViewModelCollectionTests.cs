/*
 * Checks that a ViewModelCollection follows the models it is bound to, both as they come and go
 * and as they are initialized and disposed. The test class itself serves as both factories: one
 * makes the models, the other a view-model for a given model. The constructor binds three models,
 * of which only b is initialized, and the tests then compare List or the recorded _changes.
 */
using Core.Client.UI;

namespace Screens.Tests;

public class ViewModelCollectionTests : IViewFactory, IModelFactory<SampleModel>
{
    private readonly TestLog _log = new();
    private readonly List<string> _changes = [];
    private readonly ModelCollection<SampleModel> _models;
    private readonly ViewModelCollection<SampleViewModel, SampleModel> _viewModels;

    public ViewModelCollectionTests()
    {
        _models = new ModelCollection<SampleModel>(this);
        _models.AddRange(["a", "b", "c"], (title, model) => model.Title = title);
        _models[1].Initialize();
        _viewModels = new ViewModelCollection<SampleViewModel, SampleModel>(null, this);
        // Subscribed before Bind, so that the events of binding are recorded too. A Reset without
        // items gives just its name, while adding the initialized b gives "AddB".
        _viewModels.CollectionChanged += (_, args) =>
            _changes.Add(args.Action + string.Concat((args.NewItems ?? args.OldItems ?? Array.Empty<object>()).Cast<SampleViewModel>().Select(Describe)));
        _viewModels.Bind(_models);
    }

    // The titles in order, in upper case if their view-model is initialized.
    private string List => string.Concat(_viewModels.Select(Describe));

    [Fact]
    public void ViewModelsAreInitializedAndDisposedWithTheirModels()
    {
        Assert.Equal(["Reset", "Reset", "Adda", "AddB", "Addc"], _changes);
        _models[0].Initialize();
        _models[1].Dispose();
        Assert.Equal("Abc", List);
        _models[1].Initialize();
        Assert.Equal("ABc", List);
        _models.AddNew("d", (title, model) =>
        {
            model.Title = title;
            model.Initialize();
        });
        Assert.Equal("ABcD", List);
    }

    [Fact]
    public void ViewModelIsDisposedWhenItsModelIsRemoved()
    {
        SampleViewModel[] all = [.. _viewModels];
        _models[0].Initialize();
        _models[0].Dispose();
        _changes.Clear();
        for (var i = 0; i < 3; i++)
            _models.RemoveAt(0);

        // The view-model of b was initialized, yet it appears in lower case: it must be disposed
        // before its removal is announced.
        Assert.Equal(["Removea", "Removeb", "Removec"], _changes);
        Assert.DoesNotContain(all, viewModel => viewModel.IsInitialized);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ClearedOrUnboundCollectionIgnoresItsOldModels(bool isCleared)
    {
        SampleViewModel[] all = [.. _viewModels];
        SampleModel[] models = [.. _models];
        if (isCleared)
            _models.Clear();
        else
            _viewModels.Bind(null);
        Assert.Empty(_viewModels);

        foreach (var model in models.Where(model => !model.IsInitialized))
            model.Initialize();
        // Only the unbound case adds a model, since a cleared collection is still bound and would
        // get a view-model for it.
        if (!isCleared)
            _models.AddNew();

        Assert.Empty(_viewModels);
        Assert.DoesNotContain(all, viewModel => viewModel.IsInitialized);
    }

    [Fact]
    public void NewViewModelsAreAppendedWhereverTheirModelIsInserted()
    {
        // The move changes only the models, now b, c, a. There d goes in after b, but its
        // view-model goes to the end.
        _models.Move(0, 2);
        _models.Insert(1, new SampleModel("", [], _log) { Title = "d" });
        Assert.Equal("aBcd", List);
    }

    [Fact]
    public void ModelWithoutViewModelThrowsAndKeepsTheOthers()
    {
        var error = Assert.Throws<InvalidOperationException>(() => _models.AddNew("", (_, model) => model.Title = "none"));
        Assert.Equal("Unable to create view model for Screens.Tests.SampleModel", error.Message);
        _models.AddNew("d", (title, model) => model.Title = title);
        Assert.Equal("aBcd", List);
    }

    SampleModel IModelFactory<SampleModel>.Create() => new("", [], _log);

    TViewModel? IViewFactory.CreateView<TViewModel>()
        where TViewModel : class => throw new NotSupportedException();

    /// <summary>
    /// Returns null for the title "none", which plays the model that has no view-model. The cast
    /// goes through IModel because C# allows no direct cast from the type parameter to SampleModel.
    /// </summary>
    TViewModel? IViewFactory.CreateView<TViewModel, TModel>(TModel model)
        where TViewModel : class =>
        (SampleModel)(IModel)model is { Title: not "none" } sample ? new SampleViewModel(sample, _log) as TViewModel : null;

    private static string Describe(SampleViewModel viewModel) =>
        viewModel.IsInitialized ? viewModel.Model.Title.ToUpperInvariant() : viewModel.Model.Title;
}
