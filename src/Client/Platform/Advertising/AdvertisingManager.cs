/*
 * Runs rewarded videos from the request to a single stream of results and a single stream of
 * errors. ShowRewardedVideo plays at once if a video is ready, and otherwise loads one in a
 * coroutine while operations are blocked. The provider reports back through HandleResult or
 * HandleError, which both call EndVideo to reset the shared state before they tell subscribers.
 * Initialize has to come before subscribing, because it replaces both streams. AdRewardsInfo
 * separately mirrors the reward counts of the user's profile.
 */
using System.Globalization;
using Client.Profile;
using Client.Server;
using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Ads;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

/// <summary>The reasons why a video brings no reward. Values below 20 come from the server.</summary>
public enum AdvertisingErrorType
{
    UnknownError = 0,
    LimitExceeded = 2,
    VideoServiceError = 3,
    ServiceNotInitialized = 20,
    ServiceError = 21,
    VideoLoadingTimeout = 22,
}

public static class AdvertisingStatusCodeExt
{
    /// <summary>
    /// Keeps the number and only changes its type, so 2 becomes (LimitExceeded, 2). A server code
    /// without a member here stays an unnamed value, for which ShowAdvertisingError shows no
    /// message.
    /// </summary>
    public static (AdvertisingErrorType Type, int Code) ToAdvertisingStatusCode(this AdRewardResultCode adRewardResultCode) =>
        ((AdvertisingErrorType)adRewardResultCode, (int)adRewardResultCode);
}

/// <summary>Shows rewarded videos. To get the reward, the result has to be sent to the server.</summary>
public interface IAdvertisingManager : IDisposable
{
    event Action<bool>? AdvertisingPlaying;

    bool IsAdvertisingPlaying { get; }

    IObservable<AdsWatchResult> VideoWatchResult { get; }

    IObservable<(AdvertisingErrorType Type, int Code)> AdvertisingError { get; }

    void ShowRewardedVideo(string placementName);

    void Initialize(long userId, int boxId);

    void OnApplicationPause(bool isPaused);
}

