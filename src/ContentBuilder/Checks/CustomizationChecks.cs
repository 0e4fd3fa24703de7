/*
 * Compares what the definitions say about customization items with where these items are really
 * given out. Run first collects the item ids that each way of receiving hands out, then checks
 * pedestals, graves and character skins against them. After that it limits how many things of a
 * collection one character can wear, and checks the list of avatars.
 */
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Stuff;

namespace ContentBuilder.Checks;

/// <summary>Checks that customization items can be found where the game says, and that collections and avatars are valid.</summary>
internal static class CustomizationChecks
{
    /// <summary>The number of places for a collection in the wardrobe.</summary>
    private const int PlacesInCollection = 3;

    /// <summary>
    /// Stuff ids are looked up directly, without a check that they exist, so this must run after
    /// the checks that ContentChecks puts before it.
    /// </summary>
    public static void Run(CheckedContent content)
    {
        var definitions = content.Definitions;
        var stuffs = new StuffModel(definitions).StuffDefs;
        var tiers = definitions.BattlePassDef.Seasons.SelectMany(static season => season.Tiers);
        // Maps a way of receiving to the ids of the items found there. A missing trophy road or
        // daily login reward gives an empty set, so an item that claims to come from it is
        // reported.
        Dictionary<WayOfReceiving, HashSet<int>> given = new()
        {
            [WayOfReceiving.Chest] = FindItems(definitions.ChestDefs.SelectMany(static chest => chest.Items).Select(static item => item.StuffId)),
            [WayOfReceiving.KroblePass] = FindItems(GetIds(tiers.SelectMany(static tier => new[] { tier.FreeReward, tier.PaidReward }))),
            [WayOfReceiving.TrophyRoad] = FindItems(GetIds(
                (definitions.TrophyRoadDef?.Goals ?? []).SelectMany(static goal => new[] { goal.Reward, goal.BonusReward }))),
            [WayOfReceiving.DailyLoginReward] = FindItems(GetIds(
                definitions.DailyLoginRewardDef is { } login
                    ? [.. login.Main.Select(static day => day.Reward), .. login.Consecutive.Select(static day => day.Reward)]
                    : [])),
            [WayOfReceiving.Championship] = FindItems(GetIds(
                content.Rules.Leagues.SelectMany(static league => new[] { league.Promotion, league.Winner, league.Awardee, league.Participant }))),
        };
        BaseUpgradableItemDef[] customizations = [.. definitions.PedestalDefs, .. definitions.GraveDefs, .. definitions.CharacterSkinDefs];
        foreach (var item in customizations)
        {
            // Ways without an entry in the dictionary pass unchecked. An item that is also given
            // out elsewhere isn't reported.
            content.Require(
                !given.TryGetValue(item.WayOfReceiving, out var items) || items.Contains(item.Id),
                item,
                $"its WayOfReceiving is {item.WayOfReceiving}, but it isn't found there");
        }
        foreach (var collection in definitions.CustomizationCollectionDefs)
        {
            var itemsOfCollection = customizations.Where(item => item.CollectionId == collection.Id).Cast<ISlotInventory>().ToArray();
            foreach (var character in definitions.CharacterDefs)
            {
                // An empty ValidCharacters means that everybody can wear it. With two things for
                // all and two for one character, that character has 4, which is above 3 and a
                // fault, while the others have 2.
                content.Require(
                    itemsOfCollection.Count(wearable => wearable.ValidCharacters.Count == 0 || wearable.ValidCharacters.Contains(character.Id))
                        <= PlacesInCollection,
                    collection,
                    $"{character.Name} can wear more than {PlacesInCollection} things of it");
            }
        }
        var avatars = definitions.AvatarsDef.AvatarsGroupDefs.SelectMany(static group => group.AvatarId).ToArray();
        content.Require(avatars.Distinct().Count() == avatars.Length, definitions.AvatarsDef, "an AvatarId is listed twice");
        // This also fails when there are no avatars at all.
        content.Require(
            avatars.Contains(definitions.AvatarsDef.FallbackId),
            definitions.AvatarsDef,
            "FallbackId must be one of the avatars: new players start with it");

        // Turns stuff ids into item ids. Stuff of other types is left out, because its EntityId
        // doesn't refer to an item and could equal an item's id by chance.
        HashSet<int> FindItems(IEnumerable<int> ids) =>
            [.. ids.Select(id => stuffs[id]).Where(static stuff => stuff.TypeId == StuffTypeCode.Inventory).Select(static stuff => stuff.EntityId)];

        // Drops the rewards that are null, such as those of a tier that gives nothing on one side.
        static IEnumerable<int> GetIds(IEnumerable<StuffRewardDescription?> rewards) =>
            rewards.OfType<StuffRewardDescription>().Select(static reward => reward.StuffId);
    }
}
