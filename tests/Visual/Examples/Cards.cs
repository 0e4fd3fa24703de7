/*
 * Shows eight cards, of which at most one is selected. A card only raises its Selected event;
 * CardsModel handles it and changes the states of both the old and the new card. CardViewModel
 * derives texts, colors and the visible part from its model. CardsModel subscribes in
 * OnInitialize, so cards have to be added after that for their selection to work.
 */
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Reactive;
using Engine.Graphics;
using Microsoft.Extensions.Logging;

namespace Visual.Examples;

/// <summary>An example of a list whose items have several states. Copy it for other screens with lists.</summary>
public sealed class CardsScene : VisualScene
{
    private static readonly string[] Names = ["Flurry", "Boulder", "Ember", "Moss", "Quill", "Sprocket", "Tide", "Vesper"];

    public override void Open(VisualStage stage)
    {
        var model = stage.Manager.ShowView<CardsViewModel, CardsModel>()!;
        // The tuple carries the name and the index into the lambda, which is static and can't
        // capture them.
        for (var i = 0; i < Names.Length; i++)
            model.Cards.AddNew((Names[i], i), static (data, card) => card.Set(data.Item1, data.Item2)).Initialize();
        model.Cards[1].Select();
    }
}

/// <summary>
/// StateId builds the name of a part of the view from these names, such as "Locked_State", so
/// renaming a member means renaming that part too.
/// </summary>
public enum CardState
{
    Locked,
    Open,
    Selected,
}

public sealed partial class CardModel(ILogger log) : ModelBase<CardModel>(log)
{
    [Observable] public partial CardState State { get; set; }

    public string Name { get; private set; } = "";

    public int Level { get; private set; }

    public float Progress { get; private set; }

    public event Action<CardModel>? Selected;

    /// <summary>
    /// Derives varied sample values from the number: 3 gives level 6, progress 0.11 (1.11 % 1) and
    /// Open, while 5 gives level 4, progress 0.85 and Locked.
    /// </summary>
    public void Set(string name, int number)
    {
        Name = name;
        Level = 9 - number;
        Progress = number * 0.37f % 1f;
        State = number < 5 ? CardState.Open : CardState.Locked;
    }

    public void Select() => Selected?.Invoke(this);
}

public sealed class CardsModel(ModelCollection<CardModel> cards, ILogger log) : ModelBase<CardsModel>(log)
{
    public ModelCollection<CardModel> Cards { get; } = cards;

    /// <summary>
    /// NewItems is null for changes that add nothing, such as removals, hence the empty array.
    /// </summary>
    protected override void OnInitialize() => Cards.CollectionChanged += (_, change) =>
    {
        foreach (CardModel card in change.NewItems ?? Array.Empty<CardModel>())
            card.Selected += Select;
    };

    protected override void OnDispose() => Cards.Clear();

    private void Select(CardModel selected)
    {
        // The old selection is reset first, so selecting the same card again leaves it selected.
        foreach (var card in Cards.Where(static card => card.State == CardState.Selected))
            card.State = CardState.Open;
        selected.State = CardState.Selected;
    }
}

public sealed partial class CardViewModel(CardModel model, ILogger log) : ViewModelBase<CardModel, CardViewModel>(model, log)
{
    public string Name => Model.Name;

    /// <summary>
    /// The range throws on an empty name, so Set has to run before this is read.
    /// </summary>
    public string Initial => Name[..1];

    public bool IsSelected => Model.State == CardState.Selected;

    public string Level => $"Level {Model.Level}";

    public float Progress => Model.Progress;

    /// <summary>The name of the visible part of the view.</summary>
    public string StateId => $"{Model.State}_State";

    public Color NameColor => Model.State == CardState.Locked ? new Color(0f, 0f, 0f, 0.45f) : Color.Black;

    public void Select() => Model.Select();
}

public sealed class CardsViewModel(CardsModel model, ViewModelCollection<CardViewModel, CardModel> cards, ILogger log)
    : ViewModelBase<CardsModel, CardsViewModel>(model, log)
{
    public ViewModelCollection<CardViewModel, CardModel> Cards => cards;

    protected override void OnInitialize() => cards.Bind(Model.Cards);
}
