using Client.Events.Analytics;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.Platform;

/// <summary>
/// A rewarded video of one screen, from the click on its button until the server has granted the reward. Videos of other screens are ignored.
/// </summary>
/// <example><code>
/// _video = new RewardedVideo(advertising, Placement.Treasury, ScreenType.TreasuryPopUp, ActionName.TopUp50Percent, Claim).AddTo(CompositeDisposable);
/// _video.Show();            // Later it calls Claim(videoId), which asks the server and passes the reply to
/// _video.OnClaimed(code);   // which returns whether the reward was granted. If not, Failed emits the reason.
/// </code></example>
public sealed class RewardedVideo : IDisposable
{
    private readonly ICompositeDisposable _compositeDisposable = RxExtensions.CreateCompositeDisposable();
    private readonly ISubject<AdvertisingErrorType> _failed;
    private readonly IAdvertisingManager _advertising;
    private readonly GameEventAdEx.Placement _placement;
    private readonly ScreenType _screen;
    private readonly ActionName _action;
    private readonly Action<string> _claim;
    private bool _isWaiting;
    private string? _cancelledVideo;

    public RewardedVideo(IAdvertisingManager advertising, GameEventAdEx.Placement placement, ScreenType screen, ActionName action, Action<string> claim)
    {
        ArgumentNullException.ThrowIfNull(advertising);
        _advertising = advertising;
        _placement = placement;
        _screen = screen;
        _action = action;
        _claim = claim;
        _failed = RxExtensions.CreateSubject<AdvertisingErrorType>().AddTo(_compositeDisposable);
        advertising.VideoWatchResult.Subscribe(OnWatched).AddTo(_compositeDisposable);
        advertising.AdvertisingError.Subscribe(error => Fail(error.Type, error.Code)).AddTo(_compositeDisposable);
    }

    public IObservable<AdvertisingErrorType> Failed => _failed;

    /// <summary>The reward for analytics events, if the video gives a specific item.</summary>
    public (int StuffId, int Amount) Reward { get; set; }

    /// <summary>The action for the analytics event at the start, if it isn't the one of the reward.</summary>
    public ActionName? StartAction { get; init; }

    public void Show()
    {
        (_isWaiting, _cancelledVideo) = (true, null);
        GameEventAdEx.GameEventAdVideoStarted(_placement, _screen, StartAction ?? _action, Reward.StuffId, Reward.Amount).Publish();
        _advertising.ShowRewardedVideo(_placement.ToString());
    }

    /// <param name="code">The server's reply, or null if it hasn't replied.</param>
    public bool OnClaimed(AdRewardResultCode? code)
    {
        if (code != AdRewardResultCode.Success)
        {
            var (type, number) = code?.ToAdvertisingStatusCode() ?? (AdvertisingErrorType.UnknownError, -1);
            Fail(type, number);
            return false;
        }
        _isWaiting = false;
        GameEventAdEx.GameEventAdVideoFinished(_placement, _screen, _action, Reward.StuffId, Reward.Amount).Publish();
        return true;
    }

    /// <summary>Waits for the server's reply to a claim.</summary>
    public void OnClaiming(IObservable<AdRewardResultCode> answer, Action onGranted, ILogger log) => answer.Subscribe(
        code =>
        {
            if (OnClaimed(code))
                onGranted();
        },
        error =>
        {
            log.Error(error.Message);
            OnClaimLost();
        }).AddTo(_compositeDisposable);

    /// <summary>Called when the server hasn't replied to a claim.</summary>
    public void OnClaimLost() => Fail(AdvertisingErrorType.UnknownError, -1);

    public void Dispose()
    {
        _isWaiting = false;
        _compositeDisposable.Dispose();
    }

    private void OnWatched(AdsWatchResult result)
    {
        // A video that counts as cancelled may still succeed, because the reward can arrive after it was closed.
        if (!_isWaiting && (result.Status != AdsWatchStatus.Success || result.VideoId != _cancelledVideo))
            return;
        if (result.Status == AdsWatchStatus.Success)
        {
            (_isWaiting, _cancelledVideo) = (true, null);
            _claim(result.VideoId);
            return;
        }
        // If it kept waiting, it would handle the next video of another screen.
        (_isWaiting, _cancelledVideo) = (false, result.VideoId);
        _failed.OnNext(AdvertisingErrors.Cancelled);
    }

    private void Fail(AdvertisingErrorType type, int code)
    {
        if (!_isWaiting)
            return;
        _isWaiting = false;
        _failed.OnNext(type);
        GameEventAdEx.GameEventAdVideoErrorWithReward(_placement, _screen, Reward.StuffId, Reward.Amount, code).Publish();
    }
}
