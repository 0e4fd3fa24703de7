using System.Globalization;
using System.Text.RegularExpressions;
using Core.Client.UI;
using Core.Client.Utilities;
using Core.Logging;
using Engine.Graphics;
using Screens.Storage;

namespace Client.Platform;

/// <summary>The tables of localized texts. Texts from the server replace those that come with the program.</summary>
public interface ILocaleTables
{
    bool IsInitialized { get; }

    /// <summary>The languages that have texts.</summary>
    IReadOnlyCollection<string> Languages { get; }

    void LoadStaticLocale();

    void LoadDynamicLocale(IReadOnlyDictionary<string, Dictionary<string, string>> data);
}

/// <summary>Provides texts in the player's language, or in English if there is no translation.</summary>
/// <param name="preferences">Contains the language if the player has chosen a different one than the system's.</param>
/// <param name="staticLocale">The path of the file that comes with the program, with the texts of all languages.</param>
public sealed partial class Localizer(IJsonFacade json, ILocalPlayerPrefs preferences, string staticLocale) : ILocalizer, ILocaleTables, IService
{
    private const string DefaultLanguage = "English";
    public const string OverriddenLocaleKey = "OverriddenLocale";

    private readonly string _currentLanguage = preferences.GetString(OverriddenLocaleKey) is { Length: > 0 } wanted
        ? wanted
        : DeviceLanguage.Current.ToString();

    private Dictionary<string, Dictionary<string, string>>? _localeStrings;
    private Dictionary<string, string>? _currentLocaleStrings;
    private bool _isUnreadable;

    public bool IsInitialized => _localeStrings is not null;

    public IReadOnlyCollection<string> Languages => _localeStrings is { } tables ? tables.Keys : [];

    /// <summary>
    /// Returns the text for a key, or the key itself if there is none: errors are shown even before the texts are loaded. Also replaces keys in
    /// double braces, as in "{{MATCHMAKING_PLAYER}} 2".
    /// </summary>
    public string Localize(string? key)
    {
        if (string.IsNullOrEmpty(key))
            return "";
        return Find(key) ?? Reference().Replace(key, match => Find(match.Groups[1].Value) ?? match.Value);
    }

    /// <summary>Formats a remaining time with its two largest units.</summary>
    public string SecondsToLocalizedDayTime(int time)
    {
        var left = TimeSpan.FromSeconds(time);
        var (first, firstLabel, second, secondLabel) =
            left.Days > 0 ? (left.Days, "TIME_DAY", left.Hours, "TIME_HOUR")
            : left.Hours > 0 ? (left.Hours, "TIME_HOUR", left.Minutes, "TIME_MINUTE")
            : (left.Minutes, "TIME_MINUTE", left.Seconds, "TIME_SECOND");
        return string.Create(CultureInfo.InvariantCulture, $"{first:00}{Localize(firstLabel)} {second:00}{Localize(secondLabel)}");
    }

    public void LoadStaticLocale()
    {
        _localeStrings = json.DeserializeObjectFromFile<Dictionary<string, Dictionary<string, string>>>(staticLocale);
        _currentLocaleStrings = null;
    }

    public void LoadDynamicLocale(IReadOnlyDictionary<string, Dictionary<string, string>> data)
    {
        ArgumentNullException.ThrowIfNull(data);
        var tables = _localeStrings ??= [];
        foreach (var (language, texts) in data)
        {
            if (!tables.TryGetValue(language, out var existingTexts))
            {
                tables[language] = texts;
                continue;
            }
            foreach (var (key, text) in texts)
                existingTexts[key] = text;
        }
    }

    public void Reset() => _currentLocaleStrings = null;

    /// <summary>Keeps the texts until others are loaded, because the message about the error that caused the restart may still be open.</summary>
    public void Dispose() => Reset();

    [GeneratedRegex(@"\{\{(\w+)\}\}")]
    private static partial Regex Reference();

    /// <summary>Returns the texts in the player's language, or null if there are none or the system has no font for them.</summary>
    private Dictionary<string, string>? FindReadable(Dictionary<string, Dictionary<string, string>> tables)
    {
        // Enough texts to contain most letters of the language.
        const int Sample = 50;
        if (_isUnreadable || !tables.TryGetValue(_currentLanguage, out var texts))
            return null;
        _isUnreadable = !texts.Values.Take(Sample).All(Font.Default.CanDraw);
        if (!_isUnreadable)
            return texts;
        LogManager.GetLogger<Localizer>().Warn($"This system has no font for {_currentLanguage}, so the game uses {DefaultLanguage}");
        return null;
    }

    private string? Find(string key)
    {
        if (_localeStrings is not { } tables)
            return null;
        var defaults = tables.GetValueOrDefault(DefaultLanguage);
        var current = _currentLocaleStrings ??= FindReadable(tables) ?? defaults;
        return current?.GetValueOrDefault(key) ?? defaults?.GetValueOrDefault(key);
    }
}
