using Client.App;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

/// <summary>Lets players say in the store what they think of the game.</summary>
public interface IStoreReviewManager
{
    /// <summary>Nobody needs to be asked.</summary>
    bool IsBlocked { get; }

    /// <summary>True when the player has got to see the page; an error ends it, and the next attempt has one of its own.</summary>
    IObservable<bool> RateNativeWindowLaunchInfo { get; }

    void LaunchReviewFlow();
}

/// <summary>The page of the store is all there is on desktops.</summary>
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
        log.Warn("There is no page of the store to open");
        var failed = _launchInfo;
        // Whoever tries again would hear of this error at once.
        _launchInfo = RxExtensions.CreateSubject<bool>();
        failed.OnError(new InvalidOperationException("NoStorePage"));
    }

    public void Dispose() => _launchInfo.Dispose();
}
