using System.Text.RegularExpressions;
using Engine.Views;

namespace ContentBuilder.Checks;

/// <summary>Checks that views refer to texts by key, so that they can be translated.</summary>
internal static partial class ViewTexts
{
    /// <summary>The folder of views for developers, which aren't translated.</summary>
    private const string DeveloperFolder = "DevTools/";

    // Names that are the same in all languages.
    private static readonly string[] Names = ["Discord", "Facebook", "Instagram", "Reddit", "TikTok", "Twitter", "VK", "YouTube"];

    public static void Check(string folder, TextTable texts, Faults faults)
    {
        // Views that can't be read are reported elsewhere.
        foreach (var (place, text) in ViewLibrary.Load(folder, static _ => { }).FindTexts())
        {
            if (text is ['{', .. var key, '}'])
                faults.Require(texts.Contains(key), $"views/{place}", $"there is no text {key}");
            else if (!place.StartsWith(DeveloperFolder, StringComparison.Ordinal) && !Names.Contains(text))
                faults.Require(!Word().IsMatch(text), $"views/{place}", $"\"{text}\" belongs in texts/en.json, and its key in braces here");
        }
    }

    [GeneratedRegex(@"\p{L}{2}")]
    private static partial Regex Word();
}
