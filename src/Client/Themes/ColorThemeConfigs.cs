/*
 * Picks the set of colours that goes with a thing. GetTheme looks at the type first and falls back
 * to the rareness; both ways end in a ColorThemeCode, which GetThemeForCode looks up among the
 * configured themes. A code without a configured theme gets one shared default, so callers needn't
 * handle missing entries.
 */
using Client.Rewards;
using Engine.Graphics;
using Game.Common.Definitions.Enums;

namespace Client.Themes;

/// <summary>The colours around a thing that is offered or given to the player.</summary>
public sealed record ColorTheme
{
    public Color ShopCardBackgroundSprite { get; init; }

    public Color ShopPopupBackgroundSprite { get; init; }

    public Color ShopPopupRightSprite { get; init; }

    public Color ShopPopupFooterSprite { get; init; }

    public Color ShopPopupHeaderText { get; init; }

    public Color RewardGlowSprite { get; init; }

    public Color RewardLightSprite { get; init; }

    public Color RewardVignetteSprite { get; init; }

    public Color RewardBoardTextSprite { get; init; }

    public Color RewardBoardNameSprite { get; init; }

    public Color TitleScreenOfferBackground { get; init; }

    public Color TitleScreenOfferGradient { get; init; }
}

/// <summary>
/// The numbers don't follow the order of rareness, as Uncommon is 14 and Legendary 13, so codes
/// can't be compared to rank things.
/// </summary>
public enum ColorThemeCode
{
    None = 0,
    Krobles = 1,
    GoldKrobles = 2,
    CustomizeChest = 3,
    RegularRareness = 10,
    RareRareness = 11,
    VeryRareRareness = 12,
    LegendaryRareness = 13,
    UncommonRareness = 14,
}

/// <summary>
/// The code is the key for the lookup and may occur only once in the configuration.
/// </summary>
public sealed record ColorThemeSettings(ColorThemeCode Code, ColorTheme Theme);

/// <summary>The colour themes of the configuration.</summary>
public sealed record ColorThemesConfig(IReadOnlyList<ColorThemeSettings> ColorThemes);

/// <summary>Finds the colour theme for the type and rareness of a thing.</summary>
public interface IColorThemeConfigs
{
    ColorTheme GetThemeForCode(ColorThemeCode themeCode);

    ColorTheme GetTheme(ClientStuffType clientStuffType, RarenessCode rareness);

    ColorTheme GetThemeForRareness(RarenessCode rareness);
}

/// <inheritdoc cref="IColorThemeConfigs"/>
public sealed class ColorThemeConfigs(ColorThemesConfig? colorThemesConfig) : IColorThemeConfigs
{
    /// <summary>
    /// None of its colours are set, so each has the default value of Color.
    /// </summary>
    private readonly ColorTheme _default = new();
    /// <summary>
    /// Without a configuration this is empty and every lookup gives the default theme. A code that
    /// occurs twice makes ToDictionary throw, and the constructor with it.
    /// </summary>
    private readonly Dictionary<ColorThemeCode, ColorTheme> _themes =
        colorThemesConfig?.ColorThemes.ToDictionary(static theme => theme.Code, static theme => theme.Theme) ?? [];

    public ColorTheme GetThemeForCode(ColorThemeCode themeCode) => _themes.GetValueOrDefault(themeCode, _default);

    /// <summary>
    /// The four types listed ignore the rareness: Resources_BpMultipliers gets the legendary theme
    /// even if its rareness is Regular.
    /// </summary>
    public ColorTheme GetTheme(ClientStuffType clientStuffType, RarenessCode rareness) => clientStuffType switch
    {
        ClientStuffType.Resources_Krobles => GetThemeForCode(ColorThemeCode.Krobles),
        ClientStuffType.Resources_GoldKrobles => GetThemeForCode(ColorThemeCode.GoldKrobles),
        ClientStuffType.Resources_BpMultipliers => GetThemeForCode(ColorThemeCode.LegendaryRareness),
        ClientStuffType.ChestCustomize => GetThemeForCode(ColorThemeCode.CustomizeChest),
        _ => GetThemeForRareness(rareness),
    };

    /// <summary>
    /// A rareness that isn't listed becomes None, which leads to the default theme unless the
    /// configuration has an entry for None.
    /// </summary>
    public ColorTheme GetThemeForRareness(RarenessCode rareness) => GetThemeForCode(rareness switch
    {
        RarenessCode.Regular => ColorThemeCode.RegularRareness,
        RarenessCode.Uncommon => ColorThemeCode.UncommonRareness,
        RarenessCode.Rare => ColorThemeCode.RareRareness,
        RarenessCode.VeryRare => ColorThemeCode.VeryRareRareness,
        RarenessCode.Legendary => ColorThemeCode.LegendaryRareness,
        _ => ColorThemeCode.None,
    });
}
