using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

/// <summary>The look of a character, and with it of its weapons and perk.</summary>
[ProtoRecord]
public partial class CharacterSkinDef : BaseUpgradableItemDef, ISlotInventory
{
    public int CharacterId;

    /// <summary>The character's skeleton, in which the skin goes by its name.</summary>
    public string ResourceId;

    public int MainWeaponSkinDefId;
    public int RageWeaponSkinDefId;
    public int MainPerkSkinDefId;

    public override InventoryItemType ItemType => InventoryItemType.Skin;

    public IReadOnlyList<int> ValidCharacters => [CharacterId];

    public CharacterDef CharacterDef => BaseDataFacade.Instance.CharacterDefs[CharacterId];

    public bool TryFindOverridesForWeaponDefId(int weaponDefId, out int overrideId)
    {
        overrideId = 0;
        return BaseDataFacade.Instance.WeaponSkinIdOverrides.TryGetValue(weaponDefId, out var overrides)
            && overrides.TryGetValue(Id, out overrideId);
    }

    public WeaponSkinDef GetMainWeaponSkinDef(WeaponDef weaponDef) => GetWeaponSkinDef(weaponDef, MainWeaponSkinDefId);

    public WeaponSkinDef GetRageWeaponSkinDef(WeaponDef weaponDef) => GetWeaponSkinDef(weaponDef, RageWeaponSkinDefId);

    private WeaponSkinDef GetWeaponSkinDef(WeaponDef weaponDef, int ownChoice) =>
        BaseDataFacade.Instance.WeaponSkinDefs[TryFindOverridesForWeaponDefId(weaponDef.Id, out var overrideId) ? overrideId : ownChoice];
}

/// <summary>The skin that a weapon takes under one character skin, in place of that skin's own choice.</summary>
[ProtoRecord]
public partial class WeaponSkinDefIdOverride
{
    [Range(1, int.MaxValue)] public int WeaponId;
    [Range(1, int.MaxValue)] public int CharacterSkinId;
    [Range(1, int.MaxValue)] public int WeaponSkinId;
}
