using System.Diagnostics;
using System.Text.Json;

namespace Helpers;

/// <summary>A server in a process of its own, as the game starts it.</summary>
public sealed class ServerProcess : TestServer, IDisposable
{
    private readonly Process _process;

    private ServerProcess(Process process, JsonElement line)
        : base(new Uri($"http://{line.GetProperty("http").GetString()}"), int.Parse(line.GetProperty("tcp").GetString()!.Split(':')[^1])) => _process = process;

    private static string Program => Path.Combine(AppContext.BaseDirectory, "kroble-server");

    public static Task<ServerProcess> StartAsync(string store, params string[] options) =>
        StartAsync(new ProcessStartInfo(Program, ["serve", "--store", store, "--lessons", "off", .. options]) { RedirectStandardInput = true });

    /// <summary>Starts the server like a system service, with an empty input.</summary>
    public static Task<ServerProcess> StartServiceAsync(string store) =>
        StartAsync(new ProcessStartInfo("sh", ["-c", "exec \"$0\" serve --store \"$1\" < /dev/null", Program, store]));

    private static async Task<ServerProcess> StartAsync(ProcessStartInfo start)
    {
        start.RedirectStandardOutput = true;
        var process = Process.Start(start)!;
        var line = await process.StandardOutput.ReadLineAsync()
            ?? throw new InvalidOperationException($"The server has ended with {process.ExitCode}");
        return new ServerProcess(process, JsonDocument.Parse(line).RootElement);
    }

    /// <summary>Sends a signal, as the system or a console does, and waits until the server exits.</summary>
    /// <returns>The exit code.</returns>
    public async Task<int> RequestEndAsync(string signal)
    {
        using var timeout = new CancellationTokenSource(TimeSpan.FromMinutes(3));
        await Process.Start("kill", [$"-{signal}", $"{_process.Id}"]).WaitForExitAsync(timeout.Token);
        await _process.WaitForExitAsync(timeout.Token);
        return _process.ExitCode;
    }

    /// <summary>Returns the memory that the server uses, and its processor time since the start.</summary>
    public (long Bytes, TimeSpan Time) Measure()
    {
        _process.Refresh();
        return (_process.WorkingSet64, _process.TotalProcessorTime);
    }

    /// <summary>Kills the server at once, as a crash would.</summary>
    public void Kill()
    {
        _process.Kill();
        _process.WaitForExit();
    }

    /// <summary>Closes the input of the server, as the game does when it exits.</summary>
    public int Stop()
    {
        _process.StandardInput.Close();
        _process.WaitForExit();
        return _process.ExitCode;
    }

    public void Dispose()
    {
        if (!_process.HasExited)
            Kill();
        _process.Dispose();
    }
}
