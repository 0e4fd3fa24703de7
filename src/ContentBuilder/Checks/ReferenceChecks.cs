using Game.Common.Definitions.Derived;

namespace ContentBuilder.Checks;

/// <summary>An id in a field of a row, with the place of that field.</summary>
internal sealed record Mention(string Place, string Field, int Id, bool IsListed);

/// <summary>Rows mention others by id: what a field means is told by the end of its name.</summary>
internal static class ReferenceChecks
{
    public static void Run(CheckedContent content)
    {
        var definitions = content.Definitions;
        CheckThings(content);
        content.Faults.ThrowIfAny();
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
            foreach (var (field, known) in kinds)
            {
                // 0 stands for none, but in a list for nothing at all.
                if ((mention.Id != 0 || mention.IsListed) && mention.Field.TrimEnd('s').EndsWith(field, StringComparison.Ordinal))
                    content.Faults.Require(known.Contains(mention.Id), mention.Place, $"{mention.Id} is none of the rows that this field is for");
            }
        }
    }

    /// <summary>What can be given away goes by a number that has four digits for the id of its row.</summary>
    private static void CheckThings(CheckedContent content)
    {
        var definitions = content.Definitions;
        IEnumerable<(object Row, int Id)> things =
        [
            .. definitions.ChestDefs.Select(static def => ((object)def, def.Id)),
            .. definitions.ChestSequenceDefs.Select(static def => ((object)def, def.Id)),
            .. definitions.StuffSetDefs.Select(static def => ((object)def, def.Id)),
            .. definitions.RandomSelectionSetDefs.Select(static def => ((object)def, def.Id)),
            .. definitions.LicenceDefs.Select(static def => ((object)def, def.Id)),
            .. definitions.BattlePassDef.Seasons.Select(season => ((object)definitions.BattlePassDef, season.Id)),
            .. definitions.TreasuryDef.MultiLevelBoosters.Select(booster => ((object)definitions.TreasuryDef, booster.Level)),
        ];
        foreach (var (row, id) in things)
            content.Require(id is >= 0 and < 10000, row, $"{id} is not between 0 and 9999");
    }
}
