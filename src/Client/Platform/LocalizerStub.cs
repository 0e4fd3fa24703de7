using System.Globalization;
using Core.Client.UI;

namespace Client.Platform;

/// <summary>Returns every key as its text. For tools and tests that show screens without the game's texts.</summary>
public sealed class LocalizerStub : ILocalizer, ILocaleTables
{
    public bool IsInitialized => true;

    public IReadOnlyCollection<string> Languages => [];

    public string Localize(string? key) => key ?? "";

    public string SecondsToLocalizedDayTime(int time) => time.ToString(CultureInfo.InvariantCulture);

    public void LoadStaticLocale()
    {
    }

    public void LoadDynamicLocale(IReadOnlyDictionary<string, Dictionary<string, string>> data)
    {
    }
}
