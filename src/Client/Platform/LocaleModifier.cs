using Core.Rx.IoC;
using Engine.Graphics;
using Screens.Resources;

namespace Client.Platform;

/// <summary>Sets up fonts, so that texts in every language can be displayed.</summary>
public interface ILocaleModifier : IDisposable
{
    /// <summary>Loads the additional fonts and gives them the fallbacks of the game's own. Emits true at the end, or an error.</summary>
    void Modify(IObserver<bool> subject, ICompositeDisposable compositeDisposable);

    /// <summary>Links the fonts that come with the game, before anything is loaded.</summary>
    void ModifyInternalFonts();
}

/// <param name="FontEntries">One entry per font of the game.</param>
public sealed record LocaleConfig(IReadOnlyList<LocaleEntry> FontEntries);

/// <param name="ExternalFontResourceId">The resource id of an additional font, which gets the same fallbacks as the game's own.</param>
/// <param name="SourceAsset">The game's own font.</param>
/// <param name="InjectAssets">The fonts that supply its missing glyphs.</param>
public sealed record LocaleEntry(string ExternalFontResourceId, Font SourceAsset, IReadOnlyList<Font> InjectAssets);

/// <inheritdoc cref="ILocaleModifier"/>
public sealed class LocaleModifier(LocaleConfig config, IResourceManager resourceManager) : ILocaleModifier
{
    public void ModifyInternalFonts()
    {
        foreach (var entry in config.FontEntries)
        {
            entry.SourceAsset.Fallbacks.Clear();
            entry.SourceAsset.Fallbacks.AddRange(entry.InjectAssets);
            entry.SourceAsset.ForgetMissing();
        }
    }

    public void Modify(IObserver<bool> subject, ICompositeDisposable compositeDisposable) => resourceManager.PreloadAsync(
        config.FontEntries.Select(static entry => entry.ExternalFontResourceId),
        resourceManager.GetNotifier(compositeDisposable)
            .OnSuccess(() =>
            {
                try
                {
                    LinkFonts();
                }
                catch (Exception error)
                {
                    // Without the error, the subscriber would wait forever.
                    subject.OnError(error);
                    return;
                }
                subject.OnNext(true);
            })
            .OnFail(() => subject.OnError(new InvalidOperationException("Error during preloading font assets"))));

    public void Dispose()
    {
    }

    private void LinkFonts()
    {
        foreach (var entry in config.FontEntries)
        {
            var font = resourceManager.PickFromCache<Font>(entry.ExternalFontResourceId);
            font.Fallbacks.AddRange(entry.SourceAsset.Fallbacks);
            font.ForgetMissing();
        }
    }
}
