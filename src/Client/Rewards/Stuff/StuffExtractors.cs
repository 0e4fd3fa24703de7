/*
 * Turns item definitions into the values that templates show, with one extractor for each type
 * code. StuffExtractorService picks the extractor by its attribute and calls TryExtract, which
 * leaves the work to Extract; a null dictionary means that the item can't be described. The
 * service then adds StuffId and reads Rareness and LabelLocalizationKey from the dictionary, so an
 * extractor must not add StuffId itself, and Rareness has to be a RarenessCode. Values about the
 * player are read from the profile during the call. Sets of items call back into the service for
 * their contents.
 */
using Client.Features;
using Client.Profile;
using Core.Logging;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Chests;
using Game.Common.Definitions.Models.GameModes;
using Microsoft.Extensions.Logging;
using Screens.Formatting;

namespace Client.Rewards;

// One class for each kind of items. Templates look up the values by name, and their converters expect certain types.
public abstract class StuffExtractorBase(ILogger log) : IStuffExtractor
{
    protected ILogger Log => log;

    /// <summary>
    /// Taken once when the extractor is created. Extractors are registered as single instances, so
    /// later descriptions use the same definitions object.
    /// </summary>
    protected BaseDataFacade DataProvider { get; } = BaseDataFacade.Instance;

    /// <summary>
    /// Success depends on the dictionary alone. An extractor may return values together with the
    /// type None, as the one for characters does for an unexpected slot, and that still counts as
    /// success.
    /// </summary>
    public bool TryExtract(StuffDef stuffDef, int amount, out ClientStuffType actualStuffType, out Dictionary<string, object?>? data)
    {
        ArgumentNullException.ThrowIfNull(stuffDef);
        data = Extract(stuffDef, amount, out actualStuffType);
        return data is not null;
    }

    /// <returns>Null if the definitions don't contain the item.</returns>
    protected abstract Dictionary<string, object?>? Extract(StuffDef stuff, int amount, out ClientStuffType type);
}

/// <summary>
/// Describes currencies, multipliers and battle boosters, told apart by the resource in EntityId. A
/// resource that isn't listed is shown like a currency, with the general type and regular rareness.
/// </summary>
[StuffExtractor(StuffTypeCode.Resources)]
public sealed class StuffExtractorResources(IUserProfileController profile, ILogger log) : StuffExtractorBase(log)
{
    protected override Dictionary<string, object?> Extract(StuffDef stuff, int amount, out ClientStuffType type)
    {
        // The three levels of the kroble booster share this label; they are told apart by rareness
        // and BonusAmount.
        const string Percentage = "MULTIPLIERS_KROBLE_PLUS_PERCENTAGE_NAME_LABEL";
        var resource = (ResourceType)stuff.EntityId;
        // A finished text with icon and amount instead of a localization key. The icon is found by
        // the name of the enum value, so renaming a resource would break the reference.
        var currency = $"<sprite=\"CommonFontIcons\" name=\"Icons-{resource}\"> {amount.ToStringInvariant("D")}";
        (type, var rareness, var label) = resource switch
        {
            ResourceType.Krobles => (ClientStuffType.Resources_Krobles, RarenessCode.Regular, currency),
            ResourceType.GoldKrobles => (ClientStuffType.Resources_GoldKrobles, RarenessCode.Rare, currency),
            ResourceType.BattlePoints => (ClientStuffType.Resources_BattlePoints, RarenessCode.Regular, currency),
            ResourceType.KrobleMultipliers => (ClientStuffType.Resources_KrobleMultipliers, RarenessCode.VeryRare, "MULTIPLIERS_KROBLES_NAME_LABEL"),
            ResourceType.BpMultipliers => (ClientStuffType.Resources_BpMultipliers, RarenessCode.VeryRare, "MULTIPLIERS_BATTLEPOINTS_NAME_LABEL"),
            ResourceType.BattleBoosterKroblesPercentLvl1 => (ClientStuffType.Resources_Booster_Kroble, RarenessCode.Rare, Percentage),
            ResourceType.BattleBoosterKroblesPercentLvl2 => (ClientStuffType.Resources_Booster_Kroble, RarenessCode.VeryRare, Percentage),
            ResourceType.BattleBoosterKroblesPercentLvl3 => (ClientStuffType.Resources_Booster_Kroble, RarenessCode.Legendary, Percentage),
            ResourceType.BattleBoosterKroblesInsurance =>
                (ClientStuffType.Resources_Booster_Insurance, RarenessCode.Rare, "MULTIPLIERS_INSURANCE_NAME_LABEL"),
            _ => (ClientStuffType.Resources, RarenessCode.Regular, currency),
        };
        // CurrentAmount is what the player has according to the profile, not the amount given,
        // which the service puts into StuffData.
        var data = new Dictionary<string, object?>
        {
            ["Name"] = resource.ToString(),
            ["Type"] = resource,
            ["CurrentAmount"] = profile.Resources.GetValueOrDefault(resource),
            ["Rareness"] = rareness,
            ["LabelLocalizationKey"] = label,
        };
        // Other resources lack the key BonusAmount altogether, so a template for them can't rely
        // on it.
        if (type == ClientStuffType.Resources_Booster_Kroble)
            data["BonusAmount"] = resource.ConvertToBattleBoosterType().ConvertToMultiplierValue();
        return data;
    }
}

