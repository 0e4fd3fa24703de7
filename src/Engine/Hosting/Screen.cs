using System.Runtime.InteropServices;

namespace Engine.Hosting;

/// <summary>A connection to where windows are opened. On Linux the window's library ends the process, without a word, when nobody answers there.</summary>
internal sealed partial class Screen : IDisposable
{
    private const string X11 = "libX11.so.6";

    private readonly nint _connection;

    private Screen(nint connection) => _connection = connection;

    /// <summary>Keep it until the window is open: a server without any connection may begin anew, and refuses others meanwhile.</summary>
    /// <exception cref="InvalidOperationException">Nobody answers.</exception>
    public static Screen? Connect()
    {
        if (!OperatingSystem.IsLinux())
            return null;
        nint connection = 0;
        try
        {
            if (!string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")))
                connection = XOpenDisplay(0);
        }
        catch (DllNotFoundException)
        {
            // The window's library needs it as well.
        }
        return connection != 0 ? new Screen(connection) : throw new InvalidOperationException("There is no screen to open a window on.");
    }

    public void Dispose() => _ = XCloseDisplay(_connection);

    [LibraryImport(X11)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(X11)]
    private static partial int XCloseDisplay(nint display);
}
