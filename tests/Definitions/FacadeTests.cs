/*
 * Checks that loading definitions into the static facade replaces everything or nothing, and that
 * definition objects resolve their links through it. InitFromDto is called on the one shared
 * instance, so tests first load the data they rely on and don't depend on what an earlier test
 * left behind. The broken data sets start from the valid small game, which lets a failure be
 * traced to the single fault named beside it.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Inventory;

namespace Definitions.Tests;

/// <summary>Tests that load definitions don't run in parallel, because the facade is static.</summary>
[CollectionDefinition(nameof(BaseDataFacade), DisableParallelization = true)]
public class FacadeCollection;

[Collection(nameof(BaseDataFacade))]
public class FacadeTests
{
    /// <summary>
    /// Some faults concern links rather than missing data. The two empty skin overrides have equal
    /// keys, and GoodDefs[2..] drops the first two goods, leaving boosters that nothing sells. A
    /// new consistency rule in the load deserves an entry here.
    /// </summary>
    public static TheoryData<string, Action<DefinitionsDto>> BrokenDataSets => new()
    {
        { "no list", dto => dto.PickupTableDefs = null! },
        { "no record", dto => dto.BadgesDef = null! },
        { "a hole in a list", dto => dto.TrapDefs = [null!] },
        { "one character twice", dto => dto.CharacterDefs = [.. dto.CharacterDefs, .. dto.CharacterDefs] },
        { "one id for a weapon and a character", dto => dto.WeaponDefs[0].Id = SmallGame.Character },
        { "two skins for one weapon under one character skin", dto => dto.WeaponSkinIdOverrides = [new(), new()] },
        { "an enemy without a look", dto => dto.EnemySettings[0].EnemyTypes[0].SubTypes[0].EnemyViewDefId = 99 },
        { "a grave without its list of characters", dto => dto.GraveDefs[0].CharacterIds = null! },
        { "a summoned creature without a look", dto => dto.PerkDefs[0].EnemySettings = new() { PerkEnemyViewId = 99 } },
        { "a good that sells nothing", dto => dto.GoodDefs[0].StuffId = 5 },
        { "a booster that nothing sells", dto => dto.GoodDefs = dto.GoodDefs[2..] },
        { "a treasury level that nothing sells", dto => dto.TreasuryDef.MultiLevelBoosters = [new() { Level = 1 }] },
        { "a season without its good", dto => dto.BattlePassDef.Seasons = [new() { PremiumGoodId = 99 }] },
        { "an avatar in two groups", dto => dto.AvatarsDef.AvatarsGroupDefs = [new() { AvatarId = [3] }, new() { AvatarId = [3] }] },
    };

    [Fact]
    public void SecondLoadReplacesTheDefinitionsInTheSameObject()
    {
        var facade = BaseDataFacade.Instance;
        // The first load gives the second one something to replace; without it, leftovers of old
        // definitions couldn't show.
        facade.InitFromDto(SmallGame.Create());
        facade.InitFromDto(SmallGame.Create(dto =>
        {
            dto.Version = 2;
            dto.CharacterDefs[0].Id = 7;
        }));

        Assert.Same(facade, BaseDataFacade.Instance);
        Assert.Equal(2, facade.Version);
        Assert.Equal([7], facade.CharacterDefs.Keys);
        // The models must be rebuilt along with the definitions: the former character's id is
        // refused, with an ArgumentException and not a KeyNotFoundException.
        Assert.Throws<ArgumentException>(() => facade.CharacterModels[SmallGame.Character]);
    }

    /// <summary>
    /// Delegates can't be serialised for test discovery, so the cases are enumerated when the test
    /// runs.
    /// </summary>
    [Theory]
    [MemberData(nameof(BrokenDataSets), DisableDiscoveryEnumeration = true)]
    public void InvalidDefinitionsThrowAndKeepTheCurrentOnes(string fault, Action<DefinitionsDto> damage)
    {
        var facade = BaseDataFacade.Instance;
        facade.InitFromDto(SmallGame.Create());
        // These references are kept to prove that a failed load leaves the very same objects in
        // place, not equal copies.
        var (characters, shop) = (facade.CharacterDefs, facade.Shop);

        var broken = SmallGame.Create(damage);
        // The hash marks the broken data, so a load that stored it before failing would be noticed
        // below.
        broken.Hash = fault;
        // The faults surface at different points of the load, so no particular exception type is
        // required.
        Assert.ThrowsAny<Exception>(() => facade.InitFromDto(broken));

        Assert.Equal("small", facade.Hash);
        Assert.Same(characters, facade.CharacterDefs);
        Assert.Same(shop, facade.Shop);
    }

    [Fact]
    public void WeaponSkinComesFromTheOverrideOrTheCharacterSkin()
    {
        // The first override matches both weapon and character skin and wins with 3. The second is
        // for character skin 9999, so the rage weapon falls back to the skin's own choice, 2.
        BaseDataFacade.Instance.InitFromDto(SmallGame.Create(dto => dto.WeaponSkinIdOverrides =
        [
            new() { WeaponId = SmallGame.MainWeapon, CharacterSkinId = SmallGame.Skin, WeaponSkinId = 3 },
            new() { WeaponId = SmallGame.RageWeapon, CharacterSkinId = 9999, WeaponSkinId = 3 },
        ]));
        var skin = BaseDataFacade.Instance.InventoryModel.CharacterSkinDefs[SmallGame.Skin];

        Assert.Equal(3, skin.GetMainWeaponSkinDef(BaseDataFacade.Instance.WeaponDefs[SmallGame.MainWeapon]).Id);
        Assert.Equal(2, skin.GetRageWeaponSkinDef(BaseDataFacade.Instance.WeaponDefs[SmallGame.RageWeapon]).Id);
    }

    [Fact]
    public void ModifiersAreFoundByTheAttributeInTheirDefinition()
    {
        BaseDataFacade.Instance.InitFromDto(SmallGame.Create(dto => dto.AttributeModifiers =
            [new() { Id = 7, AttributeType = Game.Common.Definitions.Models.Attributes.AttributeType.WeaponShootDelay }]));
        // This weapon isn't part of the loaded definitions. It holds just the id 7, which it
        // resolves through the facade, so the load has to come first.
        var weapon = new WeaponDef { AttributeModifierIds = new() { [default] = 7 } };

        var modifier = Assert.Single(weapon.AttributeModifierDefs);

        // The key comes from the AttributeType of modifier 7, not from the default key under which
        // the weapon lists it.
        Assert.Equal((Game.Common.Definitions.Models.Attributes.AttributeType.WeaponShootDelay, 7), (modifier.Key, modifier.Value.Id));
    }
}
