using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

public interface IAppStoreTools
{
    /// <summary>Opens the page from which the game is installed.</summary>
    void GoToStore();
}

/// <param name="StoreUrl">Empty where there is none.</param>
public sealed record StoreConfig(string StoreUrl = "");

public sealed class AppStoreTools(StoreConfig settings, ILogger log) : IAppStoreTools
{
    public void GoToStore()
    {
        if (!Addresses.TryOpen(settings.StoreUrl, log))
            log.Warn("There is no page of the store to open");
    }
}
