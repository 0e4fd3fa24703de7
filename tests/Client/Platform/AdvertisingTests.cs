/*
 * Tests how the advertising manager turns a request for a video into sound, result and error
 * events, and how a RewardedVideo picks out the results that belong to its own screen. The test
 * class is itself the provider behind the manager: a test sets whether a video is available, moves
 * time on with Pass and sends results through _watched. The manager's events are written to _heard
 * as words, so their order is checked along with their content.
 */
using Client.Events.Analytics;
using Client.Platform;
using Client.Profile;
using Client.Server;
using Client.Tests.Profile;
using Core.Coroutines;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;

namespace Client.Tests.Platform;

public sealed class AdvertisingTests : IAdvertisingProvider
{
    private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
    private readonly AsyncOperationBlocker _blocker;
    private readonly UserProfileController _profile = TestProfile.Create();
    private readonly AdvertisingManager _manager;
    private readonly ISubject<AdsWatchResult> _watched = RxExtensions.CreateSubject<AdsWatchResult>();
    private readonly List<string> _heard = [];

    public AdvertisingTests()
    {
        _blocker = new AsyncOperationBlocker(new GameStateMachine(new ConnectionAdapter(new VellumUIDispatcherAdapter())), _coroutines, NullLogger.Instance);
        // Field initializers have run by now, so the manager can already use the observables of
        // this provider although its constructor hasn't finished.
        _manager = new AdvertisingManager(_coroutines, _blocker, _profile, this, NullLogger.Instance);
        // The 5 comes back as the "box" argument that PlayRewardedVideo checks below.
        _manager.Initialize(1, 5);
        _manager.AdvertisingPlaying += isPlaying => _heard.Add(isPlaying ? "silence" : "sound");
        _manager.VideoWatchResult.Subscribe(result => _heard.Add($"{result.Status}"));
        // The count is read while the error is being raised, so "blocked 0" shows that the blocker
        // was released before listeners heard of the error.
        _manager.AdvertisingError.Subscribe(error => _heard.Add($"{error.Type} blocked {_blocker.BlockCount}"));
    }

    public IObservable<AdsWatchResult> VideoWatched => _watched;

    public IObservable<int> ServiceError { get; } = RxExtensions.CreateSubject<int>();

    public bool Initialized => true;

    public bool IsRewardedVideoAvailable { get; private set; }

    [Fact]
    public void LoadingAVideoTimesOutAfterTenSeconds()
    {
        _manager.ShowRewardedVideo("shop");
        Assert.Equal(1, _blocker.BlockCount);
        // Nineteen updates of half a second stay silent; the twentieth, below, reaches ten seconds
        // and brings the timeout.
        Pass(9.5f);
        Assert.Empty(_heard);
        Pass(0.5f);
        Assert.Equal(["VideoLoadingTimeout blocked 0"], _heard);
    }

    [Fact]
    public void SoundResumesHoweverAVideoEnds()
    {
        _manager.ShowRewardedVideo("shop");
        // The video becomes available only after it was requested, so the manager has to notice
        // that in a later coroutine update.
        IsRewardedVideoAvailable = true;
        Pass(0.5f);
        Assert.Equal(["silence"], _heard);
        _watched.OnNext(new AdsWatchResult(AdsWatchStatus.Cancel, ""));
        Assert.Equal(["silence", "sound", "Cancel"], _heard);

        // This time a video is available at once, so no update is needed. Disposing the manager in
        // the middle of it must still bring the sound back; the range skips the three entries of
        // the first video.
        _manager.ShowRewardedVideo("shop");
        _manager.Dispose();
        Assert.Equal(["silence", "sound"], _heard[3..]);
    }

    [Theory]
    [InlineData(AdsWatchStatus.Success, "claims mine")]
    [InlineData(AdsWatchStatus.Cancel, "Cancelled")]
    public void AScreenClaimsOnlyItsOwnVideoAndOnlyIfItWasWatchedToTheEnd(AdsWatchStatus status, string expected)
    {
        IsRewardedVideoAvailable = true;
        var story = new List<string>();
        using var video = new RewardedVideo(
            _manager, GameEventAdEx.Placement.Treasury, ScreenType.TreasuryPopUp, ActionName.TopUp50Percent, id => story.Add($"claims {id}"));
        video.Failed.Subscribe(type => story.Add(type == AdvertisingErrors.Cancelled ? "Cancelled" : $"{type}"));
        // This video was started by someone else before video.Show, so its success must not be
        // claimed although the manager reports it to all subscribers.
        _manager.ShowRewardedVideo("another screen");
        _watched.OnNext(new AdsWatchResult(AdsWatchStatus.Success, "other"));
        video.Show();
        _watched.OnNext(new AdsWatchResult(status, "mine"));
        // Called after a cancelled video too, where it must add nothing. The success that follows
        // is ignored because the screen no longer waits for a video.
        video.OnClaimed(AdRewardResultCode.Success);
        _watched.OnNext(new AdsWatchResult(AdsWatchStatus.Success, "other"));
        Assert.Equal([expected], story);
    }

    [Fact]
    public void ALateRewardIsClaimedOnlyForItsOwnVideo()
    {
        IsRewardedVideoAvailable = true;
        var story = new List<string>();
        using var video = new RewardedVideo(
            _manager, GameEventAdEx.Placement.Store, ScreenType.ItemShopScreen, ActionName.FreeButton, id => story.Add($"claims {id}"));
        video.Show();
        // A cancelled video can still be rewarded later: "mine" is claimed when its success
        // arrives after all, while "other" is passed over. Once OnClaimed has confirmed the
        // reward, a second success for "mine" claims nothing, so the story has one entry.
        _watched.OnNext(new AdsWatchResult(AdsWatchStatus.Cancel, "mine"));
        _watched.OnNext(new AdsWatchResult(AdsWatchStatus.Success, "other"));
        _watched.OnNext(new AdsWatchResult(AdsWatchStatus.Success, "mine"));
        Assert.True(video.OnClaimed(AdRewardResultCode.Success));
        _watched.OnNext(new AdsWatchResult(AdsWatchStatus.Success, "mine"));
        Assert.Equal(["claims mine"], story);
    }

    [Fact]
    public void PlayersWithALicenceSkipVideos()
    {
        // The licence lasts until the highest DateTime, so it can't expire. No video is available
        // and no time passes, so the success comes from the manager alone, still framed by silence
        // and sound.
        _profile.Initialize(new() { Licences = new() { [LicenceFlags.Vip] = DateTime.MaxValue } });
        _manager.ShowRewardedVideo("shop");
        Assert.Equal(["silence", "sound", "Success"], _heard);
    }

    void IAdvertisingProvider.LoadRewardedVideo()
    {
    }

    /// <summary>
    /// Runs inside the manager's call, so a test that plays a video also checks the box number.
    /// </summary>
    void IAdvertisingProvider.PlayRewardedVideo(string placementName, string videoId, IReadOnlyDictionary<string, string> serverArgs) =>
        Assert.Equal("5", serverArgs["box"]);

    void IAdvertisingProvider.Initialize()
    {
    }

    void IAdvertisingProvider.OnApplicationPause(bool isPaused)
    {
    }

    void IDisposable.Dispose()
    {
    }

    /// <summary>
    /// Rounds up to whole steps: 0.7 would run two updates, one second in all. Half seconds are
    /// exact in binary, so 9.5 gives exactly nineteen steps.
    /// </summary>
    private void Pass(float seconds)
    {
        for (; seconds > 0f; seconds -= 0.5f)
            _coroutines.Update(0.5f);
    }
}
