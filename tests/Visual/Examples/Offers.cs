/*
 * Shows seven offers with prices, optional time limits and a balance. OffersScene fills
 * OffersModel through Show and then calls Tick each second from a coroutine. A purchase goes from
 * OfferViewModel.Buy through the Bought event of the offer to OffersModel, which lowers the
 * balance, removes the offer and updates CanBuy of the others. Golden has to be set before the
 * offers are added, because Add compares the prices with it.
 */
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Reactive;
using Engine;
using Engine.Graphics;
using Microsoft.Extensions.Logging;

namespace Visual.Examples;

/// <summary>An example of a designed screen with a list, a timer and prices. Copy it for other screens that follow a design.</summary>
public sealed class OffersScene : VisualScene
{
    private static readonly Offer[] Wares =
    [
        new("Only for you!", "chest_epic", "#FFE08A", "#F08A24", 60) { Discount = "-40%", Time = new TimeSpan(5, 12, 33) },
        new("Krobles", "krobles_small", "#9BDDF5", "#4BA3D9", 5) { Count = 25 },
        new("Lunch box", "chest_regular", "#8FB8FF", "#4369DB", 30),
        new("Toy box", "chest_big", "#A6E58B", "#44AC5C", 80),
        new("Treasure chest", "chest_epic", "#C79BFF", "#6A3CCB", 200) { Discount = "Best value" },
        new("More krobles", "krobles_medium", "#9BDDF5", "#4BA3D9", 20) { Count = 120 },
        new("A heap of krobles", "krobles_large", "#9BDDF5", "#4BA3D9", 45) { Count = 300 },
    ];

    public override void Open(VisualStage stage)
    {
        var model = Show(stage);
        // The countdown starts only here, so for other callers of Show the times stand still until
        // they call Tick.
        stage.Canvas.StartRoutine(Count());

        IEnumerator<Wait> Count()
        {
            while (true)
            {
                // Waits before the first tick, so the full time is visible for a second.
                yield return Wait.Seconds(1f);
                model.Tick();
            }
        }
    }

    public static OffersModel Show(VisualStage stage)
    {
        var model = stage.Manager.ShowView<OffersViewModel, OffersModel>()!;
        // With 135, only the offer for 200 starts out too expensive. Buying the one for 80 leaves
        // 55, which then rules out the one for 60 as well.
        model.Golden = 135;
        foreach (var offer in Wares)
            model.Add(offer);
        return model;
    }
}

public sealed record Offer(string Name, string Icon, string Color, string BottomColor, int Price)
{
    /// <summary>
    /// Zero means that the offer shows no amount; its text is then empty.
    /// </summary>
    public int Count { get; init; }

    public string? Discount { get; init; }

    /// <summary>
    /// Zero, the default, stands for no time limit: Tick skips the offer and its text is null.
    /// </summary>
    public TimeSpan Time { get; init; }
}

public sealed partial class OfferModel(ILogger log) : ModelBase<OfferModel>(log)
{
    [Observable] public partial TimeSpan TimeLeft { get; set; }

    /// <summary>Whether the player has enough diamonds for the offer.</summary>
    [Observable] public partial bool CanBuy { get; set; }

    /// <summary>
    /// Null until Add assigns it. The view model reads it without a check, so an offer model needs
    /// it before it is shown.
    /// </summary>
    public Offer Offer { get; set; } = null!;

    /// <summary>
    /// Passes the model along, so that one handler can serve all offers.
    /// </summary>
    public event Action<OfferModel>? Bought;

    public void Buy() => Bought?.Invoke(this);
}

public sealed partial class OffersModel(ModelCollection<OfferModel> offers, ILogger log) : ModelBase<OffersModel>(log)
{
    [Observable] public partial int Golden { get; set; }

    public ModelCollection<OfferModel> Offers { get; } = offers;

    public void Add(Offer offer) => Offers.AddNew(offer, (offer, model) =>
    {
        // The values and the handler are in place before Initialize runs.
        model.Offer = offer;
        model.TimeLeft = offer.Time;
        model.CanBuy = offer.Price <= Golden;
        model.Bought += Buy;
        model.Initialize();
    });

    /// <summary>Has to be called once per second.</summary>
    public void Tick()
    {
        // Offers at zero are left alone. Whole seconds end exactly there; a fraction could take
        // the time just below zero, which the view model treats like zero.
        foreach (var offer in Offers.Where(static offer => offer.TimeLeft > TimeSpan.Zero))
            offer.TimeLeft -= TimeSpan.FromSeconds(1);
    }

    protected override void OnDispose() => Offers.Clear();

    private void Buy(OfferModel offer)
    {
        // The balance has to change before the loop below compares the remaining prices with it.
        Golden -= offer.Offer.Price;
        // The offer leaves the list before it is disposed, so the loop below doesn't touch a
        // disposed model.
        Offers.Remove(offer);
        offer.Dispose();
        foreach (var other in Offers)
            other.CanBuy = other.Offer.Price <= Golden;
    }
}

public sealed partial class OfferViewModel(OfferModel model, ILogger log) : ViewModelBase<OfferModel, OfferViewModel>(model, log)
{
    public string Name => Model.Offer.Name;

    public string Icon => Model.Offer.Icon;

    public Color Color => Parse(Model.Offer.Color);

    public Color BottomColor => Parse(Model.Offer.BottomColor);

    public string Count => Model.Offer.Count > 0 ? $"{Model.Offer.Count}" : "";

    public int Price => Model.Offer.Price;

    public bool CanBuy => Model.CanBuy;

    public string? Discount => Model.Offer.Discount;

    /// <summary>
    /// The format has hours but no days, so a limit has to stay below 24 hours. The colons are
    /// escaped because TimeSpan formats require that for literal characters.
    /// </summary>
    public string? TimeLeft => Model.TimeLeft > TimeSpan.Zero ? Model.TimeLeft.ToString("hh\\:mm\\:ss") : null;

    public void Buy() => Model.Buy();

    /// <summary>
    /// Text that is no valid color gives the default color instead of an exception.
    /// </summary>
    private static Color Parse(string text) => Engine.Graphics.Color.TryParseHtml(text, out var color) ? color : default;
}

public sealed partial class OffersViewModel(OffersModel model, ViewModelCollection<OfferViewModel, OfferModel> offers, ILogger log)
    : ViewModelBase<OffersModel, OffersViewModel>(model, log)
{
    public ViewModelCollection<OfferViewModel, OfferModel> Offers => offers;

    /// <summary>
    /// Adds the group separators of the current culture and no decimals: 1235 becomes "1,235" in
    /// English.
    /// </summary>
    public string Golden => Model.Golden.ToString("N0");

    public void Close() => Model.Dispose();

    public void GetGolden() => Model.Golden += 100;

    protected override void OnInitialize() => offers.Bind(Model.Offers);
}
