/*
 * Converts amounts, ids and enum values of an item to the texts and flags that its template shows.
 * The attribute on each class names the conversion it implements, and StuffTemplateProcessor
 * passes the result of Convert to the property. Amount converters format or compare the number
 * directly. The others build or look up a localization key, mostly by overriding GetKey of
 * StuffTextConverterBase, which then localizes it. Nothing is caught here: a value of the wrong
 * type throws in StuffPropertyConverterBase, and the processor logs it.
 */
using Client.Features;
using Core.Client.UI;
using Core.Logging;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Chests;
using Microsoft.Extensions.Logging;
using Screens.Formatting;

namespace Client.Rewards;

/// <summary>
/// The value must be a boxed int. The type test in the base class doesn't convert numbers, so a
/// long with the same amount throws.
/// </summary>
[StuffPropertyConverter(StuffPropertyConverterType.AmountToString)]
public sealed class StuffPropertyConverterAmount : StuffPropertyConverterBase<int>
{
    protected override object Convert(int value, StuffContextType context) => value.ToStringInvariant();
}

[StuffPropertyConverter(StuffPropertyConverterType.AmountToStringWithPlus)]
public sealed class StuffPropertyConverterAmountWithPlus : StuffPropertyConverterBase<int>
{
    /// <summary>
    /// The plus is added without looking at the value, so 5 becomes "+5" and 0 becomes "+0".
    /// </summary>
    protected override object Convert(int value, StuffContextType context) => $"+{value.ToStringInvariant()}";
}

[StuffPropertyConverter(StuffPropertyConverterType.AmountToStringWithX)]
public sealed class StuffPropertyConverterAmountWithX : StuffPropertyConverterBase<int>
{
    /// <summary>
    /// The size tag applies to the x alone, so the digits keep the full size. The property that
    /// shows this must interpret rich text, or the tags become visible.
    /// </summary>
    protected override object Convert(int value, StuffContextType context) => $"<size=70%>x</size>{value.ToStringInvariant()}";
}

[StuffPropertyConverter(StuffPropertyConverterType.AmountToIsAmountPositive)]
public sealed class StuffPropertyConverterIsAmountPositive : StuffPropertyConverterBase<int>
{
    /// <summary>
    /// Returns a bool for properties that switch something on or off. 0 and negative amounts give
    /// false.
    /// </summary>
    protected override object Convert(int value, StuffContextType context) => value > 0;
}

/// <summary>The amount of single items isn't shown.</summary>
[StuffPropertyConverter(StuffPropertyConverterType.AmountToIsAmountInfoActive)]
public sealed class StuffPropertyConverterIsAmountInfoActive : StuffPropertyConverterBase<int>
{
    /// <summary>
    /// The limit is 1, not 0 as in the converter above: an amount of 1 gives false, and 2 gives
    /// true.
    /// </summary>
    protected override object Convert(int value, StuffContextType context) => value > 1;
}

[StuffPropertyConverter(StuffPropertyConverterType.LocalizedText)]
public sealed class StuffPropertyConverterLocalizedText(ILocalizer localizer, ILogger log) : IStuffPropertyConverter
{
    /// <summary>
    /// Implements the interface directly instead of using the typed base class, so it accepts any
    /// type and uses its ToString result as the key. Null is logged and shown as "NULL" instead of
    /// throwing.
    /// </summary>
    public object? Convert(object? value, StuffContextType context)
    {
        if (value is not null)
            return localizer.Localize(value.ToString());
        log.Error("Unable to convert text. It's null");
        return "NULL";
    }
}

/// <summary>Converts a value to a localized text whose key depends on it.</summary>
public abstract class StuffTextConverterBase<T>(ILocalizer localizer) : StuffPropertyConverterBase<T>
{
    protected abstract string GetKey(T value);

