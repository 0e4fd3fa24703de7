using System.Globalization;
using Core.Client.UI;

namespace Client.Platform;

/// <summary>Knows no language: every text is its key. For whoever shows screens without the texts of the game.</summary>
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
