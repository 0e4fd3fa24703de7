using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Lobby.Tests;

public partial class FeatureTests
{
    // These folders may use all features: one combines them, and the other one contains the tutorial.
    private static readonly string[] Composition = ["App", "Lessons"];

    /// <summary>
    /// Features can be changed independently, since others only use their interfaces, the names of their screens and panels, plain data, and contexts
    /// that must exist before their own.
    /// </summary>
    [Fact]
    public void FeaturesUseEachOtherThroughInterfaces()
    {
        var features = Directory.GetDirectories(Folder())
            .Where(static folder => Path.GetFileName(folder) is not ("bin" or "obj") and var name && !Composition.Contains(name))
            .ToArray();
        Assert.NotEmpty(features);
        var classes = features
            .SelectMany(static folder => ReadAll(folder).SelectMany(static text => Classes().Matches(text))
                .Select(match => (Feature: folder, Name: match.Groups[1].Value)))
            .ToLookup(static declaration => declaration.Name, static declaration => declaration.Feature);
        Assert.Empty(
            from feature in features
            from text in ReadAll(feature)
            from word in Words().Matches(OpenedScreens().Replace(text, "")).Select(static match => match.Value).Distinct()
            where classes.Contains(word) && !classes[word].Contains(feature)
            select $"{Path.GetFileName(feature)} uses {word} of {Path.GetFileName(classes[word].First())}");
    }

    private static IEnumerable<string> ReadAll(string folder) =>
        Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories).Select(static file => Comments().Replace(File.ReadAllText(file), ""));

    private static string Folder([CallerFilePath] string file = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, "../../src/Lobby"));

    [GeneratedRegex(@"\bclass (\w+)")]
    private static partial Regex Classes();

    [GeneratedRegex(@"(?<!\.)\b[A-Z]\w+\b")]
    private static partial Regex Words();

    [GeneratedRegex(@"ShowView<[^(]*>|\w+Sub(View)?Model\b|\[CommunicationContext\([^\]]*\]")]
    private static partial Regex OpenedScreens();

    [GeneratedRegex(@"//[^\n]*|""[^""\n]*""")]
    private static partial Regex Comments();
}
