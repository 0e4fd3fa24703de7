using System.Text.RegularExpressions;
using Engine.Views;

namespace ContentBuilder.Checks;

/// <summary>Screens say what stands in the texts, so that each language can say it in its own way.</summary>
internal static partial class ViewTexts
{
    /// <summary>Only developers read them.</summary>
    private const string DeveloperFolder = "DevTools/";

    // Called so everywhere.
    private static readonly string[] Names = ["Discord", "Facebook", "Instagram", "Reddit", "TikTok", "Twitter", "VK", "YouTube"];

    public static void Check(string folder, TextTable texts, Faults faults)
    {
        // The game leaves out what can't be read, and tells it.
        foreach (var (place, text) in ViewLibrary.Load(folder, static _ => { }).FindTexts())
        {
            if (text is ['{', .. var key, '}'])
                faults.Require(texts.Contains(key), $"views/{place}", $"there is no text {key}");
            else if (!place.StartsWith(DeveloperFolder, StringComparison.Ordinal) && !Names.Contains(text))
                faults.Require(!Word().IsMatch(text), $"views/{place}", $"\"{text}\" belongs into texts/en.json, and its key in braces here");
        }
    }

    [GeneratedRegex(@"\p{L}{2}")]
    private static partial Regex Word();
}
