/*
 * Runs the kroble-server executable as a child process and reads its addresses from the first line
 * of its output, a JSON object with http and tcp. The server lives until its input is closed, as
 * in Stop, or until it is killed.
 */
using System.Diagnostics;
using System.Text.Json;

namespace GameServer.Tests;

/// <summary>A server of its own, as the game starts it.</summary>
internal sealed class ServerProcess : IDisposable
{
    private readonly Process _process;

    private ServerProcess(Process process, JsonElement line)
    {
        _process = process;
        Http = new Uri($"http://{line.GetProperty("http").GetString()}");
        // The port follows the last colon, so [::1]:7000 gives 7000 as well.
        TcpPort = int.Parse(line.GetProperty("tcp").GetString()!.Split(':')[^1]);
    }

    public Uri Http { get; }

    public int TcpPort { get; }

    public static async Task<ServerProcess> StartAsync(string store, params string[] options)
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "kroble-server"), ["serve", "--store", store, .. options])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        var process = Process.Start(start)!;
        // Waits until the server has announced its addresses; null means that its output ended
        // before that.
        var line = await process.StandardOutput.ReadLineAsync()
            ?? throw new InvalidOperationException($"The server has ended with {process.ExitCode}");
        return new ServerProcess(process, JsonDocument.Parse(line).RootElement);
    }

    /// <summary>As the power does: nothing is finished.</summary>
    public void Kill()
    {
        _process.Kill();
        _process.WaitForExit();
    }

    /// <summary>As the game does when it ends.</summary>
    public int Stop()
    {
        _process.StandardInput.Close();
        _process.WaitForExit();
        return _process.ExitCode;
    }

    public void Dispose()
    {
        // A test may have ended the server already. Kill also waits, so the process is gone before
        // the test deletes its folder.
        if (!_process.HasExited)
            Kill();
        _process.Dispose();
    }
}
