using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Engine.Tests.Window;

namespace Desktop.Tests;

public sealed partial class ProgramTests : IDisposable
{
    private const string X11 = "libX11.so.6";

    private readonly string _userFolder = Directory.CreateTempSubdirectory().FullName;
    private readonly VirtualScreen? _screen;

    private string Log => Path.Combine(_userFolder, "KrobleArena", "kroble-arena.log");

    public ProgramTests()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "The game is ended by a signal.");
        var whyNot = VirtualScreen.TryStart(out _screen);
        Assert.SkipWhen(whyNot is not null, whyNot ?? "");
    }

    public void Dispose()
    {
        _screen?.Dispose();
        Directory.Delete(_userFolder, recursive: true);
    }

    [Theory]
    [InlineData("--mode 20")]
    [InlineData("")]
    public async Task TheGameCanBeRestartedAndLeavesNoProcessesAndOnlyOneLog(string options)
    {
        // An icon that can't be saved must not prevent the game from starting.
        Directory.CreateDirectory(Path.Combine(_userFolder, "KrobleArena", "app_icon_large.png"));
        for (var i = 0; i < 2; i++)
        {
            using var program = Start(options);
            await WaitForLogAsync(program, Entered());
            var server = Assert.Single(FindStartedProcesses(), static process => process.Name == "kroble-server");
            // Logging out ends minimized games, too. Ctrl+C ends all processes of a terminal.
            if (i > 0)
                MinimizeWindows();
            Assert.Equal(0, Kill(program.Id, i > 0 ? 15 : 2));
            if (i == 0)
                Assert.Equal(0, Kill(server.Id, 2));
            await program.WaitForExitAsync(TestContext.Current.CancellationToken).WaitAsync(TimeSpan.FromMinutes(3), TestContext.Current.CancellationToken);
            Assert.Equal(0, program.ExitCode);
            Assert.Empty(FindStartedProcesses());
            // There is only one log, which doesn't report the end of the server as an error.
            Assert.Equal([Log], Directory.GetFiles(_userFolder, "*.log", SearchOption.AllDirectories));
            Assert.DoesNotContain("The server exited", ReadLog());
            File.Delete(Log);
        }
    }

    /// <summary>A double click may start the game twice. A game that was killed must not block the next one.</summary>
    [Fact]
    public async Task ASecondWindowDoesNotStartAnotherGame()
    {
        using var first = Start("--mode 20");
        await WaitForLogAsync(first, Entered());
        using var second = Start("--mode 20");
        await WaitForLogAsync(second, IsOpenElsewhere());
        Kill(second.Id, 15);
        await second.WaitForExitAsync(TestContext.Current.CancellationToken).WaitAsync(TimeSpan.FromMinutes(3), TestContext.Current.CancellationToken);
        Assert.Equal(0, second.ExitCode);
        Assert.Equal(["kroble-arena", "kroble-server"], FindStartedProcesses().Select(static process => process.Name).Order());

        first.Kill();
        await first.WaitForExitAsync(TestContext.Current.CancellationToken);
        File.Delete(Log);
        using var next = Start("--mode 20");
        await WaitForLogAsync(next, Entered());
        Kill(next.Id, 15);
        await next.WaitForExitAsync(TestContext.Current.CancellationToken).WaitAsync(TimeSpan.FromMinutes(3), TestContext.Current.CancellationToken);
    }

    /// <summary>The server exits right after each start, as it does while the disk is full.</summary>
    [Fact]
    public async Task TheServerIsRestartedWithPausesUntilItCanUseItsFolderAgain()
    {
        using var program = Start("--mode 20");
        await WaitForLogAsync(program, Entered());
        var store = Path.Combine(_userFolder, "KrobleArena", "trial");
        var ready = Path.Combine(store, "server.json");
        File.Delete(ready);
        Directory.Move(store, store + ".old");
        File.WriteAllText(store, "This is not a folder.");
        var clock = Stopwatch.StartNew();
        Kill(FindStartedProcesses().Single(static process => process.Name == "kroble-server").Id, 9);
        await WaitForLogAsync(program, FailedThreeTimes());
        Assert.True(clock.Elapsed > TimeSpan.FromSeconds(8), $"The server was started three times within {clock.Elapsed.TotalSeconds:0.0} s");

        File.Delete(store);
        Directory.Move(store + ".old", store);
        for (clock.Restart(); !File.Exists(ready) && clock.Elapsed < TimeSpan.FromMinutes(1);)
            await Task.Delay(50, TestContext.Current.CancellationToken);
        Assert.True(File.Exists(ready), "The server is not ready.");
        Kill(program.Id, 15);
        await program.WaitForExitAsync(TestContext.Current.CancellationToken).WaitAsync(TimeSpan.FromMinutes(3), TestContext.Current.CancellationToken);
        Assert.Empty(FindStartedProcesses());
    }

    /// <summary>Other programs may use all file watchers of the system, and only authors of content need them.</summary>
    [Fact]
    public async Task TheGameStartsWithoutFileWatchers()
    {
        const string Forbid = "echo 0 > /proc/sys/user/max_inotify_instances";
        using var probe = Process.Start("sh", ["-c", $"unshare -Ur sh -c '{Forbid}' 2> /dev/null"]);
        await probe.WaitForExitAsync(TestContext.Current.CancellationToken);
        Assert.SkipUnless(probe.ExitCode == 0, "The system cannot limit the file watchers of a single program.");
        using var program = Start("--mode 20", before: Forbid);
        await WaitForLogAsync(program, Entered());
        Kill(program.Id, 15);
        await program.WaitForExitAsync(TestContext.Current.CancellationToken).WaitAsync(TimeSpan.FromMinutes(3), TestContext.Current.CancellationToken);
    }

    [Theory]
    [InlineData("--moode 20", "--moode")]
    [InlineData("--mode 13", "20 Krobles battle")]
    [InlineData("--character nobody", "nappo")]
    [InlineData("--server 192.168.1.5", "--server requires HOST:PORT")]
    public async Task WrongOptionsAreReportedWithTheValidOnes(string options, string expected)
    {
        using var program = Start(options, readsErrors: true);
        var errors = await program.StandardError.ReadToEndAsync(TestContext.Current.CancellationToken);
        await program.WaitForExitAsync(TestContext.Current.CancellationToken);
        Assert.Equal(2, program.ExitCode);
        Assert.Contains(expected, errors.Trim().Split('\n')[^1]);
    }

    [LibraryImport("libc", EntryPoint = "kill")]
    private static partial int Kill(int process, int signal);

    [GeneratedRegex("SM: RoomJoined => RoomEntered")]
    private static partial Regex Entered();

    [GeneratedRegex(@"(The server exited with code 1\b.*){3}", RegexOptions.Singleline)]
    private static partial Regex FailedThreeTimes();

    [GeneratedRegex("already running in another window")]
    private static partial Regex IsOpenElsewhere();

    /// <summary>Minimizes all windows of the screen, as a window manager would.</summary>
    private static unsafe void MinimizeWindows()
    {
        const int Iconic = 3;
        var screen = XOpenDisplay(0);
        var state = XInternAtom(screen, "WM_STATE", 0);
        Assert.NotEqual(0, XQueryTree(screen, XDefaultRootWindow(screen), out _, out _, out var windows, out var count));
        var value = stackalloc nint[] { Iconic, 0 };
        for (var i = 0; i < count; i++)
            _ = XChangeProperty(screen, windows[i], state, state, 32, 0, value, 2);
        _ = XFree(windows);
        _ = XCloseDisplay(screen);
        // The game must notice it before it gets the signal.
        Thread.Sleep(500);
    }

    [LibraryImport(X11)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(X11)]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport(X11)]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport(X11, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport(X11)]
    private static unsafe partial int XQueryTree(nint display, nint window, out nint root, out nint parent, out nint* children, out uint count);

    [LibraryImport(X11)]
    private static unsafe partial int XChangeProperty(nint display, nint window, nint property, nint type, int format, int mode, nint* data, int count);

    [LibraryImport(X11)]
    private static unsafe partial int XFree(void* data);

    /// <param name="options">The command line options.</param>
    /// <param name="readsErrors">Whether the test reads the standard error.</param>
    /// <param name="before">A shell command to run first, with the right to change the limits of the process.</param>
    private Process Start(string options, bool readsErrors = false, string? before = null)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "kroble-arena");
        options = $"--seconds 300 {options}";
        // Background processes ignore Ctrl+C, and so would the processes that they start.
        var start = new ProcessStartInfo(
            before is null ? "env" : "unshare",
            before is null ? $"--default-signal=INT \"{program}\" {options}" : $"-Ur sh -c \"{before}; exec '{program}' {options}\"")
        {
            RedirectStandardError = readsErrors,
        };
        start.Environment["XDG_DATA_HOME"] = _userFolder;
        // The game must not use the proxy for the local server, which proxies can't reach.
        start.Environment["http_proxy"] = "http://127.0.0.1:1";
        return Process.Start(start)!;
    }

    private async Task WaitForLogAsync(Process program, Regex line)
    {
        // The first start after a build compiles all pictures, which takes long on a busy machine.
        var clock = Stopwatch.StartNew();
        while (clock.Elapsed < TimeSpan.FromMinutes(10) && !program.HasExited)
        {
            if (File.Exists(Log) && line.IsMatch(ReadLog()))
                return;
            await Task.Delay(50, TestContext.Current.CancellationToken);
        }
        throw new InvalidOperationException("The expected line is not in the log.");
    }

    /// <summary>Reads the log without locking it. The game doesn't write a line while the file is locked.</summary>
    private string ReadLog()
    {
        using var file = new StreamReader(new FileStream(Log, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete));
        return file.ReadToEnd();
    }

    /// <summary>Finds the game and all processes that it has started. Their environment contains the user folder.</summary>
    private List<(string Name, int Id)> FindStartedProcesses()
    {
        var processes = new List<(string, int)>();
        foreach (var process in Process.GetProcesses())
        {
            using (process)
            {
                try
                {
                    if (process.Id != Environment.ProcessId && File.ReadAllText($"/proc/{process.Id}/environ").Contains(_userFolder))
                        processes.Add((process.ProcessName, process.Id));
                }
                catch (Exception error) when (error is IOException or UnauthorizedAccessException or InvalidOperationException)
                {
                    // The process belongs to another user, or has exited.
                }
            }
        }
        return processes;
    }
}
