using System.ComponentModel;
using System.Diagnostics;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

/// <summary>Opens web and mail addresses with the user's default programs.</summary>
internal static class Addresses
{
    public static bool CanOpen(string address) => Find(address) is not null;

    public static bool TryOpen(string address, ILogger log)
    {
        if (Find(address) is not { } uri)
            return false;
        try
        {
            Process.Start(new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true })?.Dispose();
            return true;
        }
        catch (Win32Exception exception)
        {
            log.Error("No program can open this address", exception);
            return false;
        }
    }

    /// <summary>Returns null for all other schemes, because the system might run them as programs.</summary>
    private static Uri? Find(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri)
        && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeMailto)
            ? uri
            : null;
}
