/*
 * Checks that stuff definitions are derived with the right id, parts and readable text, and that
 * they can be found by id or by parts. One model, built from the small game plus an entry for
 * several further kinds of stuff, serves all cases. The cases just read it, so sharing it is
 * harmless.
 */
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;

namespace Definitions.Tests.Derived;

public class StuffModelTests
{
    private static readonly StuffModel Model = new(SmallGame.Create(dto =>
    {
        // 49 hours is more than a day, so the expected text shows the day part as well:
        // 2.01:00:00.
        dto.LicenceDefs = [new() { Id = 2, Flags = [LicenceFlags.Vip, LicenceFlags.RoleKroblePass], Duration = TimeSpan.FromHours(49) }];
        dto.TreasuryDef.MultiLevelBoosters = [new() { Level = 2 }];
        dto.StuffSetDefs = [new() { Id = 5, Stuffs = [] }];
        dto.ChestDefs = [new() { Id = 6 }];
        dto.ChestSequenceDefs = [new() { Id = 7 }];
        dto.RandomSelectionSetDefs = [new() { Id = 8 }];
        dto.BattlePassDef.Seasons = [new() { Id = 4 }];
    }));

    /// <summary>
    /// The number is built from the type's leading digits times 100000, plus the slot times 10000,
    /// plus the entity. 1011001 is thus type 10, slot 1, entity 1001. Entities have four digits, up
    /// to 9999 as in 1209999. The text is type, slot and name separated by colons; the slot or name
    /// part may be empty.
    /// </summary>
    [Theory]
    [InlineData(100001, StuffTypeCode.Resources, 0, 1, "Resources::Krobles")]
    [InlineData(1000101, StuffTypeCode.Inventory, 0, 101, "Inventory:Handing:Weapon_main")]
    [InlineData(1010101, StuffTypeCode.Inventory, 1, 101, "Inventory:Cards:Weapon_main")]
    [InlineData(1011001, StuffTypeCode.Inventory, 1, 1001, "Inventory:Cards:Perk_perk")]
    [InlineData(1004001, StuffTypeCode.Inventory, 0, 4001, "Inventory:Handing:")]
    [InlineData(1005001, StuffTypeCode.Inventory, 0, 5001, "Inventory:Handing:")]
    [InlineData(1016101, StuffTypeCode.Inventory, 1, 6101, "Inventory:Cards:")]
    [InlineData(1110001, StuffTypeCode.Character, 1, 1, "Character:Cards:")]
    [InlineData(1209999, StuffTypeCode.GameMode, 0, 9999, "GameMode::DevMode")]
    [InlineData(1300000, StuffTypeCode.Treasury, 0, 0, "Treasury::")]
    [InlineData(1400002, StuffTypeCode.TreasuryBooster, 0, 2, "TreasuryBooster::Treasury Booster #2")]
    [InlineData(1500000, StuffTypeCode.UniversalCard, 0, 0, "UniversalCard::")]
    [InlineData(2000005, StuffTypeCode.StuffSet, 0, 5, "StuffSet::")]
    [InlineData(2100006, StuffTypeCode.Chest, 0, 6, "Chest::")]
    [InlineData(2500007, StuffTypeCode.ChestSequence, 0, 7, "ChestSequence::")]
    [InlineData(2600008, StuffTypeCode.RandomSelectionSet, 0, 8, "RandomSelectionSet::")]
    [InlineData(3000004, StuffTypeCode.BattlePassPremium, 0, 4, "BattlePassPremium::Season 4")]
    [InlineData(3100000, StuffTypeCode.BattlePassTier, 0, 0, "BattlePassTier::")]
    [InlineData(5000001, StuffTypeCode.Feature, 0, 1, "Feature::Quests")]
    [InlineData(5100002, StuffTypeCode.Licence, 0, 2, "Licence::Vip,RoleKroblePass-2.01:00:00")]
    public void StuffIdsEncodeTypeSlotAndEntity(int id, StuffTypeCode type, byte slot, int entity, string definition)
    {
        var def = Model.StuffDefs[id];

        Assert.Equal((id, type, (SlotCode)slot, entity, definition), (def.Id, def.TypeId, def.SlotId, def.EntityId, def.Definition));
        // Both ways of lookup must return the same object, not merely equal ones.
        Assert.Same(def, Model.GetStuffDef(type, (SlotCode)slot, entity));
    }

    /// <summary>
    /// Entity 10101 in slot 0 adds up to 1010101, the valid id of weapon 101 in slot 1. Adding the
    /// parts without checking their range would return that definition instead of throwing.
    /// </summary>
    [Theory]
    [InlineData(StuffTypeCode.Resources, 0, 0)]
    [InlineData(StuffTypeCode.Inventory, 2, 101)]
    [InlineData(StuffTypeCode.Inventory, 0, 10101)]
    [InlineData(StuffTypeCode.BattleBooster, 0, 1)]
    public void UnknownStuffPartsThrow(StuffTypeCode type, byte slot, int entity)
    {
        var error = Assert.Throws<ArgumentException>(() => Model.GetStuffDef(type, (SlotCode)slot, entity));
        // Just the beginning is compared, which leaves the formatting of the slot and entity open.
        Assert.StartsWith($"No stuff def ({type}, ", error.Message);
    }
}
