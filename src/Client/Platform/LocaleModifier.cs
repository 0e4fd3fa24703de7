using Core.Rx.IoC;
using Engine.Graphics;
using Screens.Resources;

namespace Client.Platform;

/// <summary>Makes sure that texts in every language find their letters.</summary>
public interface ILocaleModifier : IDisposable
{
    /// <summary>Loads further typefaces, and tells when they are in use.</summary>
    void Modify(IObserver<bool> subject, ICompositeDisposable compositeDisposable);

    /// <summary>For the typefaces that came with the game, before anything is loaded.</summary>
    void ModifyInternalFonts();
}

/// <param name="FontEntries">A typeface of the game each.</param>
public sealed record LocaleConfig(IReadOnlyList<LocaleEntry> FontEntries);

/// <param name="ExternalFontResourceId">A typeface to be loaded that stands for the one of the game.</param>
/// <param name="SourceAsset">The one of the game.</param>
/// <param name="InjectAssets">Where it finds the letters that it lacks.</param>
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
                    // Whoever waits for it would wait for ever.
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
