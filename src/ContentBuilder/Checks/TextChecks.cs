/*
 * Builds the text keys that belong to each definition and looks them up in content.Texts. Run goes
 * table by table, and its local Require reports the missing keys of a row. Three checks go beyond
 * missing texts: names in the shop must differ, the placeholders of quest texts need their
 * relations, and ranges of attribute values must join without gaps. Keys are put together from ids
 * and names, so renaming a perk or renumbering a character also calls for new texts.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Quest;
using Game.Common.Helpers;

namespace ContentBuilder.Checks;

/// <summary>Checks that everything in the definitions has its texts. Otherwise players would see the keys.</summary>
internal static class TextChecks
{
    public static void Run(CheckedContent content)
    {
        var definitions = content.Definitions;
        foreach (var character in definitions.CharacterDefs)
        {
            foreach (var kind in (string[])["NAME", "STYLE", "DESCRIPTION", "ATTRIBUTE_DESCRIPTION", "VITALITY_DESCRIPTION"])
                Require(character, $"CHARACTER_{character.Id}_{kind}");
        }
        foreach (var weapon in definitions.WeaponDefs)
            Require(weapon, weapon.GetName(), weapon.GetDescription());
        // A perk needs four texts: name, description, a short form whose key is the description
        // key plus _SHORT, and its target, found by the name in capitals.
        foreach (var perk in definitions.PerkDefs)
            Require(perk, perk.GetName(), perk.GetDescription(), $"{perk.GetDescription()}_SHORT", $"PERK_TARGET_{perk.Name.ToUpperInvariant()}");
        BaseInventoryItemDef[] customizations = [.. definitions.CharacterSkinDefs, .. definitions.PedestalDefs, .. definitions.GraveDefs];
        foreach (var item in customizations)
            Require(item, $"CUSTOMIZE_ITEM_{item.Id}_NAME", $"CUSTOMIZE_ITEM_{item.Id}_DESCRIPTION");
        IEnumerable<(object Row, string Key)> wares =
        [
            .. definitions.CharacterDefs.Select(static character => ((object)character, $"CHARACTER_{character.Id}_NAME")),
            .. customizations.Select(static item => ((object)item, $"CUSTOMIZE_ITEM_{item.Id}_NAME")),
        ];
        // Wares without a text are left out first, since they have no name to compare and are
        // reported as missing anyway. Case is ignored, so Fox and FOX clash. Each shared name
        // gives one message, on the last row and with the key of the first, even if three wares
        // have it.
        foreach (var same in wares.Where(ware => content.Texts.Contains(ware.Key))
            .GroupBy(ware => content.Texts.Find(ware.Key), StringComparer.OrdinalIgnoreCase).Where(static same => same.Count() > 1))
        {
            content.Require(false, same.Last().Row, $"{same.Last().Key} is \"{same.Key}\" as {same.First().Key}: players must be able to tell them apart");
        }
        foreach (var collection in definitions.CustomizationCollectionDefs)
            Require(collection, $"CUSTOMIZE_COLLECTION_{collection.Id}_NAME");
        // The first two are the VIP passes. The text keys of the others are their ids.
        foreach (var licence in definitions.LicenceDefs.Where(static licence => licence.Id > 2))
            Require(licence, $"{licence.Id}");
        // Index counts from 0, so the first league needs LEAGUE_0_HEADER. Moving a league in the
        // list changes its key.
        foreach (var (number, league) in content.Rules.Leagues.Index())
            Require(league, $"LEAGUE_{number}_HEADER");
        foreach (var quest in definitions.Quests)
        {
            var text = $"QUEST_DESC_{quest.ClientTextId.ToString().ToUpperInvariant()}";
            Require(quest, text);
            // The relations in the order of their placeholders. Without a relation, its placeholder would stay empty.
            foreach (var (index, relation) in new[] { QuestRelation.Character, QuestRelation.GameMode, QuestRelation.Zombie }.Index())
            {
                // The braces produce {0} for the character, {1} for the game mode and {2} for the
                // zombie. A text with {1} thus needs a GameMode relation. A relation that the text
                // doesn't use is no fault.
                content.Require(
                    !content.Texts.Find(text).Contains($"{{{index}}}") || quest.Relations?.ContainsKey(relation) == true,
                    quest,
                    $"{quest.ClientTextId} needs a {relation} in Relations");
            }
            if (quest.Relations?.TryGetValue(QuestRelation.Zombie, out var toy) == true)
                Require(quest, $"QUEST_TOY_{toy}");
        }
        // The lobby names the arena of each mode that players can choose.
        foreach (var mode in content.Rules.Modes.Where(mode => content.Rules.ModeSlots.Exists(slot => slot.Modes.Contains(mode.Mode))))
            Require(mode, $"GAMEMODE_MAP_{LocationIdHelper.DecodeLocationId(mode.LocationId).StaticId}_NAME");
        foreach (var (attribute, ranges) in definitions.AttributeValueTextRepresentationDef.ValueRanges)
        {
            Require(definitions.AttributeValueTextRepresentationDef, [.. ranges.Select(static range => range.Text)]);
            // Pairs each range with the next one. 0 to 10 and 10 to 20 pass, while 0 to 10 and 12
            // to 20 leave a gap. Overlaps fail too, and a single range has no pair and passes. The
            // ranges must be listed in ascending order.
            content.Require(
                ranges.Zip(ranges.Skip(1)).All(static pair => pair.First.To == pair.Second.From),
                definitions.AttributeValueTextRepresentationDef,
                $"{attribute}: each From must be the To before it, or some values have no word");
        }
        if (definitions.DailyLoginRewardDef is { } daily)
        {
            // The keys contain the StuffId of the gift that ends a block, so replacing that gift
            // requires a new header and text.
            foreach (var big in daily.Main.Where(static gift => gift.IsEndOfBlock))
                Require(daily, $"PUSH_TIME_TO_NEXT_BIG_REWARD_HEADER_{big.Reward.StuffId}", $"PUSH_TIME_TO_NEXT_BIG_REWARD_TEXT_{big.Reward.StuffId}");
        }

        // Calls content.Require once for each key, so a row that lacks several texts gets a
        // message for each of them.
        void Require(object row, params ReadOnlySpan<string> keys)
        {
            foreach (var key in keys)
                content.Require(content.Texts.Contains(key), row, $"there is no text {key}");
        }
    }
}
