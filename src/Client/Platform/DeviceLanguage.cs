using System.Runtime.InteropServices;
using Core.Client.UI;

namespace Client.Platform;

/// <summary>
/// The user's language, as configured in the operating system. The program itself uses the invariant culture, so that
/// numbers are formatted alike everywhere.
/// </summary>
public static class DeviceLanguage
{
    private const int LocaleNameMaxLength = 85;

    // In the order of SystemLanguage, which is sorted by the English names.
    private static readonly string[] Codes =
    [
        "af", "ar", "eu", "be", "bg", "ca", "zh", "cs", "da", "nl", "en", "et", "fo", "fi", "fr", "de", "el", "he", "hu", "is", "id", "it",
        "ja", "ko", "lv", "lt", "no", "pl", "pt", "ro", "ru", "sh", "sk", "sl", "es", "sv", "th", "tr", "uk", "vi",
    ];

    public static SystemLanguage Current => Parse(GetLocaleName());

    /// <param name="locale">A locale name of the operating system, such as "de_AT.UTF-8" or "pt-BR".</param>
    public static SystemLanguage Parse(string locale)
    {
        ArgumentNullException.ThrowIfNull(locale);
        var subtags = locale.Split('.', '@')[0].Split('_', '-');
        var code = subtags[0].ToLowerInvariant() switch
        {
            "nb" or "nn" => "no",
            "sr" or "hr" or "bs" => "sh",
            // Systems without a configured language use English.
            "" or "c" or "posix" => "en",
            var languageCode => languageCode,
        };
        if (code == "zh" && subtags.Length > 1)
        {
            return subtags.Any(static subtag => subtag.ToUpperInvariant() is "TW" or "HK" or "MO" or "HANT")
                ? SystemLanguage.ChineseTraditional
                : SystemLanguage.ChineseSimplified;
        }
        var index = Array.IndexOf(Codes, code);
        return index < 0 ? SystemLanguage.Unknown : (SystemLanguage)index;
    }

    private static string GetLocaleName()
    {
        if (OperatingSystem.IsWindows())
        {
            // The user's locale would be wrong, because it only determines the format of numbers and dates.
            var name = new char[LocaleNameMaxLength];
            var length = LCIDToLocaleName(GetUserDefaultUILanguage(), name, name.Length, 0);
            return new string(name, 0, Math.Max(0, length - 1));
        }
        string[] variables = ["LC_ALL", "LC_MESSAGES", "LANG"];
        return variables.Select(Environment.GetEnvironmentVariable).FirstOrDefault(static value => !string.IsNullOrEmpty(value)) ?? "";
    }

    [DllImport("kernel32.dll")]
    private static extern ushort GetUserDefaultUILanguage();

    [DllImport("kernel32.dll", CharSet = CharSet.Unicode)]
    private static extern int LCIDToLocaleName(uint language, [Out] char[] name, int length, uint flags);
}
