/*
 * Makes sure that ids in the content lead to existing rows, and that containers of rewards don't
 * form circles. The order in Run matters: id ranges come first, and any fault ends the run there,
 * because the later steps combine these ids into stuff ids. CheckNesting then follows the contents
 * of sets, chests and sequences. Last, each of content.Mentions is compared with the ids of the
 * table that its field name points to.
 */
using Game.Common.Definitions.Derived;

namespace ContentBuilder.Checks;

/// <summary>An id in a field whose name ends with "Id" or "Ids", and the place of the field.</summary>
internal sealed record Mention(string FieldPath, string Field, int Id, bool IsListed);

/// <summary>Checks references between rows. The end of a field's name tells which table it refers to.</summary>
internal static class ReferenceChecks
{
    public static void Run(CheckedContent content)
    {
        var definitions = content.Definitions;
        CheckIdsForStuff(content);
        // Stops on any fault recorded so far. An id like 12345 needs five digits where a stuff id
        // has four, so it could collide with the id of something else, and the dictionary in
        // CheckNesting throws on a duplicate key.
        content.Faults.ThrowIfAny();
        CheckNesting(content);
        (string Field, HashSet<int> Known)[] kinds =
        [
            ("StuffId", [.. new StuffModel(definitions).StuffDefs.Keys]),
            ("ChestId", [.. definitions.ChestDefs.Select(static chest => chest.Id)]),
            ("GoodId", [.. definitions.GoodDefs.Select(static good => good.Id)]),
            ("CharacterId", [.. definitions.CharacterDefs.Select(static character => character.Id)]),
            ("WeaponId", [.. definitions.WeaponDefs.Select(static weapon => weapon.Id)]),
            ("CharacterSkinId", [.. definitions.CharacterSkinDefs.Select(static skin => skin.Id)]),
            ("WeaponSkinId", [.. definitions.WeaponSkinDefs.Select(static skin => skin.Id)]),
            ("CollectionId", [.. definitions.CustomizationCollectionDefs.Select(static collection => collection.Id)]),
            ("UpgradeLevelsDefId", [.. definitions.ItemUpgradeLevelsDefs.Select(static levels => levels.Id)]),
        ];
        foreach (var mention in content.Mentions)
        {
            // Matches by ending, after cutting a plural s: PremiumGoodId is checked as GoodId, and
            // ChestIds as ChestId. No ending in kinds is the end of another, so a field matches
            // one table at most. A new kind such as SkinId would break that, as CharacterSkinId
            // and WeaponSkinId would match it too. Fields that match none are ignored.
            foreach (var (field, ids) in kinds)
            {
                // A single 0 means none, but in a list it is a mistake.
                if ((mention.Id != 0 || mention.IsListed) && mention.Field.TrimEnd('s').EndsWith(field, StringComparison.Ordinal))
                    content.Faults.Require(ids.Contains(mention.Id), mention.FieldPath, $"{mention.Id} isn't the id of a row that this field can refer to");
            }
        }
    }

    /// <summary>Checks the ids of everything that players can get, except items. Stuff ids contain them, with only four digits for each.</summary>
    private static void CheckIdsForStuff(CheckedContent content)
    {
        var definitions = content.Definitions;
        // Seasons and boosters are no rows of their own here, so their faults are reported on the
        // definition that holds them. A booster is identified by its Level in place of an id.
        IEnumerable<(object Row, int Id)> rows =
        [
            .. definitions.ChestDefs.Select(static def => ((object)def, def.Id)),
            .. definitions.ChestSequenceDefs.Select(static def => ((object)def, def.Id)),
            .. definitions.StuffSetDefs.Select(static def => ((object)def, def.Id)),
            .. definitions.RandomSelectionSetDefs.Select(static def => ((object)def, def.Id)),
            .. definitions.LicenceDefs.Select(static def => ((object)def, def.Id)),
            .. definitions.BattlePassDef.Seasons.Select(season => ((object)definitions.BattlePassDef, season.Id)),
            .. definitions.TreasuryDef.MultiLevelBoosters.Select(booster => ((object)definitions.TreasuryDef, booster.Level)),
        ];
        foreach (var (row, id) in rows)
            content.Require(id is >= 0 and < 10000, row, $"{id} is not between 0 and 9999");
    }

    /// <summary>Checks that no chest or set contains itself, which would lead to an endless loop.</summary>
    private static void CheckNesting(CheckedContent content)
    {
        var definitions = content.Definitions;
        // Brings the four kinds of containers into one form, with stuff ids for both the container
        // and its contents. Sequences list plain chest ids, which must be converted first, or they
        // would never match a key in itemsById.
        IEnumerable<(object Row, int Id, int[] Items)> holders =
        [
            .. definitions.StuffSetDefs.Select(static def =>
                ((object)def, GetId(StuffTypeCode.StuffSet, def.Id), def.Stuffs.Select(static item => item.StuffId).ToArray())),
            .. definitions.RandomSelectionSetDefs.Select(static def =>
                ((object)def, GetId(StuffTypeCode.RandomSelectionSet, def.Id), def.Items.Select(static item => item.StuffId).ToArray())),
            .. definitions.ChestDefs.Select(static def =>
                ((object)def, GetId(StuffTypeCode.Chest, def.Id), def.Items.Select(static item => item.StuffId).ToArray())),
            .. definitions.ChestSequenceDefs.Select(static def =>
                ((object)def, GetId(StuffTypeCode.ChestSequence, def.Id), def.ChestIds.Select(static id => GetId(StuffTypeCode.Chest, id)).ToArray())),
        ];
        var itemsById = holders.ToDictionary(static holder => holder.Id, static holder => holder.Items);
        foreach (var (row, id, items) in holders)
        {
            // Starts with the direct contents and not with the row itself, so finding its id here
            // later proves a circle.
            var inside = items.ToHashSet();
            var open = new Stack<int>(inside);
            // Walks through everything reachable. inside.Add is true only for a new item, so
            // nothing is pushed twice and the loop ends even in a circle. If set A holds chest B
            // and B holds A, the walk from A starts with B, adds A, finds B already known and
            // stops, and A is reported. Items that aren't containers have no entry and add
            // nothing.
            while (open.TryPop(out var item))
            {
                foreach (var other in itemsById.GetValueOrDefault(item, []).Where(inside.Add))
                    open.Push(other);
            }
            // Reports the members of a circle, but not a container that merely holds one of them.
            content.Require(!inside.Contains(id), row, "it contains itself");
        }

        static int GetId(StuffTypeCode type, int id) => StuffModel.StuffId(type, SlotCode.Any, id);
    }
}