/// <summary>
/// Describes a character or cards for one. Progress stays at its defaults unless the player has the
/// character, since there is no level to measure the cards against.
/// </summary>
[StuffExtractor(StuffTypeCode.Character)]
public sealed class StuffExtractorCharacter(IUserProfileController profile, ILogger log) : StuffExtractorBase(log)
{
    protected override Dictionary<string, object?>? Extract(StuffDef stuff, int amount, out ClientStuffType type)
    {
        type = ClientStuffType.None;
        if (!DataProvider.CharacterDefs.TryGetValue(stuff.EntityId, out var character))
            return null;
        switch (stuff.SlotId)
        {
            case SlotCode.InventorySelf:
                type = ClientStuffType.Character;
                break;
            case SlotCode.InventoryCard:
                type = ClientStuffType.CharactersCard;
                break;
            // The values are still filled in and returned, but with the type None.
            default:
                Log.Error($"Unexpected slot id: {stuff.SlotId}");
                break;
        }
        // The default perk has to exist in PerkDefs, because the indexer throws otherwise.
        var perk = DataProvider.PerkDefs[character.DefaultItems.Perk];
        var name = CharacterNames.GetKey(character.Id);
        var data = new Dictionary<string, object?>
        {
            ["Id"] = character.Id,
            ["Name"] = name,
            ["PerkName"] = perk.GetName(),
            ["Rareness"] = character.Rareness,
            ["PerkIcon"] = $"Perks-icon_perk_{perk.Id.ToStringInvariant()}",
            ["IsLevelUpAvaivle"] = false,
            ["LevelProgressBarFill"] = 0f,
            ["LevelProgressBarLabel"] = "",
            ["LevelLabel"] = "0",
            ["LabelLocalizationKey"] = name,
        };
        if (!profile.Characters.TryGetValue(character.Id, out var owned))
            return data;
        var levels = DataProvider.CharacterUpgradeRequirementsDefs;
        // The requirement is that of the next level, capped at the last entry. With owned.Level 1,
        // 30 cards and 50 needed at index 2, the fill is 0.6 and the label 30/50. With 10 entries,
        // level 9 stays at index 9.
        var needed = levels[Math.Min(owned.Level + 1, levels.Count - 1)].CardsAmount;
        data["IsLevelUpAvaivle"] = owned.Cards >= needed;
        // A level may need no cards, which would be a division by zero.
        data["LevelProgressBarFill"] = owned.Cards >= needed ? 1f : (float)owned.Cards / needed;
        data["LevelProgressBarLabel"] = $"{owned.Cards}/{needed}";
        // The profile counts character levels from 0 and the display from 1, which leaves 0 for
        // characters that the player doesn't have.
        data["LevelLabel"] = (owned.Level + 1).ToStringInvariant();
        return data;
    }
}