/// <param name="profile">Tells whether the player has the licence to skip videos.</param>
/// <param name="service">Shows videos to players without this licence.</param>
public sealed class AdvertisingManager(
    ICoroutineManager coroutineManager,
    IAsyncOperationBlocker operationBlocker,
    IUserProfileController profile,
    IAdvertisingProvider service,
    ILogger log) : IAdvertisingManager
{
    private const float WaitInterval = 0.5f;
    /// <summary>
    /// Together with WaitInterval this gives a video about 10 seconds to load (20 × 0.5).
    /// </summary>
    private const int MaxAttempts = 20;

    /// <summary>
    /// Groups the loading coroutines, so that EndVideo can stop them without touching those of
    /// others.
    /// </summary>
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private readonly VipPassAdvertisingProvider _vipPass = new();
    private ICompositeDisposable? _compositeDisposable;
    private ISubject<AdsWatchResult> _videoWatchResult = RxExtensions.CreateSubject<AdsWatchResult>();
    private ISubject<(AdvertisingErrorType, int)> _advertisingError = RxExtensions.CreateSubject<(AdvertisingErrorType, int)>();
    private string _boxId = "";
    private bool _isAdvertisingPlaying;

    public event Action<bool>? AdvertisingPlaying;

    public bool IsAdvertisingPlaying
    {
        get => _isAdvertisingPlaying;
        private set
        {
            // EndVideo sets false after every outcome, even if no video was open; listeners only
            // hear of real changes.
            if (value == _isAdvertisingPlaying)
                return;
            _isAdvertisingPlaying = value;
            AdvertisingPlaying?.Invoke(value);
        }
    }

    public IObservable<AdsWatchResult> VideoWatchResult => _videoWatchResult;

    public IObservable<(AdvertisingErrorType Type, int Code)> AdvertisingError => _advertisingError;

    /// <summary>
    /// Chosen anew at each use, so a licence that arrives during loading takes effect at the next
    /// check.
    /// </summary>
    private IAdvertisingProvider Provider => profile.Licences.HasLicence(LicenceFlags.RoleAdSkip) ? _vipPass : service;

    public void Initialize(long userId, int boxId)
    {
        // Ends the previous session, if there was one, so that its subscriptions and streams don't
        // live on beside the new ones.
        Dispose();
        _boxId = boxId.ToString(CultureInfo.InvariantCulture);
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _videoWatchResult = RxExtensions.CreateSubject<AdsWatchResult>().AddTo(_compositeDisposable);
        _advertisingError = RxExtensions.CreateSubject<(AdvertisingErrorType, int)>().AddTo(_compositeDisposable);
        // Both providers are connected, because the licence may change later and Provider then
        // switches without another Initialize.
        foreach (var provider in new[] { service, _vipPass })
        {
            // Has to come before the subscriptions, because providers create new streams when they
            // are initialized.
            provider.Initialize();
            provider.VideoWatched.Subscribe(HandleResult, HandleException).AddTo(_compositeDisposable);
            provider.ServiceError.Subscribe(code => HandleError(AdvertisingErrorType.ServiceError, code), HandleException).AddTo(_compositeDisposable);
        }
    }

    public void ShowRewardedVideo(string placementName)
    {
        log.Info($"[AdvertisingManager]: ShowRewardedVideo with {placementName}");
        if (!Provider.Initialized)
            HandleError(AdvertisingErrorType.ServiceNotInitialized, (int)AdvertisingErrorType.ServiceNotInitialized);
        else if (Provider.IsRewardedVideoAvailable)
            Play(placementName);
        else
            coroutineManager.RunCoroutine(LoadAndPlay(placementName), _coroutineTag);
    }

    public void OnApplicationPause(bool isPaused)
    {
        service.OnApplicationPause(isPaused);
        _vipPass.OnApplicationPause(isPaused);
    }

    /// <summary>Counts a video that is still open as ended, so that the game's sounds don't stay paused.</summary>
    public void Dispose()
    {
        if (_compositeDisposable is null)
            return;
        // Comes first, while the streams still exist, since listeners of AdvertisingPlaying are
        // called from here.
        EndVideo();
        _compositeDisposable.Dispose();
        _compositeDisposable = null;
        service.Dispose();
        _vipPass.Dispose();
    }

    private IEnumerator<YieldData> LoadAndPlay(string placementName)
    {
        log.Info($"[AdvertisingManager]: begin loading rewarded video for {placementName}");
        Provider.LoadRewardedVideo();
        operationBlocker.IncrementBlockCount(AsyncOperationBlockerCode.AdvertisingManagerLoadingRewardedVideo);
        // Checks before each wait, so a video that is ready at once causes no delay.
        for (var attempt = 0; attempt < MaxAttempts && !Provider.IsRewardedVideoAvailable; attempt++)
            yield return WaitInterval;
        operationBlocker.Free(AsyncOperationBlockerCode.AdvertisingManagerLoadingRewardedVideo);
        if (Provider.IsRewardedVideoAvailable)
            Play(placementName);
        else
            HandleError(AdvertisingErrorType.VideoLoadingTimeout, (int)AdvertisingErrorType.VideoLoadingTimeout);
    }

    /// <summary>
    /// Gives each playback a new id, which returns in the result and is also passed on in the
    /// server arguments, so that both can be matched to the same video.
    /// </summary>
    private void Play(string placementName)
    {
        var videoId = Guid.NewGuid().ToString("N");
        log.Info($"[AdvertisingManager]: ShowRewardedVideoInternal for {placementName} with [box, {_boxId}];[video_id, {videoId}]");
        // Set before the call, because the provider that skips videos reports its result inside
        // PlayRewardedVideo. Set afterwards, the flag would stay true with no video open.
        IsAdvertisingPlaying = true;
        Provider.PlayRewardedVideo(placementName, videoId, new Dictionary<string, string> { ["box"] = _boxId, ["video_id"] = videoId });
    }

    private void HandleResult(AdsWatchResult result)
    {
        log.Info($"[AdvertisingManager]: handle {result.Status} status for {result.VideoId} videoId");
        // Resets the state before the result goes out, so that a subscriber who starts another
        // video at once doesn't have it ended here.
        EndVideo();
        _videoWatchResult.OnNext(result);
    }

    /// <summary>
    /// Handles errors of the providers and of this class. For its own errors the code repeats the
    /// type, as in (VideoLoadingTimeout, 22); a provider's code 1 becomes (ServiceError, 1).
    /// </summary>
    private void HandleError(AdvertisingErrorType type, int code)
    {
        log.Error($"[AdvertisingManager]: handled status={type} with code={code}");
        EndVideo();
        _advertisingError.OnNext((type, code));
    }

    private void HandleException(Exception exception)
    {
        log.Error($"[AdvertisingManager]: {exception.Message}", exception);
        EndVideo();
    }

    /// <summary>
    /// Also frees the block, because a coroutine that is killed while it waits doesn't reach its
    /// own call to Free. When LoadAndPlay gets here after its timeout, it kills itself, which is
    /// why nothing may follow there.
    /// </summary>
    private void EndVideo()
    {
        coroutineManager.KillCoroutines(_coroutineTag);
        operationBlocker.Free(AsyncOperationBlockerCode.AdvertisingManagerLoadingRewardedVideo);
        IsAdvertisingPlaying = false;
    }
}

/// <summary>Tracks how many video rewards the player has got since the last daily reset.</summary>
public interface IAdRewardsInfo : IReactiveObject<IAdRewardsInfo>, IDisposable
{
    AdRewardsEntry? AdRewards { get; }

    void Initialize(IUserProfileController userProfile);
}

public sealed partial class AdRewardsInfo : ReactiveObject<IAdRewardsInfo>, IAdRewardsInfo
{
    /// <summary>
    /// The subscription to the profile, which also marks this object as initialized.
    /// </summary>
    private IDisposable? _changes;

    [Observable] public partial AdRewardsEntry? AdRewards { get; private set; }

    public void Initialize(IUserProfileController userProfile)
    {
        // A second call is ignored, even with another profile, until Dispose has been called.
        if (_changes is not null)
            return;
        // Takes over the present value directly, so that it's there without waiting for a change.
        AdRewards = userProfile.AdRewards;
        _changes = userProfile.When(profile => profile.AdRewards).Subscribe(rewards => AdRewards = rewards);
    }

    /// <summary>
    /// Stops following the profile but keeps the last value. Initialize can be called again
    /// afterwards.
    /// </summary>
    public void Dispose()
    {
        _changes?.Dispose();
        _changes = null;
    }
}
