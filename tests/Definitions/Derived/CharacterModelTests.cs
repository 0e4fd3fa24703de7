/*
 * Checks what the derived models say about a character: unlocked slots, usable items, default
 * inventory and the views of summoned creatures. Tests start from the small valid game and change
 * just the lists that matter to them. Those using Load go through the static facade, while the
 * others build their model directly from the definitions.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Inventory;

namespace Definitions.Tests.Derived;

/// <summary>
/// Load replaces the definitions in the static facade, so this class shares a collection with the
/// other facade tests and doesn't run alongside them.
/// </summary>
[Collection(nameof(BaseDataFacade))]
public class CharacterModelTests
{
    [Fact]
    public void SlotIsUnlockedAtTheFirstLevelThatNamesIt()
    {
        // Levels count from one: the entry at index 2 unlocks the slot at level 3. The later entry
        // for the same slot, at index 4, must not delay that.
        var model = Load(dto => dto.CharacterDefs[0].UpgradesByLevels =
        [
            new(), new(), new() { UnlockedSlot = InventoryItemType.Perk }, new(), new() { UnlockedSlot = InventoryItemType.Perk },
        ]);

        Assert.False(model.IsSlotUnlocked(InventoryItemType.Perk, 2));
        Assert.True(model.IsSlotUnlocked(InventoryItemType.Perk, 3));
        // No entry names these two slots, so they are open even at level 0.
        Assert.True(model.IsSlotUnlocked(InventoryItemType.Skin, 0));
        Assert.True(model.IsSlotUnlocked(InventoryItemType.Character, 0));
    }

    [Fact]
    public void CharacterCanUseItsOwnAndSharedItems()
    {
        var model = Load(dto =>
        {
            // Pedestal 41 has no character list and is open to everyone, 42 lists this character
            // among others, and 43 lists just character 5.
            dto.PedestalDefs = [new() { Id = 41 }, new() { Id = 42, CharacterIds = [5, SmallGame.Character] }, new() { Id = 43, CharacterIds = [5] }];
            dto.WeaponDefs = [.. dto.WeaponDefs, new() { Id = 103, CharacterId = SmallGame.Character }];
            dto.PerkDefs = [.. dto.PerkDefs, new() { Id = 1002, CharacterId = 5 }];
        });

        Assert.Equal([41, 42], model.Pedestals.Keys);
        // Weapon 103 belongs to the character too, yet is expected in neither weapon list, so
        // ownership alone isn't enough.
        Assert.Equal([SmallGame.MainWeapon], model.MainWeapons.Keys);
        Assert.Equal([SmallGame.RageWeapon], model.RageWeapons.Keys);
        Assert.Equal([SmallGame.Perk], model.Perks.Keys);
        Assert.Equal([SmallGame.Skin], model.Skins.Keys);
    }

    [Fact]
    public void PlayersOwnTheDefaultSkinsOfAvailableCharacters()
    {
        // Character 2 is hidden, so its skin 6201 must not be given. Character 3 has the same
        // default skin as the first, which must appear once.
        var inventory = new InventorySharedModel(SmallGame.Create(dto => dto.CharacterDefs =
        [
            .. dto.CharacterDefs,
            new() { Id = 2, IsHiddenInArsenal = true, DefaultItems = new() { Skin = 6201 } },
            new() { Id = 3, DefaultItems = new() { Skin = SmallGame.Skin } },
        ]));

        // No skin is passed here; the expected one comes from the characters' default items.
        inventory.ApplyInitialProfileInventoryItemIds([SmallGame.Grave, SmallGame.Pedestal, SmallGame.MainWeapon]);

        Assert.Equal([SmallGame.Skin], inventory.DefaultInventory.Enumerate(InventoryItemType.Skin));
        Assert.Equal([SmallGame.Grave], inventory.DefaultInventory.Enumerate(InventoryItemType.Grave));
        Assert.Equal([SmallGame.Pedestal], inventory.DefaultInventory.Enumerate(InventoryItemType.Pedestal));
    }

    [Fact]
    public void ViewsOfSummonedCreaturesAreFoundByPerk()
    {
        var resources = new CharacterResourcesModel(SmallGame.Create(dto => dto.PerkDefs =
            [
                new() { Id = 7, EnemySettings = new() { PerkEnemyViewId = 1 } },
                new() { Id = 8, EnemySettings = new() { PerkEnemyViewId = 1 } },
                new() { Id = 9 },
            ]));

        // Repeated perks count once, but views don't: 7 and 8 share view 1 and yield it twice,
        // while 9 has no creature and yields nothing.
        Assert.Equal([1, 1], resources.GetEnemyViewDefsByPerkIds([7, 7, 9, 8]).Select(view => view.Id));
    }

    private static CharacterModelCollection.CharacterModel Load(Action<Game.Common.Definitions.Models.DefinitionsDto> change)
    {
        BaseDataFacade.Instance.InitFromDto(SmallGame.Create(change));
        return BaseDataFacade.Instance.CharacterModels[SmallGame.Character];
    }
}
