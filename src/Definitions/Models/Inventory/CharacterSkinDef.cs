using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

/// <summary>The look of a character, of its weapons and of its perk.</summary>
[ProtoRecord]
public partial class CharacterSkinDef : BaseUpgradableItemDef, ISlotInventory
{
    public int CharacterId;

    /// <summary>The skeleton of the character, which contains the skin under its name.</summary>
    public string ResourceId;

    /// <summary>The look of the main weapon, unless WeaponSkinIdOverrides has one for this weapon and skin.</summary>
    public int MainWeaponSkinDefId;

    /// <summary>The look of the rage weapon, unless WeaponSkinIdOverrides has one for this weapon and skin.</summary>
    public int RageWeaponSkinDefId;

    /// <summary>The colors of the perk, from PerkSkinDefs, whichever perk the character uses.</summary>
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

/// <summary>The skin of a weapon for one character skin. It replaces the weapon skin in the definition of the character skin.</summary>
[ProtoRecord]
public partial class WeaponSkinDefIdOverride
{
    [Range(1, int.MaxValue)] public int WeaponId;
    [Range(1, int.MaxValue)] public int CharacterSkinId;
    [Range(1, int.MaxValue)] public int WeaponSkinId;
}
