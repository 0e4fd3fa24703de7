/*
 * Turns the possessions of a player into names with amounts, so that tests can compare a real
 * change with an announced one as plain text. Compare reads two saves and writes the differences,
 * and Describe writes rewards and prices; both end in Write, so equal changes give equal strings.
 * This works only while Read and the private Describe use the same name for the same thing, so a
 * new kind of reward needs an entry in both. AssertShown stands apart and checks given rewards one
 * by one against a promised one.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Licence;
using Game.Common.Definitions.Models.Stuff;
using GameServer.Players;

namespace GameServer.Tests;

/// <summary>Lists everything that a player has, as names with amounts, to compare two moments.</summary>
internal static class Wealth
{
    /// <summary>Returns the differences, such as "3 cards of 1", sorted by name.</summary>
    public static string Compare(PlayerSave before, PlayerSave after, DateTime time)
    {
        // Both saves are read for the same moment, so the hours of a licence differ only if its
        // end was moved, not because time has passed.
        var (then, now) = (Read(before, time), Read(after, time));
        // A name that only one save has counts as 0 in the other. Losses become negative, such as
        // "-200 Krobles" after a purchase.
        return Write(then.Keys.Union(now.Keys).Select(name => (name, now.GetValueOrDefault(name) - then.GetValueOrDefault(name))));
    }

    /// <summary>Returns rewards and prices in the same format.</summary>
    public static string Describe(IEnumerable<StuffRewardDescription?> rewards, params IEnumerable<(string Name, int Amount)> others) => Write(rewards
        .Select(static reward => Describe(BaseDataFacade.Instance.StuffDefs[reward!.StuffId], reward.Amount)).Concat(others));

    /// <summary>Checks that the next given things are the promised ones: a single thing, all of a set, or one of each group in a chest.</summary>
    public static void AssertShown(StuffRewardDescription shown, Queue<StuffRewardDescription> given)
    {
        // Takes what it checks from the front of the queue. Callers can check several promises in
        // order and then see whether anything is left.
        var stuff = BaseDataFacade.Instance.StuffDefs[shown.StuffId];
        if (stuff.TypeId == StuffTypeCode.StuffSet)
        {
            // A set isn't given itself, only its contents, in the order of the definition. They
            // may be sets or chests again.
            foreach (var content in BaseDataFacade.Instance.StuffSetDefs[stuff.EntityId].Stuffs)
                AssertShown(content, given);
            return;
        }
        // Unlike a set, a chest is in the queue itself, followed by one reward for each group.
        var first = given.Dequeue();
        Assert.Equal((shown.StuffId, shown.Amount), (first.StuffId, first.Amount));
        if (stuff.TypeId != StuffTypeCode.Chest)
            return;
        // GroupBy keeps the order in which groups first appear in the chest, so the rewards must
        // come in that order, too.
        foreach (var group in BaseDataFacade.Instance.ChestDefs[stuff.EntityId].Items.GroupBy(static item => item.Group))
        {
            var reward = given.Dequeue();
            Assert.Contains(
                group,
                item => item.StuffId == reward.StuffId && item.AmountInterval.Min <= reward.Amount && reward.Amount <= item.AmountInterval.Max);
        }
    }

    /// <summary>
    /// Adds up equal names before dropping zeros, so a price of 100 and a reward of 100 of the same
    /// resource cancel out. The ordinal order is the same in every culture.
    /// </summary>
    private static string Write(IEnumerable<(string Name, int Amount)> amounts) => string.Join(", ", amounts
        .GroupBy(static entry => entry.Name, static entry => entry.Amount).Select(static entry => (Name: entry.Key, Amount: entry.Sum()))
        .Where(static entry => entry.Amount != 0)
        .OrderBy(static entry => entry.Name, StringComparer.Ordinal)
        .Select(static entry => $"{entry.Amount} {entry.Name}"));

    private static Dictionary<string, int> Read(PlayerSave save, DateTime now)
    {
        var (profile, amounts) = (save.Profile, new Dictionary<string, int>());
        foreach (var (resource, amount) in profile.Resources)
            Add($"{resource}", amount);
        foreach (var (id, friend) in profile.Characters)
        {
            Add($"friend {id}", 1);
            Add($"cards of {id}", friend.Cards);
        }
        // These have the same name as the cards of an owned character, so moving them there isn't
        // a difference.
        foreach (var (id, cards) in save.EarlyCards)
            Add($"cards of {id}", cards);
        // Default items come with their characters, and don't count.
        var defaultItems = BaseDataFacade.Instance.CharacterDefs.Values
            .SelectMany(static friend => new[] { friend.DefaultItems.Skin, friend.DefaultItems.Pedestal, friend.DefaultItems.Grave });
        // Leaves out the default items of all characters, even of those that the player doesn't
        // have, and their cards as well.
        foreach (var (id, item) in profile.CustomizationItems.ExceptBy(defaultItems, static item => item.Key))
        {
            Add($"thing {id}", item.Level);
            Add($"cards of {id}", item.Cards);
        }
        // Part hours are cut off, so an end in 90 minutes counts as 1.
        foreach (var (licence, end) in profile.Licences)
            Add($"hours of {(int)licence}", (int)(end - now).TotalHours);
        foreach (var season in profile.BpPremiums)
            Add($"pass {season}", 1);
        foreach (var feature in profile.AvailableFeatures)
            Add($"{feature}", 1);
        Add("tiers", profile.BpTiers.Count + profile.BpFinalRewards.Values.Sum());
        Add("universal cards", profile.UniversalCards);
        Add("level of piggy bank", profile.Treasury!.Level);
        Add("size of piggy bank", profile.Treasury.BoosterLevel);
        Add("krobles in piggy bank", profile.Treasury.Krobles);
        Add("championship", save.Championship?.Score ?? 0);
        return amounts;

        void Add(string name, int amount) => amounts[name] = amounts.GetValueOrDefault(name) + amount;
    }

    /// <summary>
    /// The arm for cards must stay above those for characters and items, which would otherwise
    /// catch them; its condition applies to both types. The condition of the licence arm is always
    /// true and only names the definition: two licences of 24 hours give 48 hours.
    /// </summary>
    private static (string Name, int Amount) Describe(StuffDef stuff, int amount) => stuff.TypeId switch
    {
        StuffTypeCode.Resources => ($"{(ResourceType)stuff.EntityId}", amount),
        StuffTypeCode.Character or StuffTypeCode.Inventory when stuff.SlotId == SlotCode.InventoryCard => ($"cards of {stuff.EntityId}", amount),
        StuffTypeCode.Character => ($"friend {stuff.EntityId}", amount),
        StuffTypeCode.Inventory => ($"thing {stuff.EntityId}", amount),
        StuffTypeCode.Licence when BaseDataFacade.Instance.LicenceDefs[stuff.EntityId] is var licence =>
            ($"hours of {(int)LicenceExtension.Aggregate(licence.Flags)}", amount * (int)licence.Duration.TotalHours),
        StuffTypeCode.BattlePassPremium => ($"pass {stuff.EntityId}", amount),
        StuffTypeCode.BattlePassTier => ("tiers", amount),
        StuffTypeCode.UniversalCard => ("universal cards", amount),
        StuffTypeCode.Treasury => ("level of piggy bank", amount),
        StuffTypeCode.TreasuryBooster => ("size of piggy bank", amount),
        StuffTypeCode.Feature => ($"{(FeatureCode)stuff.EntityId}", amount),
        // Sets and chests are only containers.
        _ => ("", 0),
    };
}
