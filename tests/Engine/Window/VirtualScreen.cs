using System.Diagnostics;
using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Engine.Tests.Window;

/// <summary>
/// A screen in memory for machines without one. Several programs can use it, and it ends with the test run, even if that is killed.
/// </summary>
internal sealed partial class VirtualScreen : IDisposable
{
    private readonly Process _process;

    // The screen ends with its last connection, so this one keeps it running.
    private readonly Socket _connection;

    private VirtualScreen(Process process, Socket connection) => (_process, _connection) = (process, connection);

    /// <summary>Starts a screen if there is none. Returns why windows can't be opened, or null if they can.</summary>
    public static string? TryStart(out VirtualScreen? screen)
    {
        screen = null;
        if (!OperatingSystem.IsLinux() || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")))
            return null;

        Process process;
        try
        {
            process = Process.Start(new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 1280x720x24 -nolisten tcp -terminate")
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!;
        }
        catch (System.ComponentModel.Win32Exception)
        {
            return "There is no screen and Xvfb isn't installed.";
        }

        process.BeginErrorReadLine();
        var number = process.StandardOutput.ReadLine();
        if (string.IsNullOrEmpty(number))
            throw new InvalidOperationException("Xvfb didn't start.");

        screen = new VirtualScreen(process, Connect(number));
        SetDisplay(":" + number);
        return null;
    }

    public void Dispose()
    {
        SetDisplay("");
        _connection.Dispose();
        // If Xvfb has enough time, it removes its lock file.
        if (!_process.WaitForExit(TimeSpan.FromSeconds(5)))
            _process.Kill();
        _process.Dispose();
    }

    private static Socket Connect(string number)
    {
        var connection = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        connection.Connect(new UnixDomainSocketEndPoint("/tmp/.X11-unix/X" + number));
        // The greeting for version 11 of the protocol, with little-endian numbers and without a password.
        connection.Send([(byte)'l', 0, 11, 0, 0, 0, 0, 0, 0, 0, 0, 0]);
        var answer = new byte[1];
        return connection.Receive(answer) == 1 && answer[0] == 1 ? connection : throw new InvalidOperationException("Xvfb refuses programs.");
    }

    private static void SetDisplay(string name)
    {
        // Native code doesn't see what Environment.SetEnvironmentVariable writes.
        _ = SetEnv("DISPLAY", name, 1);
        // Programs that are started from here only see this value.
        Environment.SetEnvironmentVariable("DISPLAY", name);
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetEnv(string name, string value, int overwrite);
}
