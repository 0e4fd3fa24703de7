/*
 * Converts item values to looks other than sprites: a rareness to a theme colour, and a character
 * or skin id to a skeleton descriptor. Both base classes seal Convert and leave one step open, so
 * a concrete class only picks the colour in Choose or the skin in GetSkin. The attribute on a
 * concrete class names the converter type that it serves.
 */
using Client.Profile;
using Client.Skeletons;
using Client.Themes;
using Engine.Graphics;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Microsoft.Extensions.Logging;
using Screens.Skeletons;

namespace Client.Rewards;

/// <summary>Converts a rareness to one of the colours of its theme.</summary>
public abstract class StuffColorConverterBase(IColorThemeConfigs themes, ILogger log) : StuffVisualConverterBase<RarenessCode>(log)
{
    /// <summary>
    /// Receives the theme that Convert has already looked up for the rareness, so an override only
    /// has to read one colour from it.
    /// </summary>
    protected abstract Color Choose(ColorTheme theme);

    protected sealed override object Convert(RarenessCode value, StuffContextType context) => Choose(themes.GetThemeForRareness(value));
}

[StuffPropertyConverter(StuffPropertyConverterType.RarenessToRewardBoardColor)]
public sealed class StuffPropertyConverterRarenessToRewardBoardColor(IColorThemeConfigs themes, ILogger log) : StuffColorConverterBase(themes, log)
{
    protected override Color Choose(ColorTheme theme) => theme.RewardBoardTextSprite;
}

[StuffPropertyConverter(StuffPropertyConverterType.RarenessToRewardBoardNameColor)]
public sealed class StuffPropertyConverterRarenessToRewardBoardNameSprite(IColorThemeConfigs themes, ILogger log) : StuffColorConverterBase(themes, log)
{
    protected override Color Choose(ColorTheme theme) => theme.RewardBoardNameSprite;
}

[StuffPropertyConverter(StuffPropertyConverterType.RarenessToShopPopupHeaderTextColor)]
public sealed class StuffPropertyConverterRarenessToPurchaseSubheaderLabel(IColorThemeConfigs themes, ILogger log) : StuffColorConverterBase(themes, log)
{
    protected override Color Choose(ColorTheme theme) => theme.ShopPopupHeaderText;
}

/// <summary>Converts an id to the skeleton of a character in a skin.</summary>
public abstract class StuffFigureConverterBase(ILogger log) : StuffVisualConverterBase<int>(log)
{
    protected override string ConversionDescription => "string {0} to player skelta descriptor";

    /// <summary>
    /// Returns the id of the skin to draw. Whether the input is a character id or already a skin id
    /// depends on the subclass.
    /// </summary>
    protected abstract int GetSkin(int value);

    /// <summary>
    /// The context is not used, so a given skin yields the same front view for the UI wherever it
    /// is shown.
    /// </summary>
    protected sealed override object Convert(int value, StuffContextType context) =>
        PlayerSkeltaSkeletonDescriptor.FromDescription(PlayerDescriptor.FromSkinId(GetSkin(value)), SkeltaSkeletonType.Front, isForUI: true);
}

[StuffPropertyConverter(StuffPropertyConverterType.CharacterIdToCharacterSkeltaDescriptor)]
public sealed class StuffPropertyConverterIdToCharacterSkeltaDescriptor(ILogger log) : StuffFigureConverterBase(log)
{
    /// <summary>
    /// A character appears in the default skin of its definition, so the id must be present in
    /// CharacterDefs.
    /// </summary>
    protected override int GetSkin(int value) => BaseDataFacade.Instance.CharacterDefs[value].DefaultItems.Skin;
}

[StuffPropertyConverter(StuffPropertyConverterType.SkinIdToSkinSkeltaDescriptor)]
public sealed class StuffPropertyConverterIdToCharacterSkinSkeltaDescriptor(ILogger log) : StuffFigureConverterBase(log)
{
    protected override int GetSkin(int value) => value;
}