/// <summary>
/// Describes a chest from its definition. Name and skin depend on the chest type, the rareness on
/// the chest itself.
/// </summary>
[StuffExtractor(StuffTypeCode.Chest)]
public sealed class StuffExtractorChest(ILogger log) : StuffExtractorBase(log)
{
    protected override Dictionary<string, object?>? Extract(StuffDef stuff, int amount, out ClientStuffType type)
    {
        type = ClientStuffType.None;
        return DataProvider.ChestDefs.TryGetValue(stuff.EntityId, out var chest)
            ? Describe(DataProvider, chest.Id, chest.ChestType, chest.Rareness, out type)
            : null;
    }

    /// <summary>
    /// Shared with chest sequences, which have definitions of their own but look like a chest. It
    /// is static, so the caller passes the definitions. Returns null with the type None if the
    /// chest type isn't defined, which makes the extraction fail.
    /// </summary>
    internal static Dictionary<string, object?>? Describe(
        BaseDataFacade definitions, int id, ChestType chestType, RarenessCode rareness, out ClientStuffType type)
    {
        type = ClientStuffType.None;
        if (!definitions.ChestTypeDefs.TryGetValue(chestType, out var typeDef))
            return null;
        type = chestType == ChestType.Customize ? ClientStuffType.ChestCustomize : ClientStuffType.Chest;
        return new()
        {
            ["Id"] = id,
            ["ChestType"] = chestType,
            ["ChestSkinName"] = typeDef.ChestSkinName,
            ["Rareness"] = rareness,
            ["LabelLocalizationKey"] = chestType.GetNameKey(),
        };
    }
}

/// <summary>
/// Shown as a chest of the sequence's type, with the sequence's id. The stuff definition keeps its
/// own type code, by which ChestContentsExtensions leaves the list of contents empty.
/// </summary>
[StuffExtractor(StuffTypeCode.ChestSequence)]
public sealed class StuffExtractorChestSequence(ILogger log) : StuffExtractorBase(log)
{
    protected override Dictionary<string, object?>? Extract(StuffDef stuff, int amount, out ClientStuffType type)
    {
        type = ClientStuffType.None;
        return DataProvider.ChestSequenceDefs.TryGetValue(stuff.EntityId, out var sequence)
            ? StuffExtractorChest.Describe(DataProvider, sequence.Id, sequence.ChestType, sequence.Rareness, out type)
            : null;
    }
}

/// <summary>
/// Gives no rareness or label, so the service falls back to Regular and an empty label.
/// </summary>
[StuffExtractor(StuffTypeCode.BattlePassPremium)]
public sealed class StuffExtractorKroblePass(ILogger log) : StuffExtractorBase(log)
{
    protected override Dictionary<string, object?> Extract(StuffDef stuff, int amount, out ClientStuffType type)
    {
        type = ClientStuffType.KroblePass;
        return new()
        {
            ["Id"] = stuff.EntityId,
            ["Amount"] = amount,
        };
    }
}

/// <summary>
/// EntityId is the code of the feature. A feature without a label in the switch shows its number
/// instead.
/// </summary>
[StuffExtractor(StuffTypeCode.Feature)]
public sealed class StuffExtractorFeature(ILogger log) : StuffExtractorBase(log)
{
    protected override Dictionary<string, object?> Extract(StuffDef stuff, int amount, out ClientStuffType type)
    {
        type = ClientStuffType.Feature;
        return new()
        {
            ["Id"] = stuff.EntityId,
            ["Rareness"] = RarenessCode.Regular,
            ["LabelLocalizationKey"] = (FeatureCode)stuff.EntityId switch
            {
                FeatureCode.Quests => "QUESTS_HEADER",
                FeatureCode.Champs => "CHAMPIONSHIP_HEADER",
                FeatureCode.GameModeSlot => "GAME_MODE_SLOT",
                _ => stuff.EntityId.ToStringInvariant(),
            },
        };
    }
}

