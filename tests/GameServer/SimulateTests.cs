/*
 * Starts the built server executable as a separate process and judges it by its exit code and what
 * it prints. RunAsync launches it and collects both output streams. One test compares the JSON
 * reports of simulated matches, the other passes bad arguments and expects a single error line.
 */
using System.Diagnostics;
using System.Text.Json;

namespace GameServer.Tests;

/// <summary>Tests the command line of the server.</summary>
public class SimulateTests
{
    [Fact]
    public async Task TheSameSeedGivesTheSameMatchReportedInOneLine()
    {
        // Seed 7 runs twice and seed 8 once, each in a process of its own, so equal hashes can't
        // come from state kept in memory.
        var outputs = await Task.WhenAll(new[] { "7", "7", "8" }.Select(static seed => RunAsync("simulate", "--mode", "10", "--players", "2", "--seed", seed)));
        Assert.All(outputs, static output => Assert.Equal((0, ""), (output.ExitCode, output.Errors)));
        // Assert.Single fails unless one line is left after trimming, and hands that line to the
        // parser.
        var reports = Array.ConvertAll(outputs, static output => JsonDocument.Parse(Assert.Single(output.Text.Trim().Split('\n'))).RootElement);
        Assert.Equal(
            [
                "mode", "location", "players", "seed", "ticks", "finished", "winner", "results", "stateHash", "mirrorDifferences",
                "tickMicrosecondsMedian", "tickMicrosecondsP99", "allocatedBytesPerTick", "bytesPerSecondPerPlayer", "fullStateBytes",
            ],
            reports[0].EnumerateObject().Select(static property => property.Name));
        // The winner must also come first in the results, so their order matters.
        Assert.Equal(reports[0].GetProperty("winner").GetString(), reports[0].GetProperty("results")[0].GetProperty("name").GetString());
        var hashes = Array.ConvertAll(reports, static report => report.GetProperty("stateHash").GetString());
        Assert.Equal(hashes[0], hashes[1]);
        Assert.NotEqual(hashes[0], hashes[2]);
    }

    /// <summary>
    /// The first string of a case must occur in the error line, and the rest is the command line:
    /// "simulate --players 17" must give an error that names --players.
    /// </summary>
    [Theory]
    [InlineData("simulate", "play")]
    [InlineData("--mode", "simulate", "--mode")]
    [InlineData("--seed", "simulate", "--seed", "x")]
    [InlineData("--speed", "simulate", "--speed", "3")]
    [InlineData("--players", "simulate", "--players", "17")]
    [InlineData("13; available modes: 1 First steps", "simulate", "--mode", "13")]
    [InlineData("--listen", "serve", "--listen", "home")]
    [InlineData("--listen", "serve", "--listen", "7000")]
    [InlineData("--listen", "serve", "--listen", "127.0.0.1:65535")]
    [InlineData("--store", "serve", "--store")]
    // The lower 16 bits are those of mode 20.
    [InlineData("65556", "simulate", "--mode", "65556")]
    public async Task InvalidArgumentsAreReportedInOneLine(string named, params string[] arguments)
    {
        var output = await RunAsync(arguments);
        Assert.Equal((2, ""), (output.ExitCode, output.Text));
        Assert.Contains(named, Assert.Single(output.Errors.Trim().Split('\n')), StringComparison.Ordinal);
    }

    private static async Task<(int ExitCode, string Text, string Errors)> RunAsync(params string[] arguments)
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "kroble-server"), arguments)
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using var process = Process.Start(start)!;
        // Both streams are read at once and before waiting for the exit, because a child process
        // blocks when it writes to a full pipe.
        var texts = await Task.WhenAll(process.StandardOutput.ReadToEndAsync(), process.StandardError.ReadToEndAsync());
        await process.WaitForExitAsync(TestContext.Current.CancellationToken);
        return (process.ExitCode, texts[0], texts[1]);
    }
}
