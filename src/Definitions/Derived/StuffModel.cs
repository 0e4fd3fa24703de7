/*
 * Builds the table of stuff ids once, in the constructor, from the definitions and a few enums.
 * Each row of StuffCodeConfigs gives a type, its slot names and its entities, and each combination
 * of slot and entity becomes one StuffDef under the number that StuffId computes. GetStuffDef
 * encodes its arguments in the same way and looks up the result, so it only finds combinations
 * that a row produced.
 */
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Licence;

namespace Game.Common.Definitions.Derived;

/// <summary>
/// All things that can be granted, sold or shown as a reward, by their stuff id. Messages and definitions contain these ids, so their encoding
/// must not change.
/// </summary>
public sealed class StuffModel
{
    /// <summary>
    /// For types without slots: the only index is 0, and the empty name leaves a gap in the
    /// description, as in "Treasury::".
    /// </summary>
    private static readonly string[] SingleSlot = [""];
    /// <summary>
    /// The index is the slot code, so the order is part of the ids: "Handing" is InventorySelf (0),
    /// "Cards" is InventoryCard (1).
    /// </summary>
    private static readonly string[] HandingAndCardsSlots = ["Handing", "Cards"];
    /// <summary>
    /// For types that need no entity. Entity 0 gives the treasury the id 13 * 100000 = 1300000.
    /// </summary>
    private static readonly StuffDimensionEntry[] SingleEntity = [new(0, "")];

    public StuffModel(DefinitionsDto dto)
    {
        var stuffs = new Dictionary<int, StuffDef>();
        foreach (var (code, slots, entities) in StuffCodeConfigs(dto))
        {
            for (var slot = 0; slot < slots.Length; slot++)
            {
                foreach (var entity in entities)
                {
                    var def = new StuffDef
                    {
                        Id = StuffId(code, (SlotCode)slot, entity.Id),
                        Definition = $"{code}:{slots[slot]}:{entity.Name}",
                        TypeId = code,
                        SlotId = (SlotCode)slot,
                        EntityId = entity.Id,
                    };
                    // Add throws on a duplicate id, so a clash in the definitions stops the
                    // construction instead of silently replacing an entry.
                    stuffs.Add(def.Id, def);
                }
            }
        }
        StuffDefs = stuffs;
    }

    public IReadOnlyDictionary<int, StuffDef> StuffDefs { get; }

    /// <summary>
    /// For example, Inventory, slot 0 and entity 10005 encode to 1010005, which is also slot 1 with
    /// entity 5. Without the comparison, the caller would get those cards. Combinations without an
    /// entry throw, too.
    /// </summary>
    public StuffDef GetStuffDef(StuffTypeCode typeId, SlotCode slotId, int entityId) =>
        // An entity id with too many digits changes the slot in the id, so the parts are compared as well.
        StuffDefs.TryGetValue(StuffId(typeId, slotId, entityId), out var def)
        && (def.TypeId, def.SlotId, def.EntityId) == (typeId, slotId, entityId)
            ? def
            : throw new ArgumentException($"No stuff def ({typeId}, {slotId}, {entityId})");

    /// <summary>Encodes an id, for code that creates definitions. To decode an id, look it up.</summary>
    public static int StuffId(StuffTypeCode code, SlotCode slot, int entityId) => (int)code * 100000 + (int)slot * 10000 + entityId;

    /// <summary>
    /// All Inventory rows share one range of ids, so weapons, perks, pedestals, graves and skins
    /// need ids that are unique across all five lists: a weapon 7 and a perk 7 would both become
    /// 1000007. Types without a row, such as Good, have no entries.
    /// </summary>
    private static StuffCodeConfig[] StuffCodeConfigs(DefinitionsDto dto) =>
    [
        new(StuffTypeCode.Resources, SingleSlot, Values<ResourceType>()),
        new(StuffTypeCode.Inventory, HandingAndCardsSlots, Entities(dto.WeaponDefs, def => new(def.Id, "Weapon_" + def.Name))),
        new(StuffTypeCode.Inventory, HandingAndCardsSlots, Entities(dto.PerkDefs, def => new(def.Id, "Perk_" + def.Name))),
        new(StuffTypeCode.Inventory, HandingAndCardsSlots, Entities(dto.PedestalDefs, def => new(def.Id, def.Definition))),
        new(StuffTypeCode.Inventory, HandingAndCardsSlots, Entities(dto.GraveDefs, def => new(def.Id, def.Definition))),
        new(StuffTypeCode.Inventory, HandingAndCardsSlots, Entities(dto.CharacterSkinDefs, def => new(def.Id, def.Definition))),
        new(StuffTypeCode.Character, HandingAndCardsSlots, Entities(dto.CharacterDefs, def => new(def.Id, def.Definition))),
        new(StuffTypeCode.GameMode, SingleSlot, Values<GameModeCode>()),
        new(StuffTypeCode.Feature, SingleSlot, Values<FeatureCode>()),
        new(StuffTypeCode.Licence, SingleSlot, Entities(dto.LicenceDefs, LicenceEntity)),
        new(StuffTypeCode.Treasury, SingleSlot, SingleEntity),
        new(StuffTypeCode.TreasuryBooster, SingleSlot, Entities(dto.TreasuryDef.MultiLevelBoosters, BoosterEntity)),
        new(StuffTypeCode.UniversalCard, SingleSlot, SingleEntity),
        new(StuffTypeCode.StuffSet, SingleSlot, Entities(dto.StuffSetDefs, def => new(def.Id, def.Definition))),
        new(StuffTypeCode.Chest, SingleSlot, Entities(dto.ChestDefs, def => new(def.Id, def.Definition))),
        new(StuffTypeCode.ChestSequence, SingleSlot, Entities(dto.ChestSequenceDefs, def => new(def.Id, def.Definition))),
        new(StuffTypeCode.RandomSelectionSet, SingleSlot, Entities(dto.RandomSelectionSetDefs, def => new(def.Id, def.Definition))),
        new(StuffTypeCode.BattlePassPremium, SingleSlot, Entities(dto.BattlePassDef.Seasons, def => new(def.Id, $"Season {def.Id}"))),
        new(StuffTypeCode.BattlePassTier, SingleSlot, SingleEntity),
    ];

    /// <summary>
    /// The name only goes into the description. The "c" format is the same in every culture: one
    /// day is "1.00:00:00".
    /// </summary>
    private static StuffDimensionEntry LicenceEntity(LicenceDef def) => new(def.Id, $"{string.Join(",", def.Flags)}-{def.Duration:c}");

    /// <summary>
    /// The level serves as the entity id, which lets TreasuryModel look up boosters by level.
    /// </summary>
    private static StuffDimensionEntry BoosterEntity(Models.Treasury.TreasuryBoosterLevel def) => new(def.Level, $"Treasury Booster #{def.Level}");

    private static StuffDimensionEntry[] Entities<T>(IEnumerable<T> defs, Func<T, StuffDimensionEntry> entity) => [.. defs.Select(entity)];

    /// <summary>
    /// Takes the numeric values of the enum as entity ids and leaves out 0, so that a value such as
    /// None gets no stuff id.
    /// </summary>
    private static StuffDimensionEntry[] Values<T>()
        where T : struct, Enum =>
        [.. Enum.GetValues<T>().Select(value => new StuffDimensionEntry(Convert.ToInt32(value), value.ToString())).Where(entity => entity.Id != 0)];

    private readonly record struct StuffCodeConfig(StuffTypeCode Code, string[] Slots, StuffDimensionEntry[] Entities);

    private readonly record struct StuffDimensionEntry(int Id, string? Name);
}
