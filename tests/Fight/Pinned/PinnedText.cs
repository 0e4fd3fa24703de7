/*
 * Compares lines of text with a file stored beside the calling test and fails with a short list of
 * differences. With PIN set to 1 it writes the file first, so the comparison then succeeds.
 */
using System.Runtime.CompilerServices;

namespace Fight.Tests.Pinned;

/// <summary>A checked-in text beside the tests: what it says may change, but not unnoticed.</summary>
internal static class PinnedText
{
    private const string Command = ".ci/pin";

    public static void Check(string file, IEnumerable<string> found, [CallerFilePath] string test = "")
    {
        var path = Path.Combine(Path.GetDirectoryName(test)!, file);
        string[] lines = [.. found];
        if (Environment.GetEnvironmentVariable("PIN") == "1")
        {
            // An empty result leaves no file, which reads back as no lines.
            File.Delete(path);
            if (lines.Length > 0)
                File.WriteAllLines(path, lines);
        }
        var pinned = File.Exists(path) ? File.ReadAllLines(path) : [];
        if (pinned.SequenceEqual(lines))
            return;
        var (gone, come) = (pinned.Except(lines).ToArray(), lines.Except(pinned).ToArray());
        // Except compares sets, so it misses order and repetition. For a, b against b, a the first
        // differing pair is reported: "- a" and "+ b".
        if (gone.Length + come.Length == 0)
        {
            // They have changed places, or there are more of them.
            var same = pinned.Zip(lines).TakeWhile(static pair => pair.First == pair.Second).Count();
            (gone, come) = ([.. pinned.Skip(same).Take(1)], [.. lines.Skip(same).Take(1)]);
        }
        var changes = gone.Select(static line => $"- {line}").Concat(come.Select(static line => $"+ {line}"));
        Assert.Fail($"{file} no longer holds. If that is meant, run {Command} and commit what it writes.\n{string.Join('\n', changes.Take(20))}");
    }
}
