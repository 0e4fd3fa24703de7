/*
 * Builds the text effect themes from three configuration lists, gradients, textures and colours,
 * and finds them by id. The constructor creates and initializes them all, then picks the default,
 * which GetTheme returns for unknown ids. The themes belong to this object and are disposed of
 * with it.
 */
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.Themes;

/// <summary>The themes of special texts, such as the names of winners.</summary>
public interface ITextEffectConfigs : IDisposable
{
    ITextEffectTheme? Default { get; }

    /// <summary>Returns the theme, or the default one if it is missing.</summary>
    ITextEffectTheme? GetTheme(TextEffectThemeId themeId);

    /// <summary>Returns the theme for a player's name.</summary>
    ITextEffectTheme? GetNameTheme(bool isVip, bool isWinner = false) =>
        isVip ? GetTheme(TextEffectThemeId.VipPass) : isWinner ? GetTheme(TextEffectThemeId.Winner) : Default;
}

/// <inheritdoc cref="ITextEffectConfigs"/>
public sealed class TextEffectConfigs : ITextEffectConfigs
{
    /// <summary>
    /// One dictionary serves all three kinds, so an id must be unique across the lists; Add throws
    /// on a repeated one.
    /// </summary>
    private readonly Dictionary<TextEffectThemeId, ITextEffectTheme> _themes = [];
    private readonly ILogger _log;

    public TextEffectConfigs(TextEffectsConfig config, ILogger logger)
    {
        _log = logger;
        foreach (var gradient in config.GradientTextEffectConfigs)
            _themes.Add(gradient.TextEffectThemeId, new GradientTextEffectTheme(gradient));
        foreach (var texture in config.TextureTextEffectConfigs)
            _themes.Add(texture.TextEffectThemeId, new TextureTextEffectTheme(texture));
        foreach (var color in config.ColorTextEffectConfigs)
            _themes.Add(color.TextEffectThemeId, new ColorTextEffectTheme(color));
        foreach (var theme in _themes.Values)
            theme.Initialize();
        Default = _themes.GetValueOrDefault(TextEffectThemeId.Default);
        // This is only logged, so Default stays null and GetTheme returns null for unknown ids.
        if (Default is null)
            logger.Error("Default text effect theme not found");
    }

    public ITextEffectTheme? Default { get; }

    public ITextEffectTheme? GetTheme(TextEffectThemeId themeId)
    {
        if (_themes.TryGetValue(themeId, out var theme))
            return theme;
        // Logged at each failed lookup, not just the first.
        _log.Warn($"Invalid theme id: {themeId}");
        return Default;
    }

    public void Dispose()
    {
        foreach (var theme in _themes.Values)
        {
            // Caught for each theme separately, so that one failure doesn't keep the rest from
            // being disposed of.
            try
            {
                theme.Dispose();
            }
            catch (Exception error)
            {
                _log.Error("Failed to dispose theme", error);
            }
        }
    }
}
