/*
 * Checks how the locale names of systems map to languages, and which text the localizer picks for
 * a key: that of the chosen language, then the English one, then the key itself. Static texts come
 * from a temporary file, and dynamic ones are laid over them afterwards. The stored
 * OverriddenLocale sets the language, so the results don't depend on the machine.
 */
using Client.Platform;
using Core.Client.UI;
using Screens.Storage;

namespace Client.Tests.Platform;

public sealed class LanguageTests
{
    /// <summary>
    /// Encoding and region are ignored except for Chinese, where region or script decides between
    /// the two forms. "C" and an empty name mean English, but a language that isn't supported is
    /// Unknown.
    /// </summary>
    [Theory]
    [InlineData("de_AT.UTF-8", SystemLanguage.German)]
    [InlineData("pt-BR", SystemLanguage.Portuguese)]
    [InlineData("nb_NO", SystemLanguage.Norwegian)]
    [InlineData("vi", SystemLanguage.Vietnamese)]
    [InlineData("zh_TW", SystemLanguage.ChineseTraditional)]
    [InlineData("zh-Hans-CN", SystemLanguage.ChineseSimplified)]
    [InlineData("C.UTF-8", SystemLanguage.English)]
    [InlineData("", SystemLanguage.English)]
    [InlineData("tlh", SystemLanguage.Unknown)]
    public void LocaleNamesOfDifferentSystemsAreRecognized(string locale, SystemLanguage language) => Assert.Equal(language, DeviceLanguage.Parse(locale));

    [Fact]
    public void ServerTextsReplaceLocalOnesAndEnglishIsTheFallback()
    {
        var file = Path.GetTempFileName();
        File.WriteAllText(file, """{"English":{"A":"a","B":"b","TIME_DAY":"d","TIME_HOUR":"h","TIME_MINUTE":"m","TIME_SECOND":"s"},"German":{"A":"ä"}}""");
        var preferences = new FakePreferences();
        preferences.SetString("OverriddenLocale", "German");
        var localizer = new Localizer(new JsonAdapter(), preferences, file);
        // Errors may have to be shown before any texts are loaded.
        Assert.Equal("A", localizer.Localize("A"));
        localizer.LoadStaticLocale();
        // German has no B, so the English text is used, and null gives an empty text. Placeholders
        // in double braces are replaced if their key is known, otherwise they stay as they are.
        Assert.Equal(["ä", "b", "", "x b {{C}}"], new[] { "A", "B", null, "x {{B}} {{C}}" }.Select(localizer.Localize));
        localizer.LoadDynamicLocale(new Dictionary<string, Dictionary<string, string>> { ["German"] = new() { ["B"] = "be" } });
        Assert.Equal("be", localizer.Localize("B"));
        // Two neighbouring units are shown and the rest is dropped: 3725 seconds are 1 hour, 2
        // minutes and 5 seconds, which gives "01h 02m". Numbers are padded to two digits but not
        // cut, as 100 days show.
        Assert.Equal(
            ["01h 02m", "00m 59s", "01d 00h", "100d 00h"], new[] { 3725, 59, 86400, 8640000 }.Select(localizer.SecondsToLocalizedDayTime));
        File.Delete(file);
    }

    [Fact]
    public void ALanguageWithoutAFontFallsBackToEnglish()
    {
        var file = Path.GetTempFileName();
        // Cuneiform, which common fonts don't contain.
        File.WriteAllText(file, """{"English":{"A":"a"},"Korean":{"A":"\uD808\uDC00"}}""");
        var preferences = new FakePreferences();
        preferences.SetString("OverriddenLocale", "Korean");
        var localizer = new Localizer(new JsonAdapter(), preferences, file);
        localizer.LoadStaticLocale();
        // Korean does have a text for this key, so "a" shows that the language was given up, not
        // that a single text was missing.
        Assert.Equal("a", localizer.Localize("A"));
        File.Delete(file);
    }

    [Fact]
    public void TheLocalizerStubReturnsKeysAsTexts()
    {
        var localizer = new LocalizerStub();
        // The stub doesn't split seconds into units: 90 stays "90".
        Assert.Equal(("A", "", "90"), (localizer.Localize("A"), localizer.Localize(null), localizer.SecondsToLocalizedDayTime(90)));
    }
}
