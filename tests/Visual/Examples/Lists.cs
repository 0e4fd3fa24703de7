/*
 * Shows 24 rows together with a move, a chosen row and a place. ListsScene fills ListsModel once
 * the view is shown, and ListsViewModel passes the values on; of these, only Place can also be
 * written through the view model. Numbers count from zero in the models and from one in the texts.
 */
using Autofac;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Logging;
using Core.Reactive;
using Engine.Coroutines;
using Microsoft.Extensions.Logging;

namespace Visual.Examples;

/// <summary>The widgets for lists. The detail is the time of the picture: the moving row has arrived after 2.2 seconds.</summary>
public sealed class ListsScene : VisualScene
{
    /// <summary>
    /// The invariant culture makes "2.2" mean the same on each machine. Without a detail the time
    /// is 1.2, and text that is no number throws.
    /// </summary>
    public override float PictureTime => float.Parse(Detail ?? "1.2", System.Globalization.CultureInfo.InvariantCulture);

    public override void Register(ContainerBuilder builder) =>
        builder.Register<ICoroutineManager>(static _ => new VellumCoroutineManager(null, 4, 1000, LogManager.GetLogger<ICoroutineManager>())).SingleInstance();

    public override void Open(VisualStage stage)
    {
        var model = stage.Manager.ShowView<ListsViewModel, ListsModel>()!;
        // Creates "Player 1" to "Player 24"; the index is passed as an argument because the static
        // lambda can't capture it.
        for (var i = 0; i < 24; i++)
            model.Rows.AddNew(i, static (number, row) => row.Name = $"Player {number + 1}").Initialize();
        // Set after the loop, when rows 17 and 2 exist.
        model.Move = (17, 2);
        model.Chosen = 12;
    }
}

public sealed class ListsRowModel(ILogger log) : ModelBase<ListsRowModel>(log)
{
    public string Name { get; set; } = "";
}

public sealed partial class ListsModel(ModelCollection<ListsRowModel> rows, ILogger log) : ModelBase<ListsModel>(log)
{
    public ModelCollection<ListsRowModel> Rows { get; } = rows;

    /// <summary>
    /// Starts at -1, which is no valid index, whereas (0, 0) would name the first row.
    /// </summary>
    [Observable] public partial (int From, int To) Move { get; set; } = (-1, -1);

    [Observable] public partial int Place { get; set; }

    [Observable] public partial int Chosen { get; set; }

    protected override void OnDispose() => Rows.Clear();
}

public sealed partial class ListsRowViewModel(ListsRowModel model, ILogger log) : ViewModelBase<ListsRowModel, ListsRowViewModel>(model, log)
{
    public string Name => Model.Name;
}

public sealed partial class ListsViewModel(ListsModel model, ViewModelCollection<ListsRowViewModel, ListsRowModel> rows, ILogger log)
    : ViewModelBase<ListsModel, ListsViewModel>(model, log)
{
    public ViewModelCollection<ListsRowViewModel, ListsRowModel> Rows => rows;

    public (int From, int To) Move => Model.Move;

    public int Chosen => Model.Chosen;

    public int Place
    {
        get => Model.Place;
        set => Model.Place = value;
    }

    /// <summary>
    /// Place 0 reads "Place 1".
    /// </summary>
    public string PlaceText => $"Place {Model.Place + 1}";

    protected override void OnInitialize() => rows.Bind(Model.Rows);
}
