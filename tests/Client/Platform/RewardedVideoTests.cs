/*
 * Checks how RewardedVideoAdsProvider turns the callbacks of a video service into results for the
 * game. The test class is itself the service for most tests: it raises Rewarded, Closed and Failed
 * by hand and remembers the user id it was given. One test replaces it with ToyTheatre, which
 * needs a running host, a stage and coroutines. In both cases Listen collects the results in one
 * list, in the order of their arrival.
 */
using Autofac;
using Client.Platform;
using Client.Profile;
using Client.Tests.Profile;
using Core.Coroutines;
using Core.Rx;
using Engine.Hosting;
using Game.Common.Entities.Profile;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Widgets.Tweens;

namespace Client.Tests.Platform;

public sealed class RewardedVideoTests : IRewardedVideoService
{
    private readonly List<string> _heard = [];
    private readonly UserProfileController _profile = TestProfile.Create();
    private string? _user;
    private readonly RewardedVideoAdsProvider _provider;

    public RewardedVideoTests()
    {
        // The provider receives this object as its service, so the fields that the service members
        // use must be set before the constructor body runs, as their initializers ensure.
        _provider = new RewardedVideoAdsProvider(this, _profile, new RewardedVideoAdsConfig(), NullLogger.Instance);
        Listen(_provider);
    }

    public event Action? Closed;

    public event Action? Rewarded;

    public event Action<int>? Failed;

    bool IRewardedVideoService.IsInitialized => true;

    bool IRewardedVideoService.IsAvailable => true;

    /// <summary>
    /// R stands for Rewarded, C for Closed and F for Failed. Closing first gives Cancel, and a
    /// reward that comes later adds Success, as in "CR". Repeated callbacks add nothing. After a
    /// failure, which is heard as its code 7, the other callbacks are ignored.
    /// </summary>
    [Theory]
    [InlineData("RC", "Success v")]
    [InlineData("C", "Cancel v")]
    [InlineData("CR", "Cancel v,Success v")]
    [InlineData("CCRR", "Cancel v,Success v")]
    [InlineData("RCC", "Success v")]
    [InlineData("F", "7")]
    [InlineData("FCR", "7")]
    public void AVideoHasOneResultAndALateRewardAddsASecond(string callbacks, string expected)
    {
        _provider.PlayRewardedVideo("shop", "v", new Dictionary<string, string>());
        foreach (var callback in callbacks)
        {
            if (callback == 'F')
                Failed?.Invoke(7);
            else
                (callback == 'R' ? Rewarded : Closed)?.Invoke();
        }
        Assert.Equal(expected, string.Join(',', _heard));
    }

    [Fact]
    public void TheVideoServiceReceivesTheIdOfThePlayer()
    {
        _provider.Initialize();
        // The profile has no player yet, so the id is 0. The next step shows that the provider
        // follows the profile and passes on the new id without another Initialize.
        Assert.Equal("0", _user);
        _profile.Initialize(new UserProfileEntry { Id = 12 });
        Assert.Equal("12", _user);
    }

    [Theory]
    [InlineData(true, "Success v")]
    [InlineData(false, "Cancel v")]
    public void PlayersAreOnlyRewardedIfTheyWatchToTheEnd(bool staysToTheEnd, string expected)
    {
        // The stage and the theatre must use the same coroutine manager that Pass updates, or the
        // video would stand still.
        var coroutines = new CoroutineManagerBase(4, 1000, NullLogger.Instance);
        using var host = new GameHost(new HostOptions { Window = WindowKind.None });
        using var stage = new VisualStage(builder =>
        {
            builder.RegisterInstance<ICoroutineManager>(coroutines);
            builder.RegisterType<TweenManager>().As<ITweenManager>().SingleInstance();
        });
        var theatre = new ToyTheatre(new(stage.Manager), coroutines);
        var provider = new RewardedVideoAdsProvider(theatre, _profile, new RewardedVideoAdsConfig(), NullLogger.Instance);
        provider.Initialize();
        Listen(provider);
        provider.LoadRewardedVideo();
        // Loading takes time, so the video is only available after some steps.
        Pass(0.6f);
        Assert.True(provider.IsRewardedVideoAvailable);

        provider.PlayRewardedVideo("shop", "v", new Dictionary<string, string>());
        Assert.False(provider.IsRewardedVideoAvailable);
        // This stops 0.2 seconds before the end. The next 0.3 seconds pass the end, while
        // ResetLayers closes the video early and must lead to Cancel.
        Pass(ToyTheatreModel.Duration - 0.2f);
        Assert.Empty(_heard);
        if (staysToTheEnd)
            Pass(0.3f);
        else
            stage.Manager.ResetLayers();
        Assert.Equal([expected], _heard);

        // Advances the host and then the coroutines in steps of 0.05 seconds, until at least the
        // given time has passed.
        void Pass(float seconds)
        {
            for (var time = 0f; time < seconds; time += 0.05f)
            {
                host.Step(0.05f);
                coroutines.Update(0.05f);
            }
        }
    }

    void IRewardedVideoService.Initialize(string apiKey)
    {
    }

    void IRewardedVideoService.SetUserId(string userId) => _user = userId;

    void IRewardedVideoService.Load()
    {
    }

    void IRewardedVideoService.Show(string placementName, IReadOnlyDictionary<string, string> serverArgs)
    {
    }

    void IRewardedVideoService.OnApplicationPause(bool isPaused)
    {
    }

    /// <summary>
    /// Results appear as status and video id, such as "Success v", and errors as the bare code, so
    /// a single list shows the order of both.
    /// </summary>
    private void Listen(RewardedVideoAdsProvider provider)
    {
        provider.VideoWatched.Subscribe(result => _heard.Add($"{result.Status} {result.VideoId}"));
        provider.ServiceError.Subscribe(code => _heard.Add($"{code}"));
    }
}
