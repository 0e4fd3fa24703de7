using System.Runtime.InteropServices;

namespace Engine.Hosting;

/// <summary>Where windows are opened.</summary>
internal static partial class Screen
{
    private const string X11 = "libX11.so.6";

    /// <summary>Whether somebody answers there. On Linux the window's library ends the process otherwise, without a word.</summary>
    public static bool IsThere()
    {
        if (!OperatingSystem.IsLinux())
            return true;
        if (string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")))
            return false;
        try
        {
            var connection = XOpenDisplay(0);
            if (connection != 0)
                _ = XCloseDisplay(connection);
            return connection != 0;
        }
        catch (DllNotFoundException)
        {
            return false;
        }
    }

    [LibraryImport(X11)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(X11)]
    private static partial int XCloseDisplay(nint display);
}
