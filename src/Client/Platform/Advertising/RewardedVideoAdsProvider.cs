using Client.Profile;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging;
using Screens.Formatting;

namespace Client.Platform;

/// <summary>A service that plays rewarded videos. It raises its events on the main thread.</summary>
public interface IRewardedVideoService
{
    event Action? Closed;

    /// <summary>Raised when the player has earned the reward, which may be after the video was closed.</summary>
    event Action? Rewarded;

    /// <summary>Raised with an error code of the service when a video can't be loaded or shown.</summary>
    event Action<int>? Failed;

    bool IsInitialized { get; }

    bool IsAvailable { get; }

    /// <summary>Initializes the service. Videos are only loaded by <see cref="Load"/>.</summary>
    /// <param name="apiKey">The game's key for the service; may be empty.</param>
    void Initialize(string apiKey);

    /// <summary>Sets the player who receives the rewards.</summary>
    void SetUserId(string userId);

    void Load();

    /// <param name="placementName">The place in the game where the video was requested.</param>
    /// <param name="serverArgs">Parameters that the service passes on if it contacts the game's server itself.</param>
    void Show(string placementName, IReadOnlyDictionary<string, string> serverArgs);

    void OnApplicationPause(bool isPaused);
}

/// <summary>Turns the events of a video service into one result per video, or two if the reward arrives after a cancellation.</summary>
public sealed class RewardedVideoAdsProvider : IAdvertisingProvider
{
    private readonly IRewardedVideoService _service;
    private readonly IUserProfileController _userProfile;
    private readonly RewardedVideoAdsConfig _config;
    private readonly ILogger _log;
    private ICompositeDisposable _compositeDisposable = RxExtensions.CreateCompositeDisposable();
    private ISubject<AdsWatchResult> _adsWatched = RxExtensions.CreateSubject<AdsWatchResult>();
    private ISubject<int> _serviceError = RxExtensions.CreateSubject<int>();
    private string? _videoId;
    private bool _isRewarded;
    private bool _isClosed;

    public RewardedVideoAdsProvider(IRewardedVideoService service, IUserProfileController userProfile, RewardedVideoAdsConfig config, ILogger log)
    {
        _service = service;
        _userProfile = userProfile;
        _config = config;
        _log = log;
        service.Closed += HandleClosed;
        service.Rewarded += HandleRewarded;
        service.Failed += HandleFailed;
    }

    public IObservable<AdsWatchResult> VideoWatched => _adsWatched;

    public IObservable<int> ServiceError => _serviceError;

    public bool Initialized => _service.IsInitialized;

    public bool IsRewardedVideoAvailable => _service.IsAvailable;

    public void Initialize()
    {
        // The game may have been restarted while a video was open.
        Dispose();
        (_adsWatched, _serviceError) = (RxExtensions.CreateSubject<AdsWatchResult>(), RxExtensions.CreateSubject<int>());
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _compositeDisposable.Follow(_userProfile, profile => profile.ProfileId, id => _service.SetUserId(id.ToStringInvariant()));
        _service.Initialize(_config.ApiKey);
    }

    public void LoadRewardedVideo() => _service.Load();

    public void PlayRewardedVideo(string placementName, string videoId, IReadOnlyDictionary<string, string> serverArgs)
    {
        _videoId = videoId;
        _isRewarded = false;
        _isClosed = false;
        _service.Show(placementName, serverArgs);
    }

    public void OnApplicationPause(bool isPaused) => _service.OnApplicationPause(isPaused);

    public void Dispose()
    {
        _videoId = null;
        _compositeDisposable.Dispose();
        _adsWatched.Dispose();
        _serviceError.Dispose();
    }

    private void HandleRewarded()
    {
        if (_videoId is null)
            return;
        _log.Info("A video is rewarded");
        _isRewarded = true;
        if (_isClosed)
            End(AdsWatchStatus.Success);
    }

    private void HandleClosed()
    {
        if (_videoId is null || _isClosed)
            return;
        _log.Info("A video is closed");
        _isClosed = true;
        End(_isRewarded ? AdsWatchStatus.Success : AdsWatchStatus.Cancel);
    }

    private void End(AdsWatchStatus status)
    {
        var result = new AdsWatchResult(status, _videoId!);
        // A cancelled video keeps its id, because its reward may still arrive.
        if (status == AdsWatchStatus.Success)
            _videoId = null;
        _adsWatched.OnNext(result);
    }

    private void HandleFailed(int code)
    {
        _log.Error($"The video service reports error {code}");
        _videoId = null;
        _serviceError.OnNext(code);
    }
}
