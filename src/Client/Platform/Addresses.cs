using System.ComponentModel;
using System.Diagnostics;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

/// <summary>Opens pages and letters with the programs that the user has chosen for them.</summary>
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
            log.Error("Nothing opens pages or letters", exception);
            return false;
        }
    }

    /// <summary>None for anything else: the system would run it.</summary>
    private static Uri? Find(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeMailto)
            ? uri
            : null;
}
