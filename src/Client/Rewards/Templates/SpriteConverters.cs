/*
 * Converts item values such as ids, amounts, chest types and tags to sprites. Most converters only
 * supply an atlas and a GetName that turns the value into a sprite name, and leave the lookup to
 * their base class. Some also override GetSprite or ConvertNull, where the context or a missing
 * character calls for another picture. The card back converter asks the locator directly, and the
 * static ones at the end name one fixed sprite. Atlas and sprite names must match the resources
 * exactly, because they are plain strings that the compiler can't check.
 */
using Engine.Graphics;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Chests;
using Game.Common.Definitions.Models.GameModes;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Resources;

namespace Client.Rewards;

[StuffPropertyConverter(StuffPropertyConverterType.CharacterIdToCharacterSpriteCharactersAtlas)]
public sealed class StuffPropertyConverterIdToCharaterSprite(IResourcesLocator resources, ILogger log) : StuffSpriteConverterBase<int>(resources, log)
{
    protected override string Atlas => "atlases_specifics_characters";

    /// <summary>
    /// The bare id names the picture of a character. Skins in the same atlas have a "skin" suffix
    /// instead.
    /// </summary>
    protected override string GetName(int value) => value.ToStringInvariant();
}

/// <summary>
/// For example, skin 12305 gives "12005skin3": 12305 % 100 is 5, 12305 / 1000 * 1000 is 12000 by
/// integer division, and 12305 % 1000 / 100 is 3.
/// </summary>
[StuffPropertyConverter(StuffPropertyConverterType.SkinIdToSkinSpriteCharactersAtlas)]
public sealed class StuffPropertyConverterIdToCharacterSkinSprite(IResourcesLocator resources, ILogger log) : StuffSpriteConverterBase<int>(resources, log)
{
    protected override string Atlas => "atlases_specifics_characters";

    /// <summary>The hundreds digit of the id is the number of the skin. With a 0 there, it is the id of the character.</summary>
    protected override string GetName(int value) => $"{(value % 100) + (value / 1000 * 1000)}skin{value % 1000 / 100}";
}

[StuffPropertyConverter(StuffPropertyConverterType.SkinIdToSkinSpriteSkinsAtlas)]
public sealed class StuffPropertyConverterIdToCharacterSkinSpriteSkinsAtlas(IResourcesLocator resources, ILogger log)
    : StuffSpriteConverterBase<int>(resources, log)
{
    protected override string Atlas => "atlases_specifics_skins";

    /// <summary>
    /// This atlas uses the whole skin id as the name, so the id is not split as it is for the
    /// characters atlas.
    /// </summary>
    protected override string GetName(int value) => value.ToStringInvariant();
}

[StuffPropertyConverter(StuffPropertyConverterType.CharacterIdToSkinSpriteSkinsAtlas)]
public sealed class StuffPropertyConverterCharacterIdToCharacterSkinSpriteSkinsAtlas(IResourcesLocator resources, ILogger log)
    : StuffSpriteConverterBase<int>(resources, log)
{
    protected override string Atlas => "atlases_specifics_skins";

    /// <summary>
    /// A character id has a 0 as its hundreds digit, so adding 100 gives the id of its skin number
    /// 1: 12005 becomes "12105". The definitions are not asked for the default skin here.
    /// </summary>
    protected override string GetName(int value) => (value + 100).ToStringInvariant();
}

[StuffPropertyConverter(StuffPropertyConverterType.CharacterIdToSpriteMinimapsAtlas)]
public sealed class StuffPropertyConverterCharacterIdToSpriteMinimapsAtlas(IResourcesLocator resources, ILogger log)
    : StuffSpriteConverterBase<int>(resources, log)
{
    protected override string Atlas => "atlases_specifics_minimapavatars";

    /// <summary>
    /// The minimap pictures are named by skin, not by character, so the default skin is looked up
    /// first. The id must be present in CharacterDefs.
    /// </summary>
    protected override string GetName(int value) => BaseDataFacade.Instance.CharacterDefs[value].DefaultItems.Skin.ToStringInvariant();
}

