using Client.App;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

/// <summary>Lets players review the game in the store.</summary>
public interface IStoreReviewManager
{
    /// <summary>Whether reviews are impossible, so that the player shouldn't be asked for one.</summary>
    bool IsBlocked { get; }

    /// <summary>Emits true when the store page has been opened. An error ends the observable, and later attempts use a new one.</summary>
    IObservable<bool> RateNativeWindowLaunchInfo { get; }

    void LaunchReviewFlow();
}

/// <summary>Opens the store page of the game, because desktops have no review dialog.</summary>
public sealed class StoreReviewManager(StoreConfig settings, ILogger log) : IStoreReviewManager, IAppService
{
    private ISubject<bool> _launchInfo = RxExtensions.CreateSubject<bool>();

    public bool IsBlocked => settings.StoreUrl.Length == 0;

    public IObservable<bool> RateNativeWindowLaunchInfo => _launchInfo;

    public void Initialize()
    {
    }

    public void LaunchReviewFlow()
    {
        if (Addresses.TryOpen(settings.StoreUrl, log))
        {
            _launchInfo.OnNext(true);
            return;
        }
        log.Warn("The store page can't be opened");
        var failed = _launchInfo;
        // The failed subject would report this error again to everyone who subscribes later.
        _launchInfo = RxExtensions.CreateSubject<bool>();
        failed.OnError(new InvalidOperationException("NoStorePage"));
    }

    public void Dispose() => _launchInfo.Dispose();
}
