using Core.Rx;
using Core.Rx.IoC;

namespace Client.Platform;

public enum AdsWatchStatus
{
    Success = 0,
    Cancel = 1,
}

/// <param name="Status">Whether the video was watched to the end.</param>
/// <param name="VideoId">The id by which the server grants each reward only once.</param>
public readonly record struct AdsWatchResult(AdsWatchStatus Status, string VideoId);

/// <summary>Shows videos that reward the player.</summary>
public interface IAdvertisingProvider : IDisposable
{
    IObservable<AdsWatchResult> VideoWatched { get; }

    /// <summary>Emits the provider's own error codes.</summary>
    IObservable<int> ServiceError { get; }

    bool Initialized { get; }

    bool IsRewardedVideoAvailable { get; }

    void LoadRewardedVideo();

    void PlayRewardedVideo(string placementName, string videoId, IReadOnlyDictionary<string, string> serverArgs);

    void Initialize();

    void OnApplicationPause(bool isPaused);
}

/// <summary>Skips all videos and counts them as watched.</summary>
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
