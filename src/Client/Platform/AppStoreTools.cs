using System.ComponentModel;
using System.Diagnostics;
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
        // Only an address of the web: the system would run anything else.
        if (!Uri.TryCreate(settings.StoreUrl, UriKind.Absolute, out var address) || address.Scheme != Uri.UriSchemeHttps)
        {
            log.Warn("There is no page of the store to open");
            return;
        }
        try
        {
            Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true })?.Dispose();
        }
        catch (Win32Exception exception)
        {
            log.Error("The page of the store can't be opened", exception);
        }
    }
}
