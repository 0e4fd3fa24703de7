/*
 * Turns a click on a star into one of the model's three outcomes and reports the rating when the
 * screen is disposed. Rate passes one or two stars on as negative, three as neutral, and four or
 * five as positive, which launches the store review under a short input block. The model's
 * AlreadyRated flag guards against a second rating and tells OnDispose whether to report a rating
 * or a dismissal. All coroutines run under one tag, so that disposal can stop them together.
 */
using Client.Events.Analytics;
using Client.Platform;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Storage;

namespace Client.RateUs;

/// <summary>Lets the player select up to five stars, and reacts to the rating.</summary>
public sealed partial class RateUsViewModel(
    RateUsModel model, ILocalizer localizer, ICoroutineManager coroutineManager, IAnalyticSystem analytics, ILogger log, ILocalPlayerPrefs preferences)
    : ViewModelBase<RateUsModel, RateUsViewModel>(model, log)
{
    /// <summary>
    /// Key of a stored integer that packs the counts of past ratings, one decimal digit for each
    /// number of stars.
    /// </summary>
    private const string RateCounts = "AnalyticValueOfUserRate";
    private const int MaxRating = 5;

    // In seconds. Long enough for the store page to open.
    private const float InputBlockDuration = 2f;

    private static readonly TimeSpan CooldownOnBadRate = TimeSpan.FromHours(72);
    private static readonly TimeSpan CooldownOnFairRate = TimeSpan.FromHours(48);

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private bool _isFeedbackShared;

    /// <summary>0 until the player has chosen.</summary>
    [Observable] public partial int CurrentStarsCount { get; private set; }

    public bool AlreadyRated => Model.AlreadyRated;

    public string HeaderText => localizer.Localize(Model.CurrentState switch
    {
        RateUsWindowState.SendingImpressionReport => "RATE_US_HEADER_LABEL_NEGATIVE",
        RateUsWindowState.ThankUser => "RATE_US_HEADER_LABEL_POSITIVE",
        _ => "RATE_US_HEADER_LABEL_DEFAULT",
    });

    public string CurrentActiveState => Model.CurrentState.ToString();

    public void RateOneStarButtonClickHandler() => Rate(1);

    public void RateTwoStarsButtonClickHandler() => Rate(2);

    public void RateThreeStarsButtonClickHandler() => Rate(3);

    public void RateFourStarsButtonClickHandler() => Rate(4);

    public void RateFiveStarsButtonClickHandler() => Rate(MaxRating);

    public void CloseWindowButtonClickHandler() => CloseScreen();

    public void ShareFeedback()
    {
        // Set before the screen closes, because OnDispose reads it for the analytics event.
        _isFeedbackShared = true;
        Model.ShareFeedback();
        CloseScreen();
    }

    protected override void OnDispose()
    {
        coroutineManager.KillCoroutines(_coroutineTag);
        var scenario = Model.RatingReason.ToString();
        if (Model.AlreadyRated)
        {
            analytics.Properties.Set(SharedProperty.RateProfile, GetAnalyticValueOfUserRate(CurrentStarsCount));
            new GameEventRatingMark(scenario, CurrentStarsCount, _isFeedbackShared).Publish();
            return;
        }
        // Closing without a rating counts as neutral: it starts the 48 hour cooldown and also
        // clears the mark of a previous bad rating. AlreadyRated stays false, so the event reports
        // 0 stars.
        Model.HandleNeutralFeedback(CooldownOnFairRate, changeState: false);
        new GameEventRatingMark(scenario, 0, IsShared: false).Publish();
    }

    private void Rate(int stars)
    {
        // Ignores the second click of a double click.
        if (Model.AlreadyRated)
            return;
        CurrentStarsCount = stars;
        switch (stars)
        {
            case < 3:
                Model.HandleNegativeFeedback(CooldownOnBadRate);
                break;
            case 3:
                Model.HandleNeutralFeedback(CooldownOnFairRate, changeState: true);
                break;
            default:
                // Sets no cooldown; whether the player is asked again depends on what the native
                // review window reports to the model.
                coroutineManager.RunCoroutine(WaitForReview(), _coroutineTag);
                Model.HandlePositiveFeedback();
                break;
        }
    }

    private IEnumerator<YieldData> WaitForReview()
    {
        // If the coroutine is killed during the wait, the steps after it don't run; the model then
        // releases the block in its own OnDispose.
        Model.TryRunBlockedOperation();
        yield return InputBlockDuration;
        Model.TryStopBlockedOperation();
        CloseScreen();
    }

    /// <summary>Counts the rating. In the result, each digit is the count of one rating, beginning with a single star.</summary>
    private int GetAnalyticValueOfUserRate(int mark)
    {
        var counts = preferences.GetInt(RateCounts);
        var total = 0;
        // Walks from the lowest digit, five stars, up to the ten-thousands, one star. With 10203
        // stored, a mark of 5 gives 10204 and a mark of 1 gives 20203. The clamp stops a count at
        // 9, since a carry would change the neighbouring rating's digit.
        for (var (digit, stars) = (1, MaxRating); stars > 0; (digit, stars) = (digit * 10, stars - 1))
            total += Math.Clamp(counts / digit % 10 + (stars == mark ? 1 : 0), 0, 9) * digit;
        preferences.SetInt(RateCounts, total);
        return total;
    }
}
