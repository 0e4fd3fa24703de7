using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Engine.Tests.Window;

namespace Desktop.Tests;

public sealed partial class ProgramTests : IDisposable
{
    private readonly string _userFolder = Directory.CreateTempSubdirectory().FullName;
    private readonly VirtualScreen? _screen;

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

    [Fact]
    public async Task ItStartsInTwoSecondsAndEndsWhenAsked()
    {
        // Other programs may take the processor away, so the best of a few counts.
        var best = double.MaxValue;
        for (var i = 0; i < 3 && best > 2; i++)
        {
            using var program = Start();
            best = Math.Min(best, await ReadFirstFrameAsync(program));
            Assert.Equal(0, Kill(program.Id, 15));
            await program.WaitForExitAsync(TestContext.Current.CancellationToken).WaitAsync(TimeSpan.FromSeconds(10), TestContext.Current.CancellationToken);
            Assert.Equal(0, program.ExitCode);
        }
        Assert.InRange(best, 0, 2);
    }

    [LibraryImport("libc", EntryPoint = "kill")]
    private static partial int Kill(int process, int signal);

    [GeneratedRegex(@"Engine_Hosting_GameHost: First frame after ([\d.]+) s")]
    private static partial Regex FirstFrame();

    private Process Start()
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "kroble-arena"), "--seconds 60");
        start.Environment["XDG_DATA_HOME"] = _userFolder;
        return Process.Start(start)!;
    }

    private async Task<double> ReadFirstFrameAsync(Process program)
    {
        var log = Path.Combine(_userFolder, "KrobleArena", "kroble-arena.log");
        for (var i = 0; i < 1200 && !program.HasExited; i++)
        {
            if (File.Exists(log) && FirstFrame().Match(await File.ReadAllTextAsync(log)) is { Success: true } match)
            {
                File.Delete(log);
                return double.Parse(match.Groups[1].ValueSpan, CultureInfo.InvariantCulture);
            }
            await Task.Delay(50, TestContext.Current.CancellationToken);
        }
        throw new InvalidOperationException("No frame was shown.");
    }
}