/// <summary>Items that all characters can use get a common icon instead of a face.</summary>
[StuffPropertyConverter(StuffPropertyConverterType.CharacterOwnerIdToSpriteMinimapsAtlas)]
public sealed class StuffPropertyConverterCharacterOwnerIdToSpriteMinimapsAtlas(IResourcesLocator resources, ILogger log)
    : StuffSpriteConverterBase<int>(resources, log)
{
    protected override string Atlas => "atlases_specifics_minimapavatars";

    /// <summary>
    /// An id without a character definition is expected here and gives an empty name, which
    /// GetSprite takes as the sign to use the common icon.
    /// </summary>
    protected override string GetName(int value) =>
        BaseDataFacade.Instance.CharacterDefs.TryGetValue(value, out var character) ? character.DefaultItems.Skin.ToStringInvariant() : "";

    /// <summary>
    /// The empty name has to be caught before the base lookup, as it does not name a picture in the
    /// minimap atlas.
    /// </summary>
    protected override Sprite GetSprite(string name, StuffContextType context) =>
        name.Length == 0 ? ConvertNull() : base.GetSprite(name, context);

    /// <summary>
    /// Serves both a null value and, through GetSprite, an id without a character. The icon comes
    /// from the quests atlas, so Atlas is not used for it.
    /// </summary>
    protected override Sprite ConvertNull() => Resources.GetSprite("atlases_specifics_quests", "icon_quest_customize");
}

[StuffPropertyConverter(StuffPropertyConverterType.InventoryGraveIdToSprite)]
public sealed class StuffPropertyConverterInventoryGraveNameToSprite(IResourcesLocator resources, ILogger log)
    : StuffSpriteConverterBase<int>(resources, log)
{
    protected override string Atlas => "atlases_specifics_graves";

    /// <summary>
    /// Only the last three digits count, without leading zeros: 4012 gives "grave_12". Ids that
    /// differ only in their thousands therefore share a picture.
    /// </summary>
    protected override string GetName(int value) => $"grave_{value % 1000}";
}

[StuffPropertyConverter(StuffPropertyConverterType.InventoryPedestalIdToSprite)]
public sealed class StuffPropertyConverterInventoryPedestalNameToSprite(IResourcesLocator resources, ILogger log)
    : StuffSpriteConverterBase<int>(resources, log)
{
    protected override string Atlas => "atlases_specifics_pedestals";

    /// <summary>
    /// Works like the grave names: 4007 gives "pedestal_7".
    /// </summary>
    protected override string GetName(int value) => $"pedestal_{value % 1000}";
}

[StuffPropertyConverter(StuffPropertyConverterType.InventoryPerkIdToSprite)]
public sealed class StuffPropertyConverterInventoryPerkIdToSprite(IResourcesLocator resources, ILogger log)
    : StuffSpriteConverterBase<int>(resources, log)
{
    protected override string Atlas => "atlases_specifics_perks";

    /// <summary>
    /// The whole id goes into the name, unlike for graves and pedestals, which drop the thousands.
    /// </summary>
    protected override string GetName(int value) => $"Perks-icon_perk_{value}";
}

/// <summary>
/// Normal and rage weapons share one naming scheme, and their pictures lie in the atlas of the
/// perks. The two subclasses differ only in the converter type they serve, so a change here affects
/// both.
/// </summary>
public abstract class StuffWeaponSpriteConverterBase(IResourcesLocator resources, ILogger log) : StuffSpriteConverterBase<int>(resources, log)
{
    protected override string Atlas => "atlases_specifics_perks";

    protected override string GetName(int value) => $"Perks-icon_weapon_{value}";
}

[StuffPropertyConverter(StuffPropertyConverterType.InventoryWeaponIdToSprite)]
public sealed class StuffPropertyConverterInventoryWeaponIdToSprite(IResourcesLocator resources, ILogger log)
    : StuffWeaponSpriteConverterBase(resources, log);

[StuffPropertyConverter(StuffPropertyConverterType.InventoryRageWeaponIdToSprite)]
public sealed class StuffPropertyConverterInventoryRageWeaponIdToSprite(IResourcesLocator resources, ILogger log)
    : StuffWeaponSpriteConverterBase(resources, log);

[StuffPropertyConverter(StuffPropertyConverterType.GameModeIdToSprite)]
public sealed class StuffPropertyConverterGameModeIdToSprite(IResourcesLocator resources, ILogger log) : StuffSpriteConverterBase<int>(resources, log)
{
    protected override string Atlas => "atlases_newcommon";

    /// <summary>
    /// The switch binds more tightly than the +, so the prefix is put before the result of
    /// whichever arm is chosen. A mode without a word of its own gets its number as the suffix.
    /// </summary>
    protected override string GetName(int value) => "Icons-mode_" + (GameModeCode)value switch
    {
        GameModeCode.BattleForKrobles => "solo",
        GameModeCode.BattleForKroblesHardcore => "hard",
        GameModeCode.CoopHotSpot => "coop",
        GameModeCode.CoopLama => "lama",
        _ => value.ToStringInvariant(),
    };
}

