using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

public interface IAppStoreTools
{
    /// <summary>Opens the store page of the game.</summary>
    void GoToStore();
}

/// <param name="StoreUrl">The address of the store page, or an empty string if there is none.</param>
public sealed record StoreConfig(string StoreUrl = "");

public sealed class AppStoreTools(StoreConfig settings, ILogger log) : IAppStoreTools
{
    public void GoToStore()
    {
        if (!Addresses.TryOpen(settings.StoreUrl, log))
            log.Warn("The store page can't be opened");
    }
}
