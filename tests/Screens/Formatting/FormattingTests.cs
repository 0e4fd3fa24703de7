/*
 * Checks how texts, countdowns and numbers are turned into what a player reads. The class is its
 * own localizer: three keys have fixed translations and any other key comes back in brackets,
 * which shows whether a text was looked up.
 */
using System.Globalization;
using Core.Client.UI;
using Screens.Formatting;

namespace Screens.Tests.Formatting;

public sealed class FormattingTests : ILocalizer
{
    string ILocalizer.Localize(string? key) => key switch
    {
        "QUEST_DONE" => "{0} of {1}",
        "TIMER_DAYS_AND_HOURS" => "{0}d {1}h",
        "DECIMAL_SIGN" => ",",
        _ => $"[{key}]",
    };

    [Fact]
    public void FormatStringsAreLocalizedWithTheirArguments()
    {
        Assert.Equal("$QUEST_DONE$ #3# #5#", "QUEST_DONE".ToLocalizedFormatString(3, 5));
        Assert.Equal("3 of 5", this.LocalizeAndFormat("$QUEST_DONE$ #3# #5#"));
        Assert.Equal("[HELLO]", this.LocalizeAndFormat("HELLO".ToLocalizedFormatString()));
        Assert.Equal("[HELLO]", this.LocalizeAndFormat("HELLO"));
        // An empty text stays empty. A lookup would have given "[]".
        Assert.Equal("", this.LocalizeAndFormat(""));
    }

    /// <summary>
    /// Negative times count as zero. From 86,400 seconds on, the rows fit whole hours plus one:
    /// 169,199 seconds are 46 whole hours, shown as 47, so "1d 23h", and 172,799 seconds give 48,
    /// so "2d 0h".
    /// </summary>
    [Theory]
    [InlineData(59, "00:00:59")]
    [InlineData(-5, "00:00:00")]
    [InlineData(3725, "01:02:05")]
    [InlineData(86_399, "23:59:59")]
    [InlineData(86_400, "1d 1h")]
    [InlineData(169_199, "1d 23h")]
    [InlineData(172_799, "2d 0h")]
    public void CountdownsShowDaysFromOneDayOn(int seconds, string text) => Assert.Equal(text, seconds.SecondsToUIFormat(this));

    [Fact]
    public void InvariantFormattingIgnoresTheCultureOfTheMachine()
    {
        var before = CultureInfo.CurrentCulture;
        // Cloned because the invariant culture is read-only. The separators are swapped, so code
        // that used the current culture would write "1234,5".
        var machine = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        (machine.NumberFormat.NumberDecimalSeparator, machine.NumberFormat.NumberGroupSeparator) = (",", ".");
        CultureInfo.CurrentCulture = machine;
        try
        {
            Assert.Equal("1234.5", 1234.5f.ToStringInvariant());
            Assert.Equal("+7", 7.ToStringInvariant("+#;-#;0"));
            Assert.True(Invariant.TryParse("1234.5", out double number));
            Assert.Equal(1234.5, number);
            Assert.True(Invariant.TryParse("1,234.5", out decimal price));
            Assert.Equal(1234.5m, price);
            Assert.False(Invariant.TryParse("1.5", out int _));
            // Month first: read with the day first, 31 would be no valid month.
            Assert.True(Invariant.TryParse("12/31/2026", out DateTime day));
            Assert.Equal(new DateTime(2026, 12, 31), day);
        }
        finally
        {
            // Restored even after a failed assertion, or later tests on this thread would run with
            // the swapped separators.
            CultureInfo.CurrentCulture = before;
        }
    }

    [Fact]
    public void NumbersUseTheDecimalSignOfThePlayersLanguage() => Assert.Equal("+1,5", this.LocalizeNumber("+1.5"));

    /// <summary>
    /// Numbers outside one to ten fall back to plain digits.
    /// </summary>
    [Theory]
    [InlineData(4, "IV")]
    [InlineData(10, "X")]
    [InlineData(11, "11")]
    [InlineData(0, "0")]
    public void RomanNumeralsAreUsedUpToTen(int number, string text) => Assert.Equal(text, number.ToRomanNumber());
}