[StuffPropertyConverter(StuffPropertyConverterType.FeatureIdToSprite)]
public sealed class StuffPropertyConverterFeatureIdToSprite(IResourcesLocator resources, ILogger log) : StuffSpriteConverterBase<int>(resources, log)
{
    protected override string Atlas => "atlases_specifics_rewards";

    /// <summary>
    /// The arms hold complete sprite names, as there is no common prefix. A feature that is not
    /// listed uses its bare number as the name.
    /// </summary>
    protected override string GetName(int value) => (FeatureCode)value switch
    {
        FeatureCode.Quests => "img_trophyroad_quests",
        FeatureCode.Champs => "img_trophyroad_championship",
        FeatureCode.GameModeSlot => "img_trophyroad_mode_slot",
        _ => value.ToStringInvariant(),
    };
}

/// <summary>Larger amounts get a larger picture, except where the picture only stands for the currency.</summary>
public abstract class StuffCurrencySpriteConverterBase(IAtlasProvider atlases, IResourcesLocator resources, ILogger log)
    : StuffSpriteConverterBase<int>(resources, log)
{
    protected override string Atlas => atlases.ResourcesAtlas;

    /// <summary>
    /// Names a sprite in NewCommonAtlas. It is used only in the Currency context, where the amount
    /// has no influence on the picture.
    /// </summary>
    protected abstract string CurrencyIcon { get; }

    /// <summary>
    /// GetName has already chosen a size by the amount. Currency ignores it, while the two large
    /// contexts look for it in OffersAtlas with a prefix, so 5000 krobles give
    /// "shop_currency_soft_small" there. Other contexts use the plain name through the base class.
    /// A new size name therefore needs a picture in both ResourcesAtlas and OffersAtlas.
    /// </summary>
    protected override Sprite GetSprite(string name, StuffContextType context) => context switch
    {
        StuffContextType.Currency => Resources.GetSprite(atlases.NewCommonAtlas, CurrencyIcon),
        StuffContextType.PurchaseBigWindow or StuffContextType.OfferLarge => Resources.GetSprite(atlases.OffersAtlas, "shop_" + name),
        _ => base.GetSprite(name, context),
    };
}

[StuffPropertyConverter(StuffPropertyConverterType.KroblesAmountToSprite)]
public sealed class StuffPropertyConverterKroblesAmountToSprite(IAtlasProvider atlases, IResourcesLocator resources, ILogger log)
    : StuffCurrencySpriteConverterBase(atlases, resources, log)
{
    protected override string CurrencyIcon => "icons-icon_kroble";

    /// <summary>
    /// The upper bounds are inclusive: 20000 is small, 20001 and 60000 are medium, and 60001 is
    /// large. Zero and negative amounts also count as small.
    /// </summary>
    protected override string GetName(int value) =>
        value <= 20000 ? "currency_soft_small" : value <= 60000 ? "currency_soft_medium" : "currency_soft_large";
}

[StuffPropertyConverter(StuffPropertyConverterType.GoldKroblesAmountToSprite)]
public sealed class StuffPropertyConverterGoldKroblesAmountToSprite(IAtlasProvider atlases, IResourcesLocator resources, ILogger log)
    : StuffCurrencySpriteConverterBase(atlases, resources, log)
{
    protected override string ConversionDescription => "{0} to sprite";

    protected override string CurrencyIcon => "icons-icon_kroble_gold";

    /// <summary>
    /// The steps are much lower than for krobles, again with inclusive bounds: 140 is small, 141
    /// and 1000 are medium, and 1001 is large.
    /// </summary>
    protected override string GetName(int value) => value <= 140 ? "currency_hard_small" : value <= 1000 ? "currency_hard_medium" : "currency_hard_large";
}

[StuffPropertyConverter(StuffPropertyConverterType.TextToPerkIcon)]
public sealed class StuffPropertyConverterSpriteNameToPerkIcon(IAtlasProvider atlases, IResourcesLocator resources, ILogger log)
    : StuffSpriteConverterBase<object>(resources, log)
{
    protected override string Atlas => atlases.PerksAtlas;

    /// <summary>
    /// The value itself is the sprite name. It is taken as an object, so a value that is not a
    /// string also works through its ToString, whose result may be null.
    /// </summary>
    protected override string? GetName(object value) => value.ToString();
}

[StuffPropertyConverter(StuffPropertyConverterType.ChestTypeToSprite)]
public sealed class StuffPropertyConverterChestTypeToSprite(IResourcesLocator resources, ILogger log) : StuffSpriteConverterBase<ChestType>(resources, log)
{
    protected override string ConversionDescription => "{0} to sprite";

    protected override string Atlas => "atlases_specifics_chests";