    /// <summary>
    /// Sealed, so that subclasses only choose the key and can't skip the localization. The context
    /// is ignored, and a text is therefore the same in all places.
    /// </summary>
    protected sealed override object Convert(T value, StuffContextType context) => localizer.Localize(GetKey(value));
}

[StuffPropertyConverter(StuffPropertyConverterType.InventoryItemIdToName)]
public sealed class StuffPropertyConverterInventoryItemIdToName(ILocalizer localizer) : StuffTextConverterBase<int>(localizer)
{
    /// <summary>
    /// The id 12 gives the key CUSTOMIZE_ITEM_12_NAME, which must exist in the localized texts.
    /// </summary>
    protected override string GetKey(int value) => $"CUSTOMIZE_ITEM_{value.ToStringInvariant()}_NAME";
}

[StuffPropertyConverter(StuffPropertyConverterType.InventoryItemIdToDescription)]
public sealed class StuffPropertyConverterInventoryItemDescription(ILocalizer localizer) : StuffTextConverterBase<int>(localizer)
{
    protected override string GetKey(int value) => $"CUSTOMIZE_ITEM_{value.ToStringInvariant()}_DESCRIPTION";
}

[StuffPropertyConverter(StuffPropertyConverterType.CharacterIdToCharacterName)]
public sealed class StuffPropertyConverterIdToCharacterName(ILocalizer localizer) : StuffTextConverterBase<int>(localizer)
{
    protected override string GetKey(int value) => CharacterNames.GetKey(value);
}

[StuffPropertyConverter(StuffPropertyConverterType.CharacterIdToCharacterDescription)]
public sealed class StuffPropertyConverterIdToCharacterDescription(ILocalizer localizer) : StuffTextConverterBase<int>(localizer)
{
    protected override string GetKey(int value) => $"CHARACTER_{value.ToStringInvariant()}_DESCRIPTION";
}

[StuffPropertyConverter(StuffPropertyConverterType.GameModeIdToName)]
public sealed class StuffPropertyConverterGameModeIdToName(ILocalizer localizer) : StuffTextConverterBase<int>(localizer)
{
    /// <summary>
    /// A key can't be null here, so a game mode without a name key passes an empty key to the
    /// localizer instead of throwing.
    /// </summary>
    protected override string GetKey(int value) => GameModeNames.FindNameKey(value) ?? "";
}

[StuffPropertyConverter(StuffPropertyConverterType.ChestTypeToName)]
public sealed class StuffPropertyConverterChestTypeToName(ILocalizer localizer) : StuffTextConverterBase<ChestType>(localizer)
{
    protected override string GetKey(ChestType value) => value.GetNameKey();
}

[StuffPropertyConverter(StuffPropertyConverterType.ChestTypeToDescription)]
public sealed class StuffPropertyConverterChestTypeToDescription(ILocalizer localizer) : StuffTextConverterBase<ChestType>(localizer)
{
    protected override string GetKey(ChestType value) => $"{value.ToWords().ToUpperInvariant()}_CHEST_DESCRIPTION_LABEL";
}

[StuffPropertyConverter(StuffPropertyConverterType.ChestTypeToInfo)]
public sealed class StuffPropertyConverterChestTypeToInfo(ILocalizer localizer) : StuffTextConverterBase<ChestType>(localizer)
{
    protected override string GetKey(ChestType value) => $"{value.ToWords().ToUpperInvariant()}_CHEST_INFO_LABEL";
}

[StuffPropertyConverter(StuffPropertyConverterType.RarenessToString)]
public sealed class StuffPropertyConverterRarenessToString(ILocalizer localizer) : StuffTextConverterBase<RarenessCode>(localizer)
{
    /// <summary>
    /// The key contains the name of the enum member in upper case, so renaming a member also
    /// requires a new text key. A number without a member would appear as digits, such as
    /// RARENESS_99_NAME.
    /// </summary>
    protected override string GetKey(RarenessCode value) => $"RARENESS_{value.ToString().ToUpperInvariant()}_NAME";
}
