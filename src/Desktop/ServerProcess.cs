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
/// The game server of this machine, in a process of its own, which ends with this one. When it dies, another one takes its place, and its
/// ports unless somebody else has them by then.
/// </summary>
internal sealed partial class ServerProcess : IDisposable
{
    private const string Name = "kroble-server";
    private const int MostRestarts = 20;

    // Its last line is one sentence then.
    private const int KnownFailure = 1;

    private static readonly TimeSpan PatienceAtTheEnd = TimeSpan.FromSeconds(5);

    private readonly Lock _lock = new();
    private readonly string[] _arguments;
    private Process? _process;
    private string? _lastWords;
    private int _restarts;
    private bool _isDisposed;

    /// <param name="match">The mode of a match to begin with, in a world of its own.</param>
    /// <param name="character">Whom to play there.</param>
    public ServerProcess(int? match, string? character)
    {
        _arguments =
        [
            "serve", "--store", Path.Combine(UserFolder.Path, match is null ? "server" : "trial"),
            .. match is { } mode ? new[] { "--match", $"{mode}", "--role", "Moderator" } : [],
            .. character is not null ? new[] { "--character", character } : [],
        ];
        // It may end before its start has returned.
        lock (_lock)
            Start();
    }

    /// <summary>Where it is, as soon as it can be reached.</summary>
    public GameConfig? Config { get; private set; }

    /// <summary>It has ended again and again.</summary>
    public bool HasFailed { get; private set; }

    /// <summary>Why, where it knows: its players can't be read or written, for instance, and to try again changes nothing.</summary>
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
        // It saves everything and goes when its input ends.
        process.StandardInput.Close();
        if (!process.WaitForExit(PatienceAtTheEnd))
        {
            process.Kill();
            process.WaitForExit();
        }
        process.Dispose();
    }

    /// <summary>After it has failed.</summary>
    public void TryAgain()
    {
        lock (_lock)
        {
            (HasFailed, _restarts) = (false, 0);
            Start();
        }
    }

    /// <summary>Each line that the server tells begins with it.</summary>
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
            _lastWords = Time().Replace(line.Data, "");
            Log.Warn(line.Data);
        };
        process.Exited += (_, _) => HandleExit(process);
        try
        {
            process.Start();
        }
        catch (Win32Exception exception)
        {
            Log.Error("The server can't be started", exception);
            process.Dispose();
            HasFailed = true;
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
        if (Config is { } known)
            known.MoveTo(address);
        else
            Config = new GameConfig(address, address) { IsAlone = true };
    }

    private void HandleExit(Process process)
    {
        lock (_lock)
        {
            // Ctrl+C asks both to end.
            if (_isDisposed || GameWindow.IsClosing || process != _process)
                return;
            // What it has said last may still be on its way.
            process.WaitForExitAsync().Wait(PatienceAtTheEnd);
            Reason = process.ExitCode == KnownFailure ? _lastWords : null;
            Log.Error($"The server has ended with {process.ExitCode}");
            process.Dispose();
            _process = null;
            if (++_restarts > MostRestarts || (Config is null && _restarts > 1))
                HasFailed = true;
            else
                Start();
        }
    }
}
