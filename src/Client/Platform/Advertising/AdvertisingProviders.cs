using Core.Rx;
using Core.Rx.IoC;

namespace Client.Platform;

public enum AdsWatchStatus
{
    Success = 0,
    Cancel = 1,
}

/// <param name="Status">Seen to the end or not.</param>
/// <param name="VideoId">For the server, which gives the reward once.</param>
public readonly record struct AdsWatchResult(AdsWatchStatus Status, string VideoId);

/// <summary>Shows videos that are worth something to the player.</summary>
public interface IAdvertisingProvider : IDisposable
{
    IObservable<AdsWatchResult> VideoWatched { get; }

    /// <summary>Codes of its own.</summary>
    IObservable<int> ServiceError { get; }

    bool Initialized { get; }

    bool IsRewardedVideoAvailable { get; }

    void LoadRewardedVideo();

    void PlayRewardedVideo(string placementName, string videoId, IReadOnlyDictionary<string, string> serverArgs);

    void Initialize();

    void OnApplicationPause(bool isPaused);
}

/// <summary>Spares the player all videos, and counts them as seen.</summary>
public sealed class VipPassAdvertisingProvider : IAdvertisingProvider
{
    private ISubject<AdsWatchResult> _videoWatched = RxExtensions.CreateSubject<AdsWatchResult>();
    private ISubject<int> _serviceError = RxExtensions.CreateSubject<int>();

    public IObservable<AdsWatchResult> VideoWatched => _videoWatched;

    public IObservable<int> ServiceError => _serviceError;

    public bool Initialized => true;

    public bool IsRewardedVideoAvailable => true;

    public void LoadRewardedVideo()
    {
    }

    public void PlayRewardedVideo(string placementName, string videoId, IReadOnlyDictionary<string, string> serverArgs) =>
        _videoWatched.OnNext(new AdsWatchResult(AdsWatchStatus.Success, videoId));

    public void Initialize() =>
        (_videoWatched, _serviceError) = (RxExtensions.CreateSubject<AdsWatchResult>(), RxExtensions.CreateSubject<int>());

    public void OnApplicationPause(bool isPaused)
    {
    }

    public void Dispose()
    {
        _videoWatched.Dispose();
        _serviceError.Dispose();
    }
}