/// <summary>
/// Rareness is set here by the id of the mode. A mode without a name key shows its id as the label.
/// </summary>
[StuffExtractor(StuffTypeCode.GameMode)]
public sealed class StuffExtractorGameMode(ILogger log) : StuffExtractorBase(log)
{
    protected override Dictionary<string, object?> Extract(StuffDef stuff, int amount, out ClientStuffType type)
    {
        type = ClientStuffType.GameMode;
        return new()
        {
            ["Id"] = stuff.EntityId,
            ["Rareness"] = stuff.EntityId switch
            {
                21 or 23 => RarenessCode.VeryRare,
                (int)GameModeCode.BattleForKroblesHardcore => RarenessCode.Legendary,
                _ => RarenessCode.Regular,
            },
            ["LabelLocalizationKey"] = GameModeNames.FindNameKey(stuff.EntityId) ?? stuff.EntityId.ToStringInvariant(),
        };
    }
}

/// <summary>
/// Licences are shown as a VIP pass. The ids 1 and 2 have localization keys; others show the
/// number.
/// </summary>
[StuffExtractor(StuffTypeCode.Licence)]
public sealed class StuffExtractorLicence(ILogger log) : StuffExtractorBase(log)
{
    protected override Dictionary<string, object?> Extract(StuffDef stuff, int amount, out ClientStuffType type)
    {
        type = ClientStuffType.VipPass;
        return new()
        {
            ["Id"] = stuff.EntityId,
            ["Rareness"] = RarenessCode.Legendary,
            ["LabelLocalizationKey"] = stuff.EntityId switch
            {
                1 => "VIP_PASS_KROBLE_PASS",
                2 => "VIP_PASS_ONLY",
                _ => stuff.EntityId.ToStringInvariant(),
            },
        };
    }
}

/// <summary>
/// Describes a set by describing its items through the service, which leads back here for a set
/// inside a set. A set must therefore not contain itself, directly or through another one, or the
/// calls would not end.
/// </summary>
[StuffExtractor(StuffTypeCode.StuffSet)]
public sealed class StuffExtractorStuffSet(IStuffExtractorService service, ILogger log) : StuffExtractorBase(log)
{
    protected override Dictionary<string, object?>? Extract(StuffDef stuff, int amount, out ClientStuffType type)
    {
        type = ClientStuffType.None;
        if (!DataProvider.StuffSetDefs.TryGetValue(stuff.EntityId, out var set))
            return null;
        type = ClientStuffType.StuffSet;
        // SetData has one entry for each item, in the order of the set, and null where the service
        // couldn't describe it. KroblesAmount is the amount of the first Krobles item, not a sum,
        // and 0 if the set has none.
        return new()
        {
            ["Id"] = stuff.EntityId,
            ["SetData"] = set.Stuffs.Select(item => service.GetData(item.StuffId, item.Amount)).ToArray(),
            ["KroblesAmount"] = set.Stuffs.Find(item => DataProvider.StuffDefs.TryGetValue(item.StuffId, out var def)
                && def is { TypeId: StuffTypeCode.Resources, EntityId: (int)ResourceType.Krobles })?.Amount ?? 0,
            ["Rareness"] = RarenessCode.VeryRare,
            ["LabelLocalizationKey"] = "",
        };
    }
}

