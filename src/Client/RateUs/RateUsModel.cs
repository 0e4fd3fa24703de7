using Client.Events.Analytics;
using Client.Platform;
using Client.Server;
using Core.Client.UI;
using Core.Logging;
using Core.Rx;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Storage;

namespace Client.RateUs;

public enum RateUsWindowState
{
    None = 0,

    /// <summary>The player selects the number of stars.</summary>
    DefaultState = 1,

    /// <summary>The player is asked to send feedback after a bad rating.</summary>
    SendingImpressionReport = 2,
    ThankUser = 4,
}

/// <summary>The stored answers of the player. They decide when to ask again.</summary>
public static class RateUsPreferences
{
    public const string NeverShow = "NeverShowRateUs";
    public const string AllowedNextTime = "RateUsShowAllowedNextTime";
    public const string WasLastNegative = "WasLastRateNegative";

    /// <summary>Whether the player may be asked. A stored time that can't be parsed is ignored.</summary>
    public static bool IsRateUsAllowed(this ILocalPlayerPrefs preferences, DateTime now)
    {
        ArgumentNullException.ThrowIfNull(preferences);
        return !preferences.GetBool(NeverShow)
            && !(Invariant.TryParse(preferences.GetString(AllowedNextTime), out DateTime allowed) && now < allowed);
    }
}

/// <summary>Asks the player to rate the game.</summary>
public sealed partial class RateUsModel(
    IStoreReviewManager storeReview,
    IShareFeedbackManager feedback,
    IAsyncOperationBlocker blocker,
    ILocalPlayerPrefs preferences,
    TimeProvider time,
    ILogger log) : ModelBase<RateUsModel>(log)
{
    private IDisposable? _inputBlock;

    [Observable] public partial bool AlreadyRated { get; private set; }

    [Observable] public partial RateUsWindowState CurrentState { get; private set; } = RateUsWindowState.DefaultState;

    /// <summary>Set by the screen that opens this one.</summary>
    [Observable] public partial RatingScenarios RatingReason { get; set; }

    /// <summary>Handles a bad rating. After two in a row, the player is never asked again.</summary>
    public void HandleNegativeFeedback(TimeSpan cooldown)
    {
        AlreadyRated = true;
        SetCooldown(cooldown);
        if (preferences.GetBool(RateUsPreferences.WasLastNegative))
        {
            preferences.SetBool(RateUsPreferences.NeverShow, true);
            CurrentState = RateUsWindowState.ThankUser;
            return;
        }
        preferences.SetBool(RateUsPreferences.WasLastNegative, true);
        // The page for feedback is skipped if there is no support address.
        CurrentState = feedback.HasLink(FeedbackLincCode.EmailBug) ? RateUsWindowState.SendingImpressionReport : RateUsWindowState.ThankUser;
    }

    public void HandleNeutralFeedback(TimeSpan cooldown, bool changeState)
    {
        preferences.SetBool(RateUsPreferences.WasLastNegative, false);
        SetCooldown(cooldown);
        if (!changeState)
            return;
        AlreadyRated = true;
        CurrentState = RateUsWindowState.ThankUser;
    }

    public void HandlePositiveFeedback()
    {
        AlreadyRated = true;
        preferences.SetBool(RateUsPreferences.WasLastNegative, false);
        storeReview.LaunchReviewFlow();
    }

    public void ShareFeedback() => feedback.ShareFeedback(FeedbackLincCode.EmailBug);

    /// <summary>Blocks the player's input while the store page opens.</summary>
    public void TryRunBlockedOperation() => _inputBlock ??= blocker.Block(AsyncOperationBlockerCode.RateUsDelay);

    public void TryStopBlockedOperation()
    {
        _inputBlock?.Dispose();
        _inputBlock = null;
    }

    protected override void OnInitialize() =>
        storeReview.RateNativeWindowLaunchInfo.Subscribe(OnNativeRateUsWindowOpened, OnNativeRateUsWindowError).AddTo(CompositeDisposable);

    protected override void OnDispose() => TryStopBlockedOperation();

    private void SetCooldown(TimeSpan cooldown) =>
        preferences.SetString(RateUsPreferences.AllowedNextTime, (time.GetLocalNow().DateTime + cooldown).ToStringInvariant());

    private void OnNativeRateUsWindowOpened(bool isOpened)
    {
        preferences.SetBool(RateUsPreferences.NeverShow, isOpened);
        Close();
    }

    private void OnNativeRateUsWindowError(Exception error)
    {
        Log.Error(error.Message);
        preferences.SetBool(RateUsPreferences.NeverShow, false);
        Close();
    }

    private void Close()
    {
        if (IsInitialized)
            Dispose();
    }
}
