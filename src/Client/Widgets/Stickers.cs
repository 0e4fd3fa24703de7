/*
 * Describes the stickers, offers them as clickable models and shows them over player cards. A
 * click goes from the view model to its model, which sends itself through StickerClickCommand. For
 * a sticker to be shown, StickerCards finds the sender's card and the sticker's data, and hands
 * the data to the card. StickerBubble loads the animated figure and runs the timer that hides it
 * again.
 */
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Microsoft.Extensions.Logging;
using Screens.Skeletons;

namespace Client.Widgets;

public readonly record struct MatchmakingStickerData(MatchmakingStickerCode Id, string Icon, string Animation, string Skin)
{
    /// <summary>Returns all stickers.</summary>
    public static IEnumerable<MatchmakingStickerData> CreateAll() =>
        Enum.GetValues<MatchmakingStickerCode>().Order()
            .Select(static code => new MatchmakingStickerData(code, code.ToString(), $"{code}_move", code.ToString()));
}

public readonly record struct MatchmakingStickerShowData(long PlayerId, MatchmakingStickerCode StickerId);

/// <summary>A sticker that players can send while they wait together, for a match or in a team.</summary>
public sealed partial class MatchmakingStickerModel(ILogger log) : ModelBase<MatchmakingStickerModel>(log)
{
    /// <summary>
    /// Null until OnInitialize has run, so neither StickerClickCommand nor ShowSticker may be used
    /// before InitializeFromData.
    /// </summary>
    private ISubject<MatchmakingStickerModel>? _stickerClickCommand;

    public MatchmakingStickerCode Id { get; private set; }

    public string Icon { get; private set; } = "";

    public IObservable<MatchmakingStickerModel> StickerClickCommand => _stickerClickCommand!;

    public void InitializeFromData(MatchmakingStickerData sticker)
    {
        Initialize();
        (Id, Icon) = (sticker.Id, sticker.Icon);
    }

    public void ShowSticker() => _stickerClickCommand!.OnNext(this);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _stickerClickCommand = RxExtensions.CreateSubject<MatchmakingStickerModel>();
        CompositeDisposable.Add(_stickerClickCommand);
    }
}

public sealed partial class MatchmakingStickerViewModel(MatchmakingStickerModel model, ILogger log)
    : ViewModelBase<MatchmakingStickerModel, MatchmakingStickerViewModel>(model, log)
{
    public string StickerIcon => $"sticker_{Model.Icon}";

    public void StickerClickHandler() => Model.ShowSticker();
}

/// <summary>The card of a player who can send stickers.</summary>
public interface IStickerCard
{
    long Id { get; }

    bool IsPlaceholder { get; }

    bool IsCurrent { get; }

    /// <summary>
    /// While this is true, StickerCards drops further stickers for the card, so it must become
    /// false again once the sticker is hidden.
    /// </summary>
    bool StickerShown { get; }

    void ShowSticker(MatchmakingStickerData sticker);
}

public static class StickerCards
{
    /// <summary>Shows a sticker over the card of its sender, unless the sender has no card or already shows one.</summary>
    public static void ShowSticker(
        this IEnumerable<IStickerCard> cards, IEnumerable<MatchmakingStickerData> stickers, long playerId, MatchmakingStickerCode code)
    {
        // A missing card is null and fails the first pattern. A missing sticker is a default
        // struct instead, which only its null Icon reveals.
        if (cards.FirstOrDefault(card => !card.IsPlaceholder && card.Id == playerId) is { StickerShown: false } card
            && stickers.FirstOrDefault(sticker => sticker.Id == code) is { Icon: not null } sticker)
        {
            card.ShowSticker(sticker);
        }
    }
}

/// <summary>The animated figure of the sticker over a card, and the time for which it is visible.</summary>
public sealed class StickerBubble(ISkeltaSkeletonManager skeletons, ICoroutineManager coroutineManager, ILogger log) : IDisposable
{
    private const float StickerSeconds = 3f;

    /// <summary>
    /// Create and Release get the same descriptor, so that the release matches the request.
    /// </summary>
    private static readonly StaticSkeltaSkeletonDescriptor Figure =
        StaticSkeltaSkeletonDescriptor.FromResourceId("skeltas_ui_stickers", isForUIs: true, 0.01f, fitInRect: false);

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private ISkeltaSkeletonBuilderResult? _figure;
    /// <summary>
    /// Set as soon as loading starts, because Dispose must release the request even while _figure
    /// is still null.
    /// </summary>
    private bool _isRequested;

    public void Load(ICompositeDisposable owner, Action<ISkeltaSkeletonBuilderResult> onCreated)
    {
        _isRequested = true;
        // The figure is stored before onCreated runs, so Dispose can already reach it if the
        // callback throws.
        skeletons.Create(Figure, skeletons.GetNotifier(owner)
            .OnSuccess((ISkeltaSkeletonBuilderResult figure) => onCreated(_figure = figure))
            .OnFail(() => log.Error("Unable to create skelta")));
    }

    /// <summary>
    /// Doesn't change the visibility itself, but only schedules the callback that hides the
    /// sticker. The old timer is killed first: if a sticker is shown at 0 and again at 2 seconds,
    /// hide runs at 5 seconds, not at 3. Hiding early cancels the timer.
    /// </summary>
    public void SetShown(bool isShown, Action hide)
    {
        coroutineManager.KillCoroutines(_coroutineTag);
        if (isShown)
            coroutineManager.ExecuteWithDelay(hide, StickerSeconds, _coroutineTag);
    }

    /// <summary>Releases the figure, even if it is still loading.</summary>
    public void Dispose()
    {
        coroutineManager.KillCoroutines(_coroutineTag);
        if (_isRequested)
            skeletons.Release(Figure);
        // Together with clearing _figure, this keeps a second Dispose from releasing anything
        // twice.
        _isRequested = false;
        _figure?.Dispose();
        _figure = null;
    }
}
