using Game.Common.Definitions.Models.Attributes;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

[ProtoRecord]
public partial class CharacterDef : BaseInventoryItemWithAttributesDef
{
    /// <summary>The items of the character until the player chooses others.</summary>
    public CharacterDefaultItems DefaultItems = new();

    /// <summary>If above 0, how much more than usual the match camera shows above and below the character, in units.</summary>
    public float CameraZoomOutSize;

    /// <summary>The improvements that players see with each upgrade. The first one is for the upgrade from level 0 to 1.</summary>
    public LevelChangeInfo[] UpgradesByLevels = [];

    public CharacterDifficulty Difficulty;

    // Ratings on the character's screen. Endurance and Speed aren't shown.
    public int Endurance;
    public int Speed;
    public int Attack;
    public int Vitality;
    public int Bully;

    public override InventoryItemType ItemType => InventoryItemType.Character;

    /// <summary>The price of each level, the same for all characters.</summary>
    public IReadOnlyList<UpgradeRequirementsDef> UpgradeRequirementsDefs => BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs;

    [ProtoRecord]
    public partial class CharacterDefaultItems
    {
        public int MainWeapon;
        public int RageWeapon;
        public int Perk;
        public int Skin;
        public int Pedestal;
        public int Grave;
    }

    [ProtoRecord]
    public partial class LevelChangeInfo
    {
        /// <summary>The attribute that is shown as improved.</summary>
        public AttributeTypeForUi Attribute;

        public float Delta;

        /// <summary>The slot that the level unlocks.</summary>
        public InventoryItemType UnlockedSlot;
    }
}

public enum CharacterDifficulty
{
    Simple = 0,
    Medium = 1,
    Difficult = 2,
    VeryDifficult = 3,
}
