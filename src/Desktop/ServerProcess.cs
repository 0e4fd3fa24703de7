using System.ComponentModel;
using System.Diagnostics;
using System.Text.Json;
using System.Text.RegularExpressions;
using Client.Server;
using Core.Logging;
using Engine.Hosting;
using Engine.Storage;
using Microsoft.Extensions.Logging;

namespace Desktop;

/// <summary>
/// The local game server, in a process of its own that exits with this one. If it crashes, it is restarted, with the same ports unless they are taken
/// meanwhile.
/// </summary>
internal sealed partial class ServerProcess : IDisposable
{
    private const string Name = "kroble-server";

    // The exit code of errors that the last line of the output explains.
    private const int ExplainedFailure = 1;

    private static readonly TimeSpan ShutdownTimeout = TimeSpan.FromSeconds(5);

    // The minimum time between two starts during the game. While the disk is full, the server exits right after each start.
    private static readonly TimeSpan RestartInterval = TimeSpan.FromSeconds(5);

    private readonly Lock _lock = new();
    private readonly string[] _arguments;
    private Process? _process;
    private string? _lastError;
    private long _startTime;
    private bool _hasRestarted;
    private bool _isDisposed;

    /// <param name="match">The mode of a match to start directly, with separate players.</param>
    /// <param name="character">The character for that match.</param>
    public ServerProcess(int? match, string? character)
    {
        _arguments =
        [
            "serve", "--store", Path.Combine(UserFolder.Path, match is null ? "server" : "trial"),
            .. match is { } mode ? new[] { "--match", $"{mode}", "--role", "Moderator" } : [],
            .. character is not null ? new[] { "--character", character } : [],
        ];
        // The process may exit before it is completely started here.
        lock (_lock)
            Start();
    }

    /// <summary>The address of the server, as soon as it is ready.</summary>
    public GameConfig? Config { get; private set; }

    /// <summary>Whether the server couldn't be started, so that it isn't restarted any more. During the game, restarts never stop.</summary>
    public bool HasFailed { get; private set; }

    /// <summary>The server's own explanation, if it has one. For example, it may be unable to open its player database.</summary>
    public string? Reason { get; private set; }

    private static ILogger Log => field ??= LogManager.GetLogger<ServerProcess>();

    public void Dispose()
    {
        Process? process;
        lock (_lock)
        {
            _isDisposed = true;
            process = _process;
        }
        if (process is null)
            return;
        // The server saves everything and exits when its input is closed.
        process.StandardInput.Close();
        if (!process.WaitForExit(ShutdownTimeout))
        {
            process.Kill();
            process.WaitForExit();
        }
        process.Dispose();
    }

    /// <summary>Restarts the server after it has failed.</summary>
    public void TryAgain()
    {
        lock (_lock)
        {
            (HasFailed, _hasRestarted) = (false, false);
            Start();
        }
    }

    /// <summary>The time at the start of each line that the server writes.</summary>
    [GeneratedRegex(@"^\S{10} \S{8}Z ")]
    private static partial Regex Time();

    private void Start()
    {
        var file = Path.Combine(AppContext.BaseDirectory, OperatingSystem.IsWindows() ? $"{Name}.exe" : Name);
        var start = new ProcessStartInfo(file, _arguments)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            CreateNoWindow = true,
        };
        var process = new Process { StartInfo = start, EnableRaisingEvents = true };
        process.OutputDataReceived += (_, line) => ReadLine(line.Data);
        process.ErrorDataReceived += (_, line) =>
        {
            if (string.IsNullOrEmpty(line.Data))
                return;
            _lastError = Time().Replace(line.Data, "");
            Log.Warn(line.Data);
        };
        process.Exited += (_, _) => HandleExit(process);
        _startTime = Stopwatch.GetTimestamp();
        try
        {
            process.Start();
        }
        catch (Win32Exception exception)
        {
            Log.Error("Cannot start the server", exception);
            process.Dispose();
            if (Config is null)
                HasFailed = true;
            else
                _ = RestartAsync();
            return;
        }
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
        _process = process;
    }

    private void ReadLine(string? line)
    {
        if (line is null || !line.StartsWith('{'))
            return;
        using var ready = JsonDocument.Parse(line);
        var address = $"http://{ready.RootElement.GetProperty("http").GetString()}";
        if (Config is { } config)
            config.MoveTo(address);
        else
            Config = new GameConfig(address, address) { IsAlone = true };
    }

    private void HandleExit(Process process)
    {
        lock (_lock)
        {
            // Ctrl+C ends both processes.
            if (_isDisposed || GameWindow.IsClosing || process != _process)
                return;
            // Wait until its last output has arrived.
            process.WaitForExitAsync().Wait(ShutdownTimeout);
            Reason = process.ExitCode == ExplainedFailure ? _lastError : null;
            Log.Error($"The server exited with code {process.ExitCode}");
            process.Dispose();
            _process = null;
            if (Config is not null)
            {
                _ = RestartAsync();
            }
            else if (_hasRestarted)
            {
                HasFailed = true;
            }
            else
            {
                _hasRestarted = true;
                Start();
            }
        }
    }

    private async Task RestartAsync()
    {
        var pause = RestartInterval - Stopwatch.GetElapsedTime(_startTime);
        if (pause > TimeSpan.Zero)
            await Task.Delay(pause);
        lock (_lock)
        {
            if (!_isDisposed && !GameWindow.IsClosing)
                Start();
        }
    }
}
