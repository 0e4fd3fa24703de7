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
            File.Delete(path);
            if (lines.Length > 0)
                File.WriteAllLines(path, lines);
        }
        var pinned = File.Exists(path) ? File.ReadAllLines(path) : [];
        if (pinned.SequenceEqual(lines))
            return;
        var changes = pinned.Except(lines).Select(static line => $"- {line}").Concat(lines.Except(pinned).Select(static line => $"+ {line}"));
        Assert.Fail($"{file} no longer holds. If that is meant, run {Command} and commit what it writes.\n{string.Join('\n', changes.Take(20))}");
    }
}
