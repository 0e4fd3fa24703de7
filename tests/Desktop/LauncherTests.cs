/*
 * Runs the real start script in a temporary folder that looks like a small repository, with a fake
 * "dotnet" first in the PATH. The fake build joins the source files into the "program", so the
 * output of a start shows which sources it was built from. Each build also adds a line to the file
 * "builds", which lets tests tell a new build from a reused one. Run starts a script, returns its
 * standard output and keeps its standard error in a field for the test that checks messages.
 */
using System.Diagnostics;
using System.Globalization;
using ContentBuilder;

namespace Desktop.Tests;

/// <summary>Tests the script "play" with two source files and a fake build tool. The resulting program prints these files.</summary>
public sealed class LauncherTests : IDisposable
{
    /// <summary>
    /// Imitates the calls of the build tool. "--version" succeeds only if global.json contains
    /// "sdk", and the reported runtime path has a space to test quoting. Any other call is a build:
    /// it is counted, waits while the file "wait" exists, and writes a program that prints the
    /// sources and its arguments. The last line prints source lines with "error" and makes the
    /// build fail, but only after the output was written.
    /// </summary>
    private const string Builder =
        """
        #!/bin/sh
        cd "${0%/*}"
        case $1 in
          --version) exec grep -q sdk global.json ;;
          --list-runtimes) exec echo 'Microsoft.NETCore.App 10.0.0 [/opt/net 10/shared/Microsoft.NETCore.App]' ;;
        esac
        echo >> builds
        while [ -e wait ]; do sleep 0.1; done
        mkdir -p src/Desktop/obj src/Desktop/bin/Release/net10.0
        cd src/Desktop/bin/Release/net10.0
        cat ../../../../*/*.cs > kroble-arena.dll
        printf '#!/bin/sh\necho "%s" "$@"\n[ "$1" != runtime ] || echo "$DOTNET_ROOT"\n' "$(cat kroble-arena.dll)" > kroble-arena
        chmod +x kroble-arena
        ! grep error kroble-arena.dll
        """;