/// <summary>Describes an upgrade of the treasury. The amount is a number of levels.</summary>
[StuffExtractor(StuffTypeCode.Treasury)]
public sealed class StuffExtractorTreasury(IUserProfileController profile, ILogger log) : StuffExtractorBase(log)
{
    protected override Dictionary<string, object?> Extract(StuffDef stuff, int amount, out ClientStuffType type)
    {
        type = ClientStuffType.TreasuryLevel;
        var levels = DataProvider.TreasuryDef.Levels;
        // Clamp throws if there are no levels, so the definitions need at least one. The level
        // counts from 0, and level 4 is displayed as 5.
        var level = Math.Clamp(profile.Treasury?.Level ?? 0, 0, levels.Count - 1);
        var current = levels[level];
        // The profile already contains the upgrade, so the earlier state lies the given amount of
        // levels back: level 4 with an amount of 2 compares levels[4] with levels[2], and
        // capacities of 1000 and 700 give +300. An upgrade larger than the level stops at
        // levels[0].
        var previous = levels[Math.Clamp(level - amount, 0, levels.Count - 1)];
        var krobles = profile.Treasury?.Krobles ?? 0;
        var bp = profile.Treasury?.Bp ?? 0;
        // Capacities appear twice, as text and, under the names that end in Current and Prev, as
        // numbers.
        return new()
        {
            ["CurrentLevel"] = (level + 1).ToStringInvariant(),
            ["BpInTreasury"] = bp.ToStringInvariant(),
            ["KroblesInTreasury"] = krobles.ToStringInvariant(),
            ["BpCapacity"] = current.BpCapacity.ToStringInvariant(),
            ["KroblesCapacity"] = current.KroblesCapacity.ToStringInvariant(),
            ["BpFill"] = GetFill(bp, current.BpCapacity),
            ["KroblesFill"] = GetFill(krobles, current.KroblesCapacity),
            ["BpUpgrade"] = $"+{current.BpCapacity - previous.BpCapacity}",
            ["KroblesUpgrade"] = $"+{current.KroblesCapacity - previous.KroblesCapacity}",
            ["BpCapacityCurrent"] = current.BpCapacity,
            ["BpCapacityPrev"] = previous.BpCapacity,
            ["KroblesCapacityCurrent"] = current.KroblesCapacity,
            ["KroblesCapacityPrev"] = previous.KroblesCapacity,
            ["Rareness"] = RarenessCode.VeryRare,
            ["LabelLocalizationKey"] = "TREASURY_LABEL",
        };

        // A capacity below 1 gives an empty bar instead of a division by zero; 250 of 1000 gives
        // 0.25.
        static float GetFill(int held, int capacity) => capacity >= 1 ? (float)held / capacity : 0f;
    }
}

[StuffExtractor(StuffTypeCode.TreasuryBooster)]
public sealed class StuffExtractorTreasuryBooster(ILogger log) : StuffExtractorBase(log)
{
    protected override Dictionary<string, object?>? Extract(StuffDef stuff, int amount, out ClientStuffType type)
    {
        type = ClientStuffType.None;
        // EntityId is compared with the level of the booster, not used as a position in the list.
        if (DataProvider.TreasuryDef.MultiLevelBoosters.Find(booster => booster.Level == stuff.EntityId) is not { } booster)
            return null;
        type = ClientStuffType.TreasuryMultipliers;
        // Rareness and label are left to the defaults of the service, Regular and an empty text.
        return new()
        {
            ["Level"] = booster.Level,
            ["KroblesCapacityMultiplier"] = (int)booster.KroblesCapacityMultiplier,
            ["KroblesRefillMultiplier"] = (int)booster.KroblesRefillMultiplier,
        };
    }
}

/// <summary>Describes items that only have a name.</summary>
public abstract class StuffExtractorNamed(ClientStuffType shownAs, RarenessCode rareness, string name, ILogger log) : StuffExtractorBase(log)
{
    /// <summary>
    /// The derived class fixes type, rareness and label through the constructor, so its items
    /// differ only in Id and in the amount that the service adds to StuffData.
    /// </summary>
    protected override Dictionary<string, object?> Extract(StuffDef stuff, int amount, out ClientStuffType type)
    {
        type = shownAs;
        return new()
        {
            ["Id"] = stuff.EntityId,
            ["Rareness"] = rareness,
            ["LabelLocalizationKey"] = name,
        };
    }
}

/// <summary>An item that is drawn at random when it is given.</summary>
[StuffExtractor(StuffTypeCode.RandomSelectionSet)]
public sealed class StuffExtractorRandomSelectionSet(ILogger log)
    : StuffExtractorNamed(ClientStuffType.Surprise, RarenessCode.Rare, "STUFF_SURPRISE", log);

/// <summary>Cards that the player can use for any character.</summary>
[StuffExtractor(StuffTypeCode.UniversalCard)]
public sealed class StuffExtractorUniversalCard(ILogger log)
    : StuffExtractorNamed(ClientStuffType.UniversalCards, RarenessCode.Rare, "STUFF_UNIVERSAL_CARD", log);

/// <summary>
/// Shown with the same label whatever its EntityId, which templates can still read as Id.
/// </summary>
[StuffExtractor(StuffTypeCode.BattlePassTier)]
public sealed class StuffExtractorBattlePassTier(ILogger log)
    : StuffExtractorNamed(ClientStuffType.KroblePassTier, RarenessCode.VeryRare, "STUFF_BATTLE_PASS_TIER", log);
