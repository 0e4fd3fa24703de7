/*
 * Compares the lines of a test with a text file beside the test's source, or rewrites that file
 * first if the variable PIN is 1. A missing file counts as no lines. A difference fails the test
 * with at most 20 changes.
 */
using System.Runtime.CompilerServices;
using Xunit;

namespace Helpers;

/// <summary>Compares lines with a checked-in text file, so that they can't change unnoticed.</summary>
public static class PinnedText
{
    private const string Command = ".ci/pin";

    public static void Check(string file, IEnumerable<string> actualLines, [CallerFilePath] string test = "")
    {
        var path = Path.Combine(Path.GetDirectoryName(test)!, file);
        string[] lines = [.. actualLines];
        if (Environment.GetEnvironmentVariable("PIN") == "1")
        {
            File.Delete(path);
            // No file stands for no lines, so an empty result leaves none behind.
            if (lines.Length > 0)
                File.WriteAllLines(path, lines);
        }
        var pinned = File.Exists(path) ? File.ReadAllLines(path) : [];
        if (pinned.SequenceEqual(lines))
            return;
        // Except compares sets, so a line that only moved or repeats is in neither array.
        var (removed, added) = (pinned.Except(lines).ToArray(), lines.Except(pinned).ToArray());
        if (removed.Length + added.Length == 0)
        {
            // The same lines in another order or number.
            var same = pinned.Zip(lines).TakeWhile(static pair => pair.First == pair.Second).Count();
            (removed, added) = ([.. pinned.Skip(same).Take(1)], [.. lines.Skip(same).Take(1)]);
        }
        var changes = removed.Select(static line => $"- {line}").Concat(added.Select(static line => $"+ {line}"));
        Assert.Fail($"{file} has changed. If this is intended, run {Command} and commit the result.\n{string.Join('\n', changes.Take(20))}");
    }
}