    /// <summary>
    /// The random name keeps tests apart, as each one gets its own instance and folder.
    /// </summary>
    private readonly string _folder = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, Path.GetRandomFileName())).FullName;
    /// <summary>
    /// Holds the standard error of the latest Run, so it must be read before the next one.
    /// </summary>
    private string _errors = "";

    /// <summary>
    /// The lock is a symbolic link whose target is the id of the process that builds.
    /// </summary>
    private string Lock => Path.Combine(_folder, "src/Desktop/obj/lock");

    public LauncherTests()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "It is a shell script.");
        // A copy is executable, and stays so when its content is replaced.
        foreach (var name in new[] { "play", "dotnet" })
            File.Copy(Path.Combine(ContentCompiler.FindFolder(AppContext.BaseDirectory), "..", "play"), Path.Combine(_folder, name));
        Write("dotnet", Builder);
        // The fake tool looks for this word when it is asked for its version.
        Write("global.json", "sdk");
        Write("Directory.Build.props", "");
        Write("src/Core/A.cs", "one");
        Write("src/Desktop/B.cs", "two");
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void TheGameIsOnlyBuiltAfterChangesAndGetsAllArguments()
    {
        Assert.Equal("onetwo --mode 20 a b", Play("--mode", "20", "a b"));
        // The second start finds nothing changed and reuses the first build, so the count stays 1.
        Assert.Equal("onetwo", Play());
        Assert.Equal(1, CountBuilds());
    }

    /// <summary>
    /// "older" gives the new content a date before the last build, so looking for newer files is
    /// not enough. "built elsewhere" leaves a program made from "six" although the source is "one"
    /// again, as it was at the last start through the script.
    /// </summary>
    [Theory]
    [InlineData("changed", "sixtwo")]
    [InlineData("older", "sixtwo")]
    [InlineData("deleted", "two")]
    [InlineData("built elsewhere", "onetwo")]
    public void TheGameIsAlwaysBuiltFromTheCurrentSources(string what, string expected)
    {
        Play();
        var source = Path.Combine(_folder, "src/Core/A.cs");
        if (what == "deleted")
            File.Delete(source);
        else
            Write("src/Core/A.cs", "six");
        if (what == "older")
            File.SetLastWriteTimeUtc(source, new DateTime(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc));
        if (what == "built elsewhere")
        {
            // Without arguments, the fake tool builds directly, bypassing the start script.
            Run("dotnet");
            Write("src/Core/A.cs", "one");
        }

        Assert.Equal(expected, Play());
    }

    [Fact]
    public void TheGameDoesNotStartAfterAFailedBuild()
    {
        Play();
        Write("src/Core/A.cs", "error");
        Assert.Equal("", Play());
        // The failed build has left a program behind. A second start without any change must not
        // mistake it for a finished one.
        Assert.Equal("", Play());
        Write("src/Core/A.cs", "one");
        Assert.Equal("onetwo", Play());
    }

    [Fact]
    public async Task TwoStartsAtOnceBuildOnce()
    {
        // While this file exists, the first build can't end, so the second start comes in the
        // middle of it.
        Write("wait", "");
        // An earlier build was killed.
        Directory.CreateDirectory(Path.GetDirectoryName(Lock)!);
        // The number is far above the highest process id that Linux assigns, so the owner of this
        // lock can't be running. The script must take over such a lock instead of waiting forever.
        File.CreateSymbolicLink(Lock, $"{int.MaxValue}");
        var first = Task.Run(() => Play());
        // The file appears when the first build has begun.
        while (!File.Exists(Path.Combine(_folder, "builds")))
            await Task.Delay(10, TestContext.Current.CancellationToken);
        var second = Task.Run(() => Play());
        // Gives the second start time to reach the lock.
        await Task.Delay(500, TestContext.Current.CancellationToken);
        File.Delete(Path.Combine(_folder, "wait"));

        Assert.Equal(["onetwo", "onetwo"], await Task.WhenAll(first, second));
        Assert.Equal(1, CountBuilds());
        // LinkTarget is null if the link no longer exists, so this checks that the lock was
        // released.
        Assert.Null(new FileInfo(Lock).LinkTarget);
    }

    [Fact]
    public void TheGameCanBeStartedThroughASymbolicLink()
    {
        var commands = Directory.CreateDirectory(Path.Combine(_folder, "commands")).FullName;
        // The script must find the sources next to its real file, not next to the link.
        File.CreateSymbolicLink(Path.Combine(commands, "arena"), Path.Combine(_folder, "play"));
        Assert.Equal("onetwo", Run("commands/arena"));
    }

    /// <summary>
    /// The second line is DOTNET_ROOT as the program sees it: the reported runtime path without
    /// "shared/Microsoft.NETCore.App", and with its space intact.
    /// </summary>
    [Fact]
    public void TheGameGetsThePathOfItsRuntime() => Assert.Equal("onetwo runtime\n/opt/net 10", Play("runtime"));

    /// <summary>
    /// An empty global.json makes the version check fail, and a file in place of the obj folder
    /// prevents writing there. The NU error is reduced to its message, while the compiler error is
    /// shown whole. It ends in "two" because the fake build joins the files without a line break.
    /// </summary>
    [Theory]
    [InlineData("global.json", "", "The game requires the .NET 10 SDK: https://dotnet.microsoft.com/download")]
    [InlineData("src/Desktop/obj", "", "Cannot build the game: no write access to {0}. A user who has it must start the game once.")]
    [InlineData("src/Core/A.cs", "error NU1301: nobody answers [A.csproj]", "nobody answers")]
    [InlineData("src/Core/A.cs", "error CS1002: ; expected", "error CS1002: ; expectedtwo")]
    public void ErrorsTakeAtMostThreeLinesAndEndWithTheReason(string file, string text, string expected)
    {
        Write(file, text);
        Assert.Equal("", Play());
        Assert.Equal(string.Format(CultureInfo.InvariantCulture, expected, _folder), _errors.Trim().Split('\n')[^1]);
        Assert.InRange(_errors.Trim().Split('\n').Length, 1, 3);
    }

    /// <summary>On Windows, the game is built by the name of its folder, which only works with a single project.</summary>
    [Fact]
    public void TheFolderOfTheGameHasOneProject() =>
        Assert.Single(Directory.GetFiles(Path.Combine(ContentCompiler.FindFolder(AppContext.BaseDirectory), "../src/Desktop"), "*.*proj"));

    /// <summary>
    /// Creates missing parent folders and replaces existing content.
    /// </summary>
    private void Write(string name, string text)
    {
        var file = Path.Combine(_folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    private string Play(params string[] arguments) => Run("play", arguments);

    private string Run(string name, params string[] arguments)
    {
        // The working directory is elsewhere, so the script can't rely on being started from its
        // own folder.
        var start = new ProcessStartInfo(Path.Combine(_folder, name), arguments)
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            WorkingDirectory = Path.GetTempPath(),
        };
        // The test folder comes first, so "dotnet" means the fake tool even if a real one is
        // installed.
        start.Environment["PATH"] = $"{_folder}:{Environment.GetEnvironmentVariable("PATH")}";
        // A value inherited from the test run would hide whether the script sets it.
        start.Environment.Remove("DOTNET_ROOT");
        using var process = Process.Start(start)!;
        var output = process.StandardOutput.ReadToEnd().TrimEnd();
        _errors = process.StandardError.ReadToEnd();
        return output;
    }

    /// <summary>
    /// The file only exists after the first build, so this requires at least one.
    /// </summary>
    private int CountBuilds() => File.ReadAllLines(Path.Combine(_folder, "builds")).Length;
}
