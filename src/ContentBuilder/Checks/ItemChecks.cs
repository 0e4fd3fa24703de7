/*
 * Checks the items that players own or wear, from characters, weapons and perks to skins,
 * pedestals and graves, and passes each finding to CheckedContent. Run first indexes the items of
 * six lists by id, because the upgrade, default item and skin checks look ids up there. It then
 * checks the attribute tables and goes through characters, weapons, perks and skins in turn. Code
 * that follows a failed Require doesn't rely on it to throw: it skips what it can't test, so one
 * run can report several faults. Attributes that an item lacks are mostly read as 0 with
 * GetValueOrDefault.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace ContentBuilder.Checks;

/// <summary>Checks characters and their equipment.</summary>
internal static class ItemChecks
{
    /// <summary>
    /// Read once when the class is initialized, so a later change to the configuration doesn't
    /// reach it. CheckWeapon multiplies it by a bullet's velocity to get the distance of one tick.
    /// </summary>
    private static readonly float SecondsPerTick = GlobalConfiguration.Shared.TickSeconds;

    /// <summary>Attributes by which other values are divided.</summary>
    private static readonly AttributeType[] Divisors =
        [AttributeType.PlayerArmor, AttributeType.PlayerKrobleSpeed, AttributeType.PlayerOthersPerkDuration, AttributeType.EnemyArmor];

    public static void Run(CheckedContent content)
    {
        var definitions = content.Definitions;
        // The first item with an id stays in this index, and later ones with the same id are only
        // reported. Lookups below therefore find the earlier item.
        var items = new Dictionary<int, BaseInventoryItemDef>();
        // All six lists share one range of ids, so a weapon can't have the id of a perk either.
        // Skins of weapons and perks aren't among them and are looked up in their own sets below.
        IEnumerable<BaseInventoryItemDef>[] kinds =
        [
            definitions.CharacterDefs, definitions.WeaponDefs, definitions.PerkDefs, definitions.CharacterSkinDefs,
            definitions.PedestalDefs, definitions.GraveDefs,
        ];
        foreach (var item in kinds.SelectMany(static kind => kind))
        {
            // TryAdd leaves the dictionary unchanged if the id is taken, so items[item.Id] is the
            // earlier owner that the message names.
            if (!items.TryAdd(item.Id, item))
                content.Require(false, item, $"the id {item.Id} is taken by {content.DescribeSource(items[item.Id])}");
            content.Require(item.Id is > 0 and < 10000, item, "items have ids from 1 to 9999");
            content.Require(item.Rareness != RarenessCode.None, item, "Rareness is missing, which is Regular for ordinary items");
        }
        // Maps each upgrade table to its number of levels. ToDictionary throws if two tables have
        // the same id.
        var levels = definitions.ItemUpgradeLevelsDefs.ToDictionary(static def => def.Id, static def => def.LevelRequirements.Count);
        // An unknown UpgradeLevelsDefId counts as a table of 0 levels, so it fails for each
        // MaxLevel from 0 up. The count must be above MaxLevel: with a MaxLevel of 10 it takes 11
        // entries, which makes 10 a valid index.
        foreach (var item in items.Values.OfType<BaseUpgradableItemDef>())
        {
            // Screens also read the requirements at MaxLevel, although items can't be upgraded beyond it.
            content.Require(
                levels.GetValueOrDefault(item.UpgradeLevelsDefId) > item.MaxLevel,
                item,
                $"its UpgradeLevelsDefId has too few levels for a MaxLevel of {item.MaxLevel}");
        }

        CheckAttributes(content);
        // With 11 CharacterUpgradeDefs, for example, a character needs exactly 10
        // UpgradesByLevels; both a shorter and a longer list are reported.
        foreach (var character in definitions.CharacterDefs)
        {
            CheckDefaultItems(content, character, items);
            // The first price is for getting the character.
            content.Require(
                character.UpgradesByLevels.Length == definitions.CharacterUpgradeDefs.Length - 1,
                character,
                $"UpgradesByLevels has {character.UpgradesByLevels.Length} levels, "
                + $"and CharacterUpgradeDefs prices for {definitions.CharacterUpgradeDefs.Length - 1}");
            CheckSlots(content, character);
        }
        foreach (var weapon in definitions.WeaponDefs)
            CheckWeapon(content, weapon);
        foreach (var perk in definitions.PerkDefs)
            CheckPerk(content, perk);
        var weaponSkins = definitions.WeaponSkinDefs.Select(static skin => skin.Id).ToHashSet();
        var perkSkins = definitions.PerkSkinDefs.Select(static skin => skin.Id).ToHashSet();
        foreach (var skin in definitions.CharacterSkinDefs)
        {
            // The type test fails for an id that isn't in the index and also for one that belongs
            // to another kind of item, such as a weapon.
            content.Require(items.GetValueOrDefault(skin.CharacterId) is CharacterDef, skin, $"there is no character {skin.CharacterId}");
            content.Require(
                weaponSkins.Contains(skin.MainWeaponSkinDefId)
                    && weaponSkins.Contains(skin.RageWeaponSkinDefId)
                    && perkSkins.Contains(skin.MainPerkSkinDefId),
                skin,
                "it needs a skin for each weapon and for the perk");
        }
        // The pair of weapon and character skin is the key, so a weapon may have rows for several
        // skins. Three rows with the same pair give one report, for the last of them.
        foreach (var same in definitions.WeaponSkinIdOverrides
            .GroupBy(static row => (row.WeaponId, row.CharacterSkinId)).Where(static same => same.Count() > 1))
        {
            content.Require(false, same.Last(), $"the weapon {same.Key.WeaponId} has a look for the skin {same.Key.CharacterSkinId} already");
        }
    }

    /// <summary>
    /// Checks the attribute rows, modifiers and boosters themselves first, then how characters,
    /// weapons and perks use them.
    /// </summary>
    private static void CheckAttributes(CheckedContent content)
    {
        var definitions = content.Definitions;
        // The expected names come from the enum, so a new AttributeType is covered without a
        // change here.
        content.RequireNames(
            nameof(definitions.Attributes),
            definitions.Attributes.Select(static def => def.Type.ToString()),
            Enum.GetNames<AttributeType>());
        foreach (var def in definitions.Attributes)
        {
            content.Require(def.MaxValue > def.MinValue, def, "MaxValue must be above MinValue");
            // Other attributes may start at 0 or below. An attribute that becomes a divisor
            // elsewhere has to be added to Divisors, or a minimum of 0 would pass.
            content.Require(
                def.MinValue > 0f || !Divisors.Contains(def.Type), def, "MinValue must be above 0, because others are divided by it");
        }
        var modifiers = definitions.AttributeModifiers.ToDictionary(static def => def.Id);
        foreach (var modifier in modifiers.Values)
            content.Require(modifier.LevelValues.Length > 0, modifier, "LevelValues needs at least one value");
        // Boosters without modifiers pass, because TrueForAll is true for an empty list.
        foreach (var booster in definitions.AttributeBoosterDefs)
            content.Require(booster.AttributeModifiers.TrueForAll(modifiers.ContainsKey), booster, "there is no such modifier");
        BaseInventoryItemWithAttributesDef[] items = [.. definitions.CharacterDefs, .. definitions.WeaponDefs, .. definitions.PerkDefs];
        var bounds = definitions.Attributes.ToDictionary(static def => def.Type);
        foreach (var item in items)
        {
            // Matches would use the nearest allowed value without a warning.
            foreach (var (type, value) in item.AttributeBaseValues)
            {
                // Both bounds are allowed values: with a range from 1 to 5, 1 and 5 pass and 5.5
                // is reported. A type without a row is skipped, since RequireNames above already
                // compares the rows with the enum.
                if (bounds.TryGetValue(type, out var def))
                    content.Require(value >= def.MinValue && value <= def.MaxValue, item, $"{type} must be between {def.MinValue} and {def.MaxValue}");
            }
            // Only the presence of the key counts here; whether the value is usable is left to the
            // bounds above.
            foreach (var needed in GetNeeded(item))
                content.Require(item.AttributeBaseValues.ContainsKey(needed), item, $"{needed} is missing");
            // Holds the attributes that this item's modifiers have changed so far. Add returns
            // false for one that is in it already, so the second modifier for the same attribute
            // is the one reported. Ids without a modifier never get into it.
            var changed = new HashSet<AttributeType>();
            foreach (var id in item.AttributeModifierIds.Values)
            {
                if (!modifiers.TryGetValue(id, out var modifier))
                    content.Require(false, item, $"there is no attribute modifier {id}");
                else
                    content.Require(changed.Add(modifier.AttributeType), item, $"two modifiers change {modifier.AttributeType}");
            }
        }
    }

    /// <summary>Returns the attributes that an item needs in a match.</summary>
    private static AttributeType[] GetNeeded(BaseInventoryItemWithAttributesDef item) => item switch
    {
        CharacterDef => [AttributeType.PlayerMaxHealth, AttributeType.PlayerMovementSpeed, AttributeType.PlayerKrobleCapacity],
        WeaponDef => [AttributeType.WeaponShootDelay],
        _ => [],
    };

    /// <summary>
    /// Looks up the item in each of the six slots and requires that it exists, belongs in that slot
    /// and may be used by this character. The items must be fully indexed before this runs.
    /// </summary>
    private static void CheckDefaultItems(CheckedContent content, CharacterDef character, Dictionary<int, BaseInventoryItemDef> items)
    {
        var worn = character.DefaultItems;
        foreach (var (slot, id) in ((InventoryItemType, int)[])
                 [
                     (InventoryItemType.MainWeapon, worn.MainWeapon), (InventoryItemType.RageWeapon, worn.RageWeapon),
                     (InventoryItemType.Perk, worn.Perk), (InventoryItemType.Skin, worn.Skin),
                     (InventoryItemType.Pedestal, worn.Pedestal), (InventoryItemType.Grave, worn.Grave),
                 ])
        {
            // An unknown id gives null, which fails the type test, so a missing item and an item
            // for another slot share one message. An empty ValidCharacters means that the item
            // isn't limited to certain characters.
            content.Require(
                items.GetValueOrDefault(id) is ISlotInventory item && item.ItemType == slot
                && (item.ValidCharacters.Count == 0 || item.ValidCharacters.Contains(character.Id)),
                character,
                $"DefaultItems.{slot} must be one of its own items");
        }
    }

    /// <summary>Checks that players have a choice for each slot that a level unlocks.</summary>
    private static void CheckSlots(CheckedContent content, CharacterDef character)
    {
        // Only weapons and perks are counted, by the one character they belong to. A level that
        // unlocks any slot without two of these for the character is reported.
        IEnumerable<ISingleCharacterSlotInventory> items = [.. content.Definitions.WeaponDefs, .. content.Definitions.PerkDefs];
        foreach (var slot in character.UpgradesByLevels.Select(static upgrade => upgrade.UnlockedSlot).Where(static slot => slot != InventoryItemType.None))
        {
            content.Require(
                items.Count(item => item.CharacterId == character.Id && item.ItemType == slot) > 1,
                character,
                $"a level unlocks the slot for {slot}, but there is only one item for it: add another one, for example in characters/borrowed.json");
        }
    }

    /// <summary>
    /// Makes the checks for all weapons first. Those on bullets follow only for projectiles that
    /// use the Bullet settings, and they return early where there is nothing left to compare.
    /// </summary>
    private static void CheckWeapon(CheckedContent content, WeaponDef weapon)
    {
        content.Require(weapon.WeaponType != WeaponType.Unknown, weapon, "WeaponType is missing");
        // A missing value reads as 0 and passes. At 0.5 a push of 8 shrinks to 4, 2 and 1 over
        // three ticks, while at 1 it would stay 8.
        var deceleration = weapon.AttributeBaseValues.GetValueOrDefault(AttributeType.WeaponThrowOffDecelerationVelocity);
        // This is the share of a push that is left after each tick.
        content.Require(deceleration < 1f, weapon, "WeaponThrowOffDecelerationVelocity must be below 1, or what it pushes never stops");
        content.Require(
            weapon.WeaponType != WeaponType.Rage
                || weapon.AttributeBaseValues.GetValueOrDefault(AttributeType.WeaponRageEnergyForActivation) >= 1f,
            weapon,
            "a rage weapon needs WeaponRageEnergyForActivation");
        // Attribute values are floats, so the id is cast back to a whole number. A missing one
        // becomes 0, which matters only for weapons with the EnemyTrapAttack flag.
        var trapId = (int)weapon.AttributeBaseValues.GetValueOrDefault(AttributeType.WeaponTrapId);
        content.Require(
            !weapon.AttackTypesFlag.HasFlag(AttackTypes.EnemyTrapAttack) || Array.Exists(content.Definitions.TrapDefs, def => def.Id == trapId),
            weapon,
            $"WeaponTrapId: there is no trap {trapId}");
        // Other projectile types are done at this point and may leave Bullet out.
        if (weapon.Projectile is not (ProjectileType.Bullet or ProjectileType.PenetratingBullet or ProjectileType.CumulativeBullet
            or ProjectileType.BallisticProjectile or ProjectileType.DelayedEffect))
        {
            return;
        }
        // Tests for null and for both values at once. The distance checks below need the bullet,
        // so the method ends after the report.
        if (weapon.Bullet is not { Velocity: > 0f, Radius: > 0f } bullet)
        {
            content.Require(false, weapon, "Bullet needs a velocity and a radius");
            return;
        }
        var distance = weapon.AttributeBaseValues.GetValueOrDefault(AttributeType.WeaponShootDistance);
        // The range is given in two places. The tolerance lets tiny float differences pass: 5 and
        // 5.001 count as equal, 5 and 5.1 don't.
        content.Require(
            MathF.Abs(distance - bullet.FlyDistance) < 0.01f, weapon, "WeaponShootDistance and Bullet.FlyDistance must be equal");
        // The way left after the spawn offset must be longer than half of what the bullet flies in
        // one tick. If a tick took 0.05 seconds, a velocity of 20 would mean 1 per tick, so more
        // than 0.5 would have to be left.
        content.Require(
            distance - weapon.BulletSpawnOffset.x > bullet.Velocity * SecondsPerTick / 2f,
            weapon,
            "WeaponShootDistance is too short for the bullet's velocity");
        // Ballistic projectiles and delayed effects are exempt. For the others, a Radius of 0.2
        // allows an offset of up to 0.2.
        content.Require(
            weapon.Projectile is ProjectileType.BallisticProjectile or ProjectileType.DelayedEffect || weapon.BulletSpawnOffset.x <= bullet.Radius,
            weapon,
            "BulletSpawnOffset must not begin farther in front than Bullet.Radius, or shots hit beyond WeaponShootDistance");
    }

    private static void CheckPerk(CheckedContent content, PerkDef perk)
    {
        content.Require(perk.AbilityLogic != AbilityLogic.None, perk, "AbilityLogic is missing");
        content.Require(
            perk.AimingType is AimingType.InPointRelease or AimingType.InSectorRelease or AimingType.InOwnerActor,
            perk,
            "AimingType must be InPointRelease, InSectorRelease or InOwnerActor");
        // Only these two abilities must have EnemySettings. Other perks may have them too, and
        // then the loot table is checked just the same.
        content.Require(
            perk.AbilityLogic is not (AbilityLogic.Lollipop or AbilityLogic.Crafter) || perk.EnemySettings is not null,
            perk,
            "EnemySettings of the creature that it summons are missing");
        if (perk.EnemySettings is { } summoned)
            content.Require(content.LootTables.Contains(summoned.LootTableDefId), perk, $"there is no loot table {summoned.LootTableDefId}");
        // As with WeaponTrapId, the id is stored as a float and a missing one becomes 0. It is
        // compared with the boosters only for Barista.
        var boosterId = (int)perk.AttributeBaseValues.GetValueOrDefault(AttributeType.PerkBoostId);
        content.Require(
            perk.AbilityLogic != AbilityLogic.Barista || content.Definitions.AttributeBoosterDefs.Any(def => def.Id == boosterId),
            perk,
            $"PerkBoostId: there is no booster {boosterId}");
        // A missing value and a 0 are treated alike, so none of the three can be turned off with
        // 0.
        foreach (var needed in (AttributeType[])[AttributeType.PerkRadius, AttributeType.PerkDuration, AttributeType.PerkCooldown])
            content.Require(perk.AttributeBaseValues.GetValueOrDefault(needed) > 0f, perk, $"{needed} is missing");
    }
}
