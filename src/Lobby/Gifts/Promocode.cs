/*
 * Sends the entered code to the server and turns the answer into a status message and, on success,
 * a reveal of the rewards. The view model takes the click, the model forwards the trimmed code to
 * the gift context, and OnAnswered publishes events, updates the text and starts the ShowRewards
 * coroutine. That coroutine blocks the close key for a short delay before the rewards appear. The
 * view only reacts to changes of StatusText.
 */
using Client.Events.Analytics;
using Client.Rewards;
using Core.Coroutines;
using Engine.Input;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models.Stuff;

namespace Lobby.Gifts;

/// <summary>Redeems promo codes and the referral codes of other players.</summary>
public sealed class PromocodeModel(IRoomController roomController, ILogger log) : ModelBase<PromocodeModel>(log)
{
    /// <summary>
    /// Requested once at initialization, and null if there was no room then.
    /// </summary>
    private IBonusGiftContext? _gifts;

    /// <summary>
    /// Without a context this throws at the call itself, rather than through the returned
    /// observable. Spaces around the code are removed only from what is sent, not from the input
    /// field.
    /// </summary>
    public IObservable<(ActivateBonusCodeStatus Status, IReadOnlyList<StuffRewardDescription> Rewards)> ActivatePromocode(string promocode) =>
        (_gifts ?? throw new InvalidOperationException("Presents are not available in this room")).ActivatePromocode(promocode.Trim());

    protected override void OnInitialize() => _gifts = roomController.Room?.RequestContext<IBonusGiftContext>();
}

public sealed partial class PromocodeViewModel(
    IUIManager uiManager,
    ILocalizer localizer,
    ITopControlsController topControls,
    ICoroutineManager coroutineManager,
    PromocodeModel model,
    ILogger log) : ViewModelBase<PromocodeModel, PromocodeViewModel>(model, log)
{
    // Time for the player to read that the code was correct.
    private const float SuccessActivationDelay = 1f;

    /// <summary>
    /// Groups the coroutines of this screen, so that OnDispose can stop them without touching
    /// others.
    /// </summary>
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();

    [Observable] public partial string PromocodeInput { get; set; } = "";

    /// <summary>Whether the input field has the focus, as it has at the start.</summary>
    [Observable] public partial bool IsWriting { get; set; } = true;

    public bool IsPromocodeInputNotEmpty => !string.IsNullOrEmpty(PromocodeInput);

    [Observable] public partial string StatusText { get; private set; } = "";

    [Observable] public partial bool IsErrorStatusText { get; private set; }

    /// <summary>Whether the rewards are about to be shown.</summary>
    [Observable] public partial bool IsInputBlocked { get; private set; }

    /// <summary>The key that closes the screen. There is none while rewards are about to be shown, so that nobody skips them by accident.</summary>
    public Key? CloseKey => IsInputBlocked ? null : Key.Escape;

    public void ActivatePromoCodeClickHandler()
    {
        if (!IsPromocodeInputNotEmpty)
        {
            UpdateStatusMessage("PROMOCODE_IS_EMPTY", isError: true);
            return;
        }
        // Copied because the input may be cleared or changed before the answer arrives, and the
        // events must name the code that was sent.
        var code = PromocodeInput;
        // A refused code arrives as an answer with its status, while the error branch handles a
        // request that failed. The subscription ends with the model, so a closed screen no longer
        // reacts.
        Model.ActivatePromocode(code).Subscribe(answer => OnAnswered(code, answer.Status, answer.Rewards), error =>
        {
            new GameEventPromoCode(code, $"{ActivateBonusCodeStatus.UnknownError}", []).Publish();
            Log.Error("Error while activating promocode", error);
            UpdateStatusMessage(ActivateBonusCodeStatus.UnknownError);
        }).AddTo(Model.CompositeDisposable);
    }

    public void ClearPromoCodeInputClickHandler() => PromocodeInput = "";

    public void CloseClickHandler() => CloseScreen();

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.None);
    }

    /// <summary>
    /// Stops a pending ShowRewards, so no rewards pop up after the screen is gone.
    /// </summary>
    protected override void OnDispose() => coroutineManager.KillCoroutines(_coroutineTag);

    private void OnAnswered(string code, ActivateBonusCodeStatus status, IReadOnlyList<StuffRewardDescription> rewards)
    {
        // Published for refusals too, with the status as text and the ids of the rewards.
        new GameEventPromoCode(code, $"{status}", [.. rewards.Select(static reward => reward.StuffId)]).Publish();
        new GameViewEventPromocodeSound(status).Publish();
        UpdateStatusMessage(status);
        if (status == ActivateBonusCodeStatus.Success)
            coroutineManager.RunCoroutine(ShowRewards(rewards), _coroutineTag);
    }

    private IEnumerator<YieldData> ShowRewards(IReadOnlyList<StuffRewardDescription> rewards)
    {
        // Makes CloseKey null during the delay. It is released before the reveal, so that the key
        // works again afterwards.
        IsInputBlocked = true;
        yield return SuccessActivationDelay;
        IsInputBlocked = false;
        PromocodeInput = "";
        uiManager.RevealRewards(rewards);
    }

    /// <summary>
    /// Picks the text by status. Expired, for example, gives PROMOCODE_EXPIRED as an error, and a
    /// status without its own case gives PROMOCODE_UNKNOWN_ERROR. Success alone is not an error.
    /// </summary>
    private void UpdateStatusMessage(ActivateBonusCodeStatus status) => UpdateStatusMessage(
        status switch
        {
            ActivateBonusCodeStatus.Success => "PROMOCODE_SUCCESS",
            ActivateBonusCodeStatus.NotExists => "PROMOCODE_NOT_EXIST",
            ActivateBonusCodeStatus.NotYetActive => "PROMOCODE_NOT_YET_ACTIVE",
            ActivateBonusCodeStatus.Expired => "PROMOCODE_EXPIRED",
            ActivateBonusCodeStatus.AlreadyActivated => "PROMOCODE_ALREADY_ACTIVATED",
            ActivateBonusCodeStatus.CountExceeded => "PROMOCODE_COUNT_EXCEEDED",
            ActivateBonusCodeStatus.FeatureUnavailable => "PROMOCODE_FEATURE_UNAVAILABLE",
            _ => "PROMOCODE_UNKNOWN_ERROR",
        },
        isError: status != ActivateBonusCodeStatus.Success);

    /// <summary>
    /// The base of both paths: the empty-input check passes its key directly, the status overload
    /// passes the key it has chosen. Success takes the focus away from the input field, an error
    /// gives it back.
    /// </summary>
    private void UpdateStatusMessage(string key, bool isError)
    {
        (IsErrorStatusText, StatusText) = (isError, localizer.Localize(key));
        // After an error, the next letter replaces the wrong code.
        IsWriting = isError;
    }
}

/// <summary>Animates every new status message, so that players notice it.</summary>
public sealed class PromocodeView : ViewBase<PromocodeViewModel>
{
    /// <summary>
    /// Has to match the name of a state in the animator of this screen.
    /// </summary>
    private const string StatusTextChanged = "StatusTextChangedAnimation";

    protected override void OnInitialize() => ViewModel!.When(viewModel => viewModel.StatusText)
        .Subscribe(_ => SceneObject.GetComponent<Animator>()?.Play(StatusTextChanged)).AddTo(CompositeDisposable);
}
