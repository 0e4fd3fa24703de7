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

    /// <summary>Not used.</summary>
    public CharacterDifficulty Difficulty;

    /// <summary>Not used.</summary>
    public int Endurance;

    /// <summary>Not used. The speed in matches is the attribute PlayerMovementSpeed.</summary>
    public int Speed;

    /// <summary>The damage bar on the character's screens, from 0 to 5. No effect on matches.</summary>
    public int Attack;

    /// <summary>The health bar on the character's screens, from 0 to 5. No effect on matches.</summary>
    public int Vitality;

    /// <summary>The perk bar on the character's screens, from 0 to 5. No effect on matches.</summary>
    public int Bully;

    public override InventoryItemType ItemType => InventoryItemType.Character;

    /// <summary>The price of each level, the same for all characters.</summary>
    public IReadOnlyList<UpgradeRequirementsDef> UpgradeRequirementsDefs => BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs;

    /// <summary>The ids of items. Each item must fit the character.</summary>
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

        /// <summary>The change in percent that screens show. The actual one is in the AttributeModifiers: keep both in sync.</summary>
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
