namespace Game.Common.Definitions.Derived;

/// <summary>The meaning of a stuff id. Ids have to be looked up, not decoded.</summary>
public class StuffDef
{
    public int Id;

    /// <summary>A readable description: type, slot and entity.</summary>
    public string Definition = "";

    public StuffTypeCode TypeId;
    public SlotCode SlotId;

    /// <summary>The id of the entity within its type.</summary>
    public int EntityId;
}

public enum StuffTypeCode : byte
{
    Any = 0,
    Resources = 1,
    Good = 5,
    Inventory = 10,
    Character = 11,
    GameMode = 12,
    Treasury = 13,
    TreasuryBooster = 14,
    UniversalCard = 15,
    StuffSet = 20,
    Chest = 21,
    ChestSequence = 25,
    RandomSelectionSet = 26,
    BattlePassPremium = 30,
    BattlePassTier = 31,
    BattlePassReward = 32,
    TrophyRoadReward = 40,
    BattleBooster = 45,
    Feature = 50,
    Licence = 51,
    DynamicStuff = 254,
    Stuff = 255,
}

/// <summary>The second part of a stuff id. Its meaning depends on the type.</summary>
public enum SlotCode : byte
{
    Any = 0,
    InventorySelf = 0,
    InventoryCard = 1,
    InventoryLevel = 2,
    BattlePassFreeReward = 0,
    BattlePassPaidReward = 1,
    BattlePassFinalReward = 2,
}
