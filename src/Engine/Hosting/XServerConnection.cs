using System.Runtime.InteropServices;

namespace Engine.Hosting;

/// <summary>
/// A connection to the X server on Linux. It is opened before the window, because the window library ends the process silently if there is no
/// server.
/// </summary>
internal sealed partial class XServerConnection : IDisposable
{
    private const string X11 = "libX11.so.6";

    private readonly nint _connection;

    private XServerConnection(nint connection) => _connection = connection;

    /// <summary>
    /// Connects to the X server. Keep the connection until the window is open: a server without connections may restart, and refuses new ones
    /// meanwhile.
    /// </summary>
    /// <exception cref="InvalidOperationException">There is no X server.</exception>
    public static XServerConnection? Connect()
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
            // The window library needs libX11 as well, so there can't be a window.
        }
        return connection != 0 ? new XServerConnection(connection) : throw new InvalidOperationException("There is no screen to open a window on.");
    }

    public void Dispose() => _ = XCloseDisplay(_connection);

    [LibraryImport(X11)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(X11)]
    private static partial int XCloseDisplay(nint display);
}