    /// <summary>
    /// The name comes from ChestNames, so a chest type called ChampionshipEpic looks for
    /// "chest_championship_epic". Renaming an enum member therefore also changes the sprite that is
    /// looked up.
    /// </summary>
    protected override string GetName(ChestType value) => value.GetSpriteName();
}

[StuffPropertyConverter(StuffPropertyConverterType.ChestTypeToCardBackSprite)]
public sealed class StuffPropertyConverterChestTypeToCardBackSprite(IResourcesLocator resources) : StuffPropertyConverterBase<ChestType>
{
    /// <summary>
    /// Only three types have a colour of their own, and the blue board serves the others, so a new
    /// chest type gets a picture without a change here.
    /// </summary>
    protected override object Convert(ChestType value, StuffContextType context) => resources.GetSprite("atlases_specifics_rewards", value switch
    {
        ChestType.Big => "reward_board_purple",
        ChestType.Epic => "reward_board_yellow",
        ChestType.Customize => "reward_board_green",
        _ => "reward_board_blue",
    });
}

[StuffPropertyConverter(StuffPropertyConverterType.RarenessToSprite)]
public sealed class StuffPropertyConverterRarenessToSprite(IResourcesLocator resources, ILogger log)
    : StuffSpriteConverterBase<RarenessCode>(resources, log)
{
    protected override string Atlas => "atlases_rewardseriesscreen";

    /// <summary>
    /// Regular and Rare share one background, so the picture alone does not tell them apart. A
    /// rareness outside the list gives null instead of a name.
    /// </summary>
    protected override string? GetName(RarenessCode value) => value switch
    {
        RarenessCode.Regular or RarenessCode.Rare => "background_reward_darkblue",
        RarenessCode.Uncommon => "background_reward_green",
        RarenessCode.VeryRare => "background_reward_purple",
        RarenessCode.Legendary => "background_reward_yellow",
        _ => null,
    };
}

[StuffPropertyConverter(StuffPropertyConverterType.TagToQuestIconSprite)]
public sealed class StuffPropertyConverterTagToQuestIconSprite(IResourcesLocator resources, ILogger log) : StuffSpriteConverterBase<string>(resources, log)
{
    protected override string Atlas => "atlases_specifics_quests";

    /// <summary>
    /// The tags are compared exactly, including their case, so "trap" does not match "Trap". A tag
    /// that is not listed gives an empty name.
    /// </summary>
    protected override string GetName(string value) => value switch
    {
        "ToCollector" => "icon_quest_1",
        "Trap" => "icon_quest_2",
        "Zombie_Default" => "icon_quest_3",
        "Perk" => "icon_quest_4",
        "Rang" => "icon_quest_8",
        "ToWin" => "icon_quest_9",
        "Drop_Kroble" => "icon_quest_10",
        "Drop_Battery" => "icon_quest_11",
        "Drop_Aid" => "icon_quest_12",
        "Rage" => "icon_quest_13",
        "Trap_Zombie" => "icon_quest_14",
        "Upgrade" => "icon_quest_15",
        "Customize" => "icon_quest_16",
        _ => "",
    };
}

/// <summary>
/// Supplies a fixed atlas and sprite name, neither of which depends on the item. The two avatar
/// converters below work in the same way.
/// </summary>
[StuffPropertyConverter(StuffPropertyConverterType.StaticIdToOwningLabelBackground)]
public sealed class StuffConverterStaticOwningLabelBackground(IResourcesLocator resources, ILogger log) : BaseStuffConverterStatic(resources, log)
{
    protected override string AtlasName => "atlases_dailyrewardscreen";

    protected override string SpriteName => "board_dailyreward_type";
}

/// <summary>
/// The background and the frame of the avatar are separate converters, so a template can put them
/// on different objects. Their sprites come from the same atlas.
/// </summary>
[StuffPropertyConverter(StuffPropertyConverterType.StaticIdToOwningAvatarBackground)]
public sealed class StuffConverterStaticOwningAvatarBackground(IResourcesLocator resources, ILogger log) : BaseStuffConverterStatic(resources, log)
{
    protected override string AtlasName => "atlases_newcommon";

    protected override string SpriteName => "sticker_common_circle";
}

[StuffPropertyConverter(StuffPropertyConverterType.StaticIdToOwningAvatarFrame)]
public sealed class StuffConverterStaticOwningAvatarFrame(IResourcesLocator resources, ILogger log) : BaseStuffConverterStatic(resources, log)
{
    protected override string AtlasName => "atlases_newcommon";

    protected override string SpriteName => "sticker_common_outline";
}
