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
        Assert.SkipUnless(OperatingSystem.IsLinux(), "The program is asked to end by a signal.");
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
    public async Task ItStartsAgainAndAgainAndLeavesNothingBehind(string options)
    {
        // A picture that finds no room on the disk keeps nobody from playing.
        Directory.CreateDirectory(Path.Combine(_userFolder, "KrobleArena", "app_icon_large.png"));
        for (var i = 0; i < 2; i++)
        {
            using var program = Start(options);
            await WaitForLogAsync(program, Entered());
            var server = Assert.Single(FindStartedProcesses(), static process => process.Name == "kroble-server");
            // Whoever logs out ends minimized games as well. Ctrl+C asks all programs of a terminal.
            if (i > 0)
                MinimizeWindows();
            Assert.Equal(0, Kill(program.Id, i > 0 ? 15 : 2));
            if (i == 0)
                Assert.Equal(0, Kill(server.Id, 2));
            await program.WaitForExitAsync(TestContext.Current.CancellationToken).WaitAsync(TimeSpan.FromMinutes(3), TestContext.Current.CancellationToken);
            Assert.Equal(0, program.ExitCode);
            Assert.Empty(FindStartedProcesses());
            // The log tells of one run only.
            Assert.Equal([Log], Directory.GetFiles(_userFolder, "*.log", SearchOption.AllDirectories));
            Assert.DoesNotContain("The server has ended", ReadLog());
            File.Delete(Log);
        }
    }

    /// <summary>A double click on its icon starts it twice. A game that was killed keeps nobody from the next one.</summary>
    [Fact]
    public async Task OneWindowIsEnoughForAPlayer()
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

    /// <summary>Other programs may watch as many as the system allows, and only who draws needs it.</summary>
    [Fact]
    public async Task ItStartsWhereNoFilesCanBeWatched()
    {
        const string Forbid = "echo 0 > /proc/sys/user/max_inotify_instances";
        using var probe = Process.Start("sh", ["-c", $"unshare -Ur sh -c '{Forbid}' 2> /dev/null"]);
        await probe.WaitForExitAsync(TestContext.Current.CancellationToken);
        Assert.SkipUnless(probe.ExitCode == 0, "The system lets nobody forbid it to a single program.");
        using var program = Start("--mode 20", before: Forbid);
        await WaitForLogAsync(program, Entered());
        Kill(program.Id, 15);
        await program.WaitForExitAsync(TestContext.Current.CancellationToken).WaitAsync(TimeSpan.FromMinutes(3), TestContext.Current.CancellationToken);
    }

    [Theory]
    [InlineData("--moode 20", "--moode")]
    [InlineData("--mode 13", "20 Krobles battle")]
    [InlineData("--character nobody", "nappo")]
    [InlineData("--server 192.168.1.5", "--server needs HOST:PORT")]
    public async Task AWrongOptionIsToldWithWhatThereIs(string options, string told)
    {
        using var program = Start(options, readsErrors: true);
        var errors = await program.StandardError.ReadToEndAsync(TestContext.Current.CancellationToken);
        await program.WaitForExitAsync(TestContext.Current.CancellationToken);
        Assert.Equal(2, program.ExitCode);
        Assert.Contains(told, errors.Trim().Split('\n')[^1]);
    }

    [LibraryImport("libc", EntryPoint = "kill")]
    private static partial int Kill(int process, int signal);

    [GeneratedRegex("SM: RoomJoined => RoomEntered")]
    private static partial Regex Entered();

    [GeneratedRegex("has another window open")]
    private static partial Regex IsOpenElsewhere();

    /// <summary>Tells all windows of the screen what a window manager would tell them.</summary>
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
        // The program hears of it before the signal.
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

    /// <param name="options">Of the program.</param>
    /// <param name="readsErrors">Whether they are for the test.</param>
    /// <param name="before">What a shell says first, where the program is the master of its own limits.</param>
    private Process Start(string options, bool readsErrors = false, string? before = null)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "kroble-arena");
        options = $"--seconds 300 {options}";
        // Whatever was started in the background doesn't hear Ctrl+C, and neither would what it starts.
        var start = new ProcessStartInfo(
            before is null ? "env" : "unshare",
            before is null ? $"--default-signal=INT \"{program}\" {options}" : $"-Ur sh -c \"{before}; exec '{program}' {options}\"")
        {
            RedirectStandardError = readsErrors,
        };
        start.Environment["XDG_DATA_HOME"] = _userFolder;
        // Schools and offices have proxies, which don't know the server of this machine.
        start.Environment["http_proxy"] = "http://127.0.0.1:1";
        return Process.Start(start)!;
    }

    private async Task WaitForLogAsync(Process program, Regex line)
    {
        // The first start after a build draws all pictures, which takes its time on a busy machine.
        var clock = Stopwatch.StartNew();
        while (clock.Elapsed < TimeSpan.FromMinutes(10) && !program.HasExited)
        {
            if (File.Exists(Log) && line.IsMatch(ReadLog()))
                return;
            await Task.Delay(50, TestContext.Current.CancellationToken);
        }
        throw new InvalidOperationException("It has not come that far.");
    }

    /// <summary>Without keeping the program from writing: it would go on without the line.</summary>
    private string ReadLog()
    {
        using var file = new StreamReader(new FileStream(Log, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete));
        return file.ReadToEnd();
    }

    /// <summary>The program and all that it starts know its folder.</summary>
    private List<(string Name, int Id)> FindStartedProcesses()
    {
        var found = new List<(string, int)>();
        foreach (var process in Process.GetProcesses())
        {
            using (process)
            {
                try
                {
                    if (process.Id != Environment.ProcessId && File.ReadAllText($"/proc/{process.Id}/environ").Contains(_userFolder))
                        found.Add((process.ProcessName, process.Id));
                }
                catch (Exception error) when (error is IOException or UnauthorizedAccessException or InvalidOperationException)
                {
                    // Another user's, or over.
                }
            }
        }
        return found;
    }
}
