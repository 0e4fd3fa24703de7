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

    /// <summary>The stars.</summary>
    DefaultState = 1,

    /// <summary>An apology, and the way to those who make the game.</summary>
    SendingImpressionReport = 2,
    ThankUser = 4,
}

/// <summary>What the player has answered before. It decides when he may be asked again.</summary>
public static class RateUsPreferences
{
    public const string NeverShow = "NeverShowRateUs";
    public const string AllowedNextTime = "RateUsShowAllowedNextTime";
    public const string WasLastNegative = "WasLastRateNegative";

    /// <summary>A time that can't be read keeps nobody from it.</summary>
    public static bool IsRateUsAllowed(this ILocalPlayerPrefs preferences, DateTime now)
    {
        ArgumentNullException.ThrowIfNull(preferences);
        return !preferences.GetBool(NeverShow)
            && !(Invariant.TryParse(preferences.GetString(AllowedNextTime), out DateTime allowed) && now < allowed);
    }
}

/// <summary>Asks how the player likes the game.</summary>
public sealed partial class RateUsModel(
    IStoreReviewManager storeReview,
    IShareFeedbackManager feedback,
    IAsyncOperationBlocker blocker,
    ILocalPlayerPrefs preferences,
    TimeProvider time,
    ILogger log) : ModelBase<RateUsModel>(log)
{
    private IDisposable? _wait;

    [Observable] public partial bool AlreadyRated { get; private set; }

    [Observable] public partial RateUsWindowState CurrentState { get; private set; } = RateUsWindowState.DefaultState;

    /// <summary>Set by whoever opens the screen.</summary>
    [Observable] public partial RatingScenarios RatingReason { get; set; }

    /// <summary>Who wasn't content twice in a row isn't asked again.</summary>
    public void HandleNegativeFeedback(TimeSpan cooldown)
    {
        AlreadyRated = true;
        WaitFor(cooldown);
        if (preferences.GetBool(RateUsPreferences.WasLastNegative))
        {
            preferences.SetBool(RateUsPreferences.NeverShow, true);
            CurrentState = RateUsWindowState.ThankUser;
            return;
        }
        preferences.SetBool(RateUsPreferences.WasLastNegative, true);
        // Where nobody reads letters, the page for them is left out.
        CurrentState = feedback.HasLink(FeedbackLincCode.EmailBug) ? RateUsWindowState.SendingImpressionReport : RateUsWindowState.ThankUser;
    }

    public void HandleNeutralFeedback(TimeSpan cooldown, bool changeState)
    {
        preferences.SetBool(RateUsPreferences.WasLastNegative, false);
        WaitFor(cooldown);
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

    /// <summary>The player waits for the page of the store.</summary>
    public void TryRunBlockedOperation() => _wait ??= blocker.Block(AsyncOperationBlockerCode.RateUsDelay);

    public void TryStopBlockedOperation()
    {
        _wait?.Dispose();
        _wait = null;
    }

    protected override void OnInitialize() =>
        storeReview.RateNativeWindowLaunchInfo.Subscribe(OnNativeRateUsWindowOpened, OnNativeRateUsWindowError).AddTo(CompositeDisposable);

    protected override void OnDispose() => TryStopBlockedOperation();

    private void WaitFor(TimeSpan cooldown) =>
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
