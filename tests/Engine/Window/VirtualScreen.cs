using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine.Tests.Window;

/// <summary>
/// A screen in memory for machines without one. It ends by itself when the last program drawing on it is gone.
/// </summary>
internal sealed partial class VirtualScreen : IDisposable
{
    private readonly Process _process;

    private VirtualScreen(Process process) => _process = process;

    /// <summary>Why windows can't open here, or null when they can.</summary>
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

        // Native code doesn't see what Environment.SetEnvironmentVariable writes.
        _ = SetEnv("DISPLAY", ":" + number, 1);
        // Started programs see only that.
        Environment.SetEnvironmentVariable("DISPLAY", ":" + number);
        screen = new VirtualScreen(process);
        return null;
    }

    public void Dispose()
    {
        if (!_process.HasExited)
            _process.Kill();
        _process.Dispose();
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetEnv(string name, string value, int overwrite);
}
